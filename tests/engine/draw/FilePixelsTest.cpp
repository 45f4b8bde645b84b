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
        ASSERT_TRUE(WritePicture(s_path, 1, 1, pixel));
    }
    void PassSeconds(double seconds) {
        Clock::AdvanceManual(seconds);
        FilePixels::FreeUnused();
    }
    bool WaitUntilRead() {
        return WaitUntil([&] { return m_pixels.IsRead(PictureSize::Full); });
    }
    int TakeRed() {
        const Image image = m_pixels.Take(PictureSize::Full);
        return image.IsEmpty() ? -1 : image.Pixels()[0];
    }

    static constexpr uint8_t OLD = 10, NEW = 20;
    TemporaryFolder m_folder;
    const std::string s_path = m_folder / "picture.png";
    FilePixels m_pixels{s_path};
};

TEST_F(FilePixelsTest, PreloadedPixelsAreHandedOutOnce) {
    m_pixels.ReadAhead(PictureSize::Full);
    ASSERT_TRUE(WaitUntilRead());
    Write(NEW);
    PassSeconds(4);
    EXPECT_EQ(TakeRed(), OLD);
    EXPECT_EQ(TakeRed(), NEW);
}

TEST_F(FilePixelsTest, UnusedPixelsAreFreedAndReloadedOnDemand) {
    m_pixels.ReadAhead(PictureSize::Full);
    ASSERT_TRUE(WaitUntilRead());
    PassSeconds(6);
    Write(NEW);
    ASSERT_TRUE(WaitUntilRead());
    Write(OLD);
    PassSeconds(4);
    EXPECT_EQ(TakeRed(), NEW);
}

// Any pixels, some of them transparent, with an odd width and height.
class PictureOfAnySize : public FilePixelsTest {
protected:
    void SetUp() override {
        FilePixelsTest::SetUp();
        std::vector<uint8_t> pixels(WIDTH * HEIGHT * 4);
        for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = static_cast<uint8_t>(i * i * 7 + i / 3);
        ASSERT_TRUE(WritePicture(s_path, WIDTH, HEIGHT, pixels.data()));
    }
    static std::vector<uint8_t> PixelsOf(const Image& image) {
        return {image.Pixels(), image.Pixels() + size_t(image.Width()) * size_t(image.Height()) * 4};
    }
    static constexpr int WIDTH = 35, HEIGHT = 21;
};

TEST_F(PictureOfAnySize, ReadingHalfEqualsHalvingTheWhole) {
    Image whole = m_pixels.Take(PictureSize::Full);
    whole.Halve();
    const Image half = m_pixels.Take(PictureSize::Half);
    ASSERT_EQ(half.Width(), 17);
    ASSERT_EQ(half.Height(), 10);
    EXPECT_EQ(PixelsOf(half), PixelsOf(whole));
}

TEST_F(PictureOfAnySize, ALargerOneReplacesTheOneBeingRead) {
    m_pixels.ReadAhead(PictureSize::Half);
    m_pixels.ReadAhead(PictureSize::Full);
    EXPECT_EQ(m_pixels.Take(PictureSize::Full).Width(), WIDTH);
    m_pixels.ReadAhead(PictureSize::Full);
    EXPECT_EQ(m_pixels.Take(PictureSize::Half).Width(), WIDTH / 2);
    m_pixels.ReadAhead(PictureSize::Half);
    EXPECT_EQ(m_pixels.Take(PictureSize::Full).Width(), WIDTH);
}

}  // namespace
