#include "engine/draw/FilePixels.h"

#include "engine/base/Clock.h"
#include "engine/platform/PictureFile.h"
#include "engine/platform/Window.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WaitUntil.h"

namespace {

// Replaces the file after it was loaded. The colour tells which version the pixels come from.
class FilePixelsTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open());
        Write(OLD);
    }
    void Write(uint8_t red) const {
        const uint8_t pixel[4] = {red, 0, 0, 255};
        ASSERT_TRUE(WritePicture(m_file, 1, 1, pixel));
    }
    void PassSeconds(double seconds) {
        Clock::PassManual(seconds);
        FilePixels::FreeUnused();
    }
    bool WaitUntilRead() {
        return WaitUntil([&] { return m_pixels.IsRead(); });
    }
    int TakeRed() {
        const Image image = m_pixels.Take();
        return image.IsEmpty() ? -1 : image.Pixels()[0];
    }

    static constexpr uint8_t OLD = 10, NEW = 20;
    TemporaryFolder m_folder;
    const std::string m_file = m_folder / "picture.png";
    FilePixels m_pixels{m_file};
};

TEST_F(FilePixelsTest, PreloadedPixelsAreHandedOutOnce) {
    m_pixels.ReadAhead();
    ASSERT_TRUE(WaitUntilRead());
    Write(NEW);
    PassSeconds(4);
    EXPECT_EQ(TakeRed(), OLD);
    EXPECT_EQ(TakeRed(), NEW);
}

TEST_F(FilePixelsTest, UnusedPixelsAreFreedAndReloadedOnDemand) {
    m_pixels.ReadAhead();
    ASSERT_TRUE(WaitUntilRead());
    PassSeconds(6);
    Write(NEW);
    ASSERT_TRUE(WaitUntilRead());
    Write(OLD);
    PassSeconds(4);
    EXPECT_EQ(TakeRed(), NEW);
}

}  // namespace
