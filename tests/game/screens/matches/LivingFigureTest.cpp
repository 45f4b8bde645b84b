#include "game/screens/matches/LivingFigure.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/Template.h"
#include "tests/engine/widgets/WidgetFixture.h"
#include "tests/support/DelayedPicture.h"
#include "tests/support/WaitUntil.h"

namespace {

class LivingFigureTest : public WidgetFixture {
protected:
    // The brightest channel of all pixels, on black.
    static int Brightness() {
        Renderer::DrawFrame();
        const Window::Pixels pixels = Window::ReadPixels();
        int brightest = 0;
        for (size_t i = 0; i < pixels.l_bytes.size(); ++i) {
            if (i % 4 != 3) brightest = std::max(brightest, int(pixels.l_bytes[i]));
        }
        return brightest;
    }
};

// A shadow without a picture was a white square.
TEST_F(LivingFigureTest, ShowsNothingUntilItsPictureHasBeenRead) {
    constexpr uint8_t GREY = 90;
    DelayedPicture picture(2, 2, std::vector<uint8_t>(16, GREY));
    SceneObject* object = Template::MakeFrom("templates/match/Figure");
    ASSERT_TRUE(object);
    auto& figure = *object->Get<LivingFigure>();
    figure.SetTexture(picture.GetTexture());
    for (int frame = 0; frame < 5; ++frame) {
        Frames(1);
        ASSERT_TRUE(figure.IsChanging());
        ASSERT_EQ(Brightness(), 0) << "frame " << frame;
    }
    picture.Deliver();
    EXPECT_TRUE(WaitUntil([&] { return !figure.IsChanging(); }));

    object->SetActive(false);
    figure.SetTexture(Texture::White());
    object->SetActive(true);
    EXPECT_FALSE(figure.IsChanging()) << "a picture that has been read is there in the first frame";
}

TEST_F(LivingFigureTest, ARectangleIsWhiteOnlyIfItIsMeantToBe) {
    auto& widget = Add<TextureWidget>("Picture", 100, 100);
    EXPECT_EQ(Brightness(), 0);
    widget.SetTexture(std::make_shared<RenderTexture>("not drawn yet", 8, 8, RenderTexture::Format{}));
    EXPECT_EQ(Brightness(), 0);
    widget.SetTexture(Texture::White());
    EXPECT_EQ(Brightness(), 255);
}

}  // namespace
