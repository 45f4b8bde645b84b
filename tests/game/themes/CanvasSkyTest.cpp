/*
 * Checks how the sky picks two pictures for a time of day and moves from one to the other. The
 * fixture gives it five textures of different red and three transitions, so a test can tell from
 * the material which picture was chosen. Other tests cover generated pictures, import from the
 * tester and the colour gradient. The last one draws the same sky with a volume texture and with
 * flat ones and compares the screen.
 */
#include "engine/draw/GraphicsInterface.h"
#include "engine/widgets/Pictures.h"
#include "game/themes/SkyCanvasTexture.h"
#include "game/themes/SkyTester.h"
#include "game/themes/UIGradient.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/engine/draw/DrawFixture.h"
#include "tests/support/SceneFixture.h"

namespace {

Image OneColour(Colour colour) {
    Image image(4, 4);
    for (int i = 0; i < 16; ++i) {
        uint8_t* pixel = image.Pixels() + i * 4;
        // The cast cuts off the fraction: 3 / 8 of 255 is 95.6 and is stored as 95, or 0x5F. The
        // colours expected on the screen further down depend on this.
        pixel[0] = static_cast<uint8_t>(colour.r * 255);
        pixel[1] = static_cast<uint8_t>(colour.g * 255);
        pixel[2] = static_cast<uint8_t>(colour.b * 255);
        pixel[3] = 255;
    }
    return image;
}
TexturePtr OneColourTexture(Colour colour) {
    return Texture::FromImage("test", OneColour(colour), {.b_hasMips = false});
}

class CanvasSky : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        // Created inactive, so that the sky has its textures and transitions by the time it is
        // activated.
        SceneObject& object = SceneObject::Make("Canvas", nullptr, false);
        m_picture = &object.Add<TextureWidget>();
        m_sky = &object.Add<SkyCanvasTexture>();
        m_sky->type = SkyCanvasTexture::ShaderType::_2D;
        for (int i = 0; i < 5; ++i)
            m_sky->l_tex2D_gen.push_back(OneColourTexture({static_cast<float>(i) / 5, 0, 0, 1}));
        // The first two numbers are positions in a volume and the last two are indices of flat
        // textures. Both name the same pictures: with five of them, the middle of picture 1 is at
        // 1.5 / 5 = 0.3.
        m_sky->l_values_texture = {{0.1f, 0.3f, 0, 1}, {0.3f, 0.5f, 1, 2}, {0.5f, 0.7f, 2, 3}};
        m_sky->l_values_pivot = {{1.6f, -0.6f, 0, 0}, {1, 0, 0, 0}, {1.2f, 0.2f, 0, 0}};
        m_sky->l_values_transition_duration = {1, 1, 1};
        object.SetActive(true);
    }
    void TearDown() override {
        GraphicsInterface::kind = GraphicsInterface::Kind::OpenGLCore;
        SceneFixture::TearDown();
    }
    // Returns the index of the texture that the material shows.
    int TextureIndex(const char* name) const {
        const auto& list = m_sky->l_tex2D_gen;
        // A texture that isn't in the list gives the size of the list, 5 here, which matches no
        // expected index.
        return static_cast<int>(std::find(list.begin(), list.end(), m_sky->mat()->GetTexture(name)) - list.begin());
    }
    TextureWidget* m_picture = nullptr;
    SkyCanvasTexture* m_sky = nullptr;
};

TEST_F(CanvasSky, SelectsTwoPicturesAndWrapsAround) {
    struct Case {
        float a, b;
        int i_a, i_b;
    };
    // Each of the five pictures covers a fifth: 0.45 gives 2 and 0.9 gives 4. Past the end it
    // starts over, so 1.05 gives 0, but exactly 1 still belongs to the last picture.
    for (const Case& test : {Case{0.45f, 1.05f, 2, 0}, {0.9f, 1.1f, 4, 0}, {0.1f, 0.3f, 0, 1}, {-1, 1, 0, 4}}) {
        SCOPED_TRACE(fmt::format("{}, {}", test.a, test.b));
        m_sky->Apply(test.a, test.b, 0.4f);
        EXPECT_EQ(TextureIndex("_MainTexA"), test.i_a);
        EXPECT_EQ(TextureIndex("_MainTexB"), test.i_b);
        EXPECT_EQ(m_sky->mat()->GetVector("_Pivot").y, 0.4f);
    }
}

TEST_F(CanvasSky, EachTransitionStartsOnceAndWrapsAround) {
    m_sky->l_values_transition_time = {0.05f, 0.3f, 0.7f};
    // A day of 1.02 is 0.02 of the next one. The first transition starts at 0.05, so the last one
    // of the day before, 2, is still current.
    for (const auto& [day, transition] : {std::pair{0.1f, 0}, {0.5f, 1}, {0.95f, 2}, {1.02f, 2}, {1.2f, 0}}) {
        SCOPED_TRACE(day);
        m_sky->Apply(day, Vec2{});
        EXPECT_EQ(m_sky->i_current, transition);
    }
    // At 60 frames per second this is 1.5 seconds, longer than the transition's one second, so the
    // value has arrived at the end of its pivot range, -0.6.
    Frames(90);
    const Vec4 pivot = m_sky->l_values_pivot[0];
    EXPECT_NEAR(m_sky->f_current, pivot.y, 1e-4f);
    m_sky->Apply(0.25f, Vec2{});  // the same transition again: it has already ended
    EXPECT_NEAR(m_sky->mat()->GetVector("_Pivot").y, pivot.y, 1e-4f);
}

TEST_F(CanvasSky, InterpolatesMissingPicturesAndCachesThem) {
    const std::vector<TexturePtr> given{OneColourTexture({0, 0, 0, 1}), nullptr, nullptr,
                                        OneColourTexture({1, 1, 1, 1})};
    const auto apply = [&] {
        m_sky->ApplyCanvas(0, 0, {}, given, m_sky->l_values_texture, m_sky->l_values_pivot, {0, 0.3f, 0.7f}, {1, 1, 1});
    };
    ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 200}));
    apply();
    const std::vector<TexturePtr> made = m_sky->l_tex2D_gen;
    ASSERT_TRUE(made[1] && made[2]);
    // A third and two thirds between black and white, perceptually.
    EXPECT_NEAR(VolumeTexture::ReadPixels(*made[1]).At(0, 0)[0], 78, 3);
    EXPECT_NEAR(VolumeTexture::ReadPixels(*made[2]).At(0, 0)[0], 162, 4);
    apply();
    // Equal lists mean that the second call kept the textures and made no new ones.
    EXPECT_EQ(m_sky->l_tex2D_gen, made);
}

TEST_F(CanvasSky, ImportsTransitionsFromTheTester) {
    auto& tester = SceneObject::Make("Tester").Add<SkyTester>();
    tester.l_values = {{0.9f, 0.1f, 1, 0}};
    tester.l_values_3D = {{0, 0, 3, 4}};
    tester.l_time = {2};
    tester.l_startTime = {0};
    m_sky->d_tester = &tester;
    m_sky->import();
    m_sky->Apply(0.5f, Vec2{});
    EXPECT_EQ(TextureIndex("_MainTexB"), 4);
    // The imported transition lasts 2 seconds, or 120 frames. It ends at the second of the
    // tester's values, 0.1.
    Frames(130);
    EXPECT_NEAR(m_sky->f_current, 0.1f, 1e-4f);
}

TEST(GradientWidget, MeasuresFromTheScreenAndRepeatsItsLastColour) {
    Screen::SetResolution(1080, 1920);
    SceneObject& object = SceneObject::Make("Gradient", nullptr, false);
    auto& gradient = object.Add<UIGradient>();
    gradient.tex = &object.Add<TextureWidget>();
    gradient.gradient.l_colours = {{0, {1, 0, 0, 1}}, {0.5f, {0, 0, 1, 1}}};
    object.SetActive(true);
    // Distances are in pixels from the middle of the screen, whose corners are at 540 and 960: the
    // root of 540² + 960² is 1101.45. The second centre lies at 216 and 1728, which is 1728 - 960
    // = 768 above the edge, and its farthest corner is 756 and 2688 away.
    for (const auto& [center, nearest, farthest] :
         {std::tuple{Vec2{0, 0}, 0.0f, 1101.45f}, {Vec2{0.2f, 0.9f}, 768.0007f, 2792.289f}}) {
        gradient.center = center;
        gradient.d_apply2();
        const Material& material = gradient.tex->OwnMaterial();
        EXPECT_NEAR(material.GetFloat("_MinDist"), nearest, 0.001f);
        EXPECT_NEAR(material.GetFloat("_MaxDist"), farthest, 0.1f);
        // Only two colours are given, so the slots after them must repeat the last one.
        EXPECT_EQ(material.GetColour("_grad_color_5"), (Colour{0, 0, 1, 1}));
    }
    object.Destroy();
    // The resolution is static and this test has no fixture to restore it.
    Screen::SetResolution(0, 0);
}

// The result must be the same with and without support for volume textures.
class DrawnCanvas : public DrawFixture {};

TEST_F(DrawnCanvas, LooksTheSameOnOlderGraphics) {
    SceneObject& object = SceneObject::Make("Canvas", nullptr, false);
    auto& picture = object.Add<TextureWidget>();
    picture.SetTexture(Texture::White());
    picture.SetSize(100, 100);
    auto& sky = object.Add<SkyCanvasTexture>();
    std::vector<Image> slices;
    for (int i = 0; i < 8; ++i)
        slices.push_back(OneColour({static_cast<float>(i) / 8, 1 - static_cast<float>(i) / 8, 0, 1}));
    sky.tex3D = std::make_shared<VolumeTexture>("test", std::move(slices));
    sky.l_values_texture = {{1.5f / 8, 3.5f / 8, 1, 3}, {0, 0, 0, 4}};
    sky.l_values_pivot = {{1.6f, 0, 0, 0}, {0, 0, 0, 0}};
    object.SetActive(true);
    sky.SetMaterial(0);
    // This is slice 1, with 31 of red and 223 of green. The pivot of -0.6 below shows slice 3,
    // with 95 and 159.
    EXPECT_TRUE(Shows(0x1FDF00));
    sky.UpdateMaterial(-0.6f);
    EXPECT_TRUE(Shows(0x5F9F00));

    GraphicsInterface::kind = GraphicsInterface::Kind::OpenGLES2;
    sky.SetMaterial(0);
    // The older kind is needed just while the material is chosen. Drawing goes on with the
    // interface that the window really has.
    GraphicsInterface::kind = GraphicsInterface::Kind::OpenGLCore;
    EXPECT_EQ(sky.type, SkyCanvasTexture::ShaderType::_2D);
    // The highest index in the transitions is 4, so five places are needed.
    EXPECT_EQ(sky.l_tex2D_gen.size(), 5u);
    EXPECT_FALSE(sky.l_tex2D_gen[2]);  // not used by any transition
    EXPECT_TRUE(Shows(0x1FDF00));
    sky.UpdateMaterial(-0.6f);
    EXPECT_TRUE(Shows(0x5F9F00));
}

}  // namespace
