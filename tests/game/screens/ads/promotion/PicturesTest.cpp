#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/net/Http.h"
#include "engine/platform/Window.h"
#include "game/screens/ads/promotion/CPController.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/SceneFixture.h"

#include <png.h>

#include <thread>

namespace {

std::string Png(int width, int height) {
    std::vector<uint8_t> pixels(size_t(width) * size_t(height));
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_GRAY;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr);
    bytes.resize(size);
    return bytes;
}

class Asker : public Component {};
REGISTER_COMPONENT(Asker);

class PromotionPictures : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        CPController::OnImageFetched.Add(&m_listener,
                                         [this](const CPUnitData&, const TexturePtr& picture, bool isLarge) {
                                             l_fetched.emplace_back(picture->Size(), isLarge);
                                         });
    }
    void TearDown() override {
        CPController::OnImageFetched.Remove(&m_listener);
        SceneFixture::TearDown();
    }
    // Waits until the picture is loaded or a warning was logged.
    void Fetch(const std::string& path, bool isLarge = false) {
        Asker& asker = SceneObject::Make("Asker").Add<Asker>();
        CPUnitData unit;
        unit.imagePath = path;
        unit.imagePath_HD = path + "_hd";
        const Ref<Tracked> routine = asker.StartRoutine(CPController::GetInstance().fetchImage(unit, isLarge));
        for (int i = 0; i < 10'000 && asker.IsRunning(routine); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Http::RunCallbacks();
            Frames(1);
        }
        ASSERT_FALSE(asker.IsRunning(routine));
    }

    Tracked m_listener;
    std::vector<std::pair<Vec2, bool>> l_fetched;
};

TEST_F(PromotionPictures, PackagedOnesComeInBothSizes) {
    Fetch("tidewater_tram");
    Fetch("tidewater_tram", true);
    ASSERT_EQ(l_fetched.size(), 2u);
    EXPECT_EQ(l_fetched[0], std::pair(Vec2{256, 256}, false));
    EXPECT_EQ(l_fetched[1], std::pair(Vec2{512, 512}, true));
}

TEST_F(PromotionPictures, InvalidPicturesLogOneWarning) {
    const std::string good = Png(64, 32), huge = Png(20'000, 8), heavy(5u << 20, 'x');
    LoopbackServer server([&](const std::string& request) {
        const auto asks = [&](const char* name) { return request.find(name) != std::string::npos; };
        return LoopbackServer::Ok(asks("good") ? good : asks("huge") ? huge : asks("heavy") ? heavy : "no picture");
    });
    Fetch(server.Address("/good"));
    ASSERT_EQ(l_fetched.size(), 1u);
    EXPECT_EQ(l_fetched[0].first, (Vec2{64, 32}));

    for (const std::string& bad : {server.Address("/huge"), server.Address("/heavy"), server.Address("/text"),
                                   std::string("http://store.example/a.png"), std::string("file:///etc/passwd"),
                                   std::string("../app_icon"), std::string("none")}) {
        const int warnings = Log::Count(Log::Level::Warning);
        Fetch(bad);
        EXPECT_EQ(Log::Count(Log::Level::Warning), warnings + 1) << bad;
    }
    EXPECT_EQ(l_fetched.size(), 1u);
}

// Closes a window that another test may have left open.
TEST_F(PromotionPictures, AreLargeWhereTheShorterSideHasThePixels) {
    Window::Close();
    const struct {
        int i_width, i_height;
        bool b_isLarge;
    } cases[] = {{768, 1280, false}, {769, 1280, true}, {1280, 768, false}, {1280, 769, true}};
    for (const auto& one : cases) {
        Screen::SetSizeWithoutWindow(one.i_width, one.i_height);
        EXPECT_EQ(CPController::shouldUseHDSize(), one.b_isLarge) << one.i_width;
    }
    Screen::SetSizeWithoutWindow(720, 1280);
}

}  // namespace
