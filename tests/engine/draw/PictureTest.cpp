#include "engine/base/Log.h"
#include "engine/draw/Bloom.h"
#include "engine/platform/PictureFile.h"
#include "engine/scene/Frame.h"
#include "tests/engine/draw/DrawFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WaitUntil.h"

#include <random>

namespace {

using Picture = DrawFixture;

TEST_F(Picture, ColourFormula) {
    struct Case {
        Colour m_colour, m_blend;
        float f_gamma;
        unsigned i_expected;
    };
    const Case cases[] = {
        {{1, 0, 0}, {1, 1, 1, 32 / 255.0f}, 1.064f, 0xFF2424},
        {{0.5f, 0.5f, 0.5f}, {0, 0, 0, 0}, 1.1f, 0x888888},
        {{1, 1, 1, 0.5f}, {0, 0, 0, 0}, 1, 0x808080},  // over black
        {{1, 1, 1, 0.5f}, {0, 0, 1, 1}, 1, 0x000080},  // blending keeps the alpha
        // Gamma applies to the colour before premultiplication.
        {{0.25f, 0.25f, 0.25f, 0.5f}, {0, 0, 0, 0}, 2, 0x404040},
    };
    SpriteRenderer& square = AddSquare("Square", {});
    for (const Case& one : cases) {
        square.SetColour(one.m_colour);
        square.SetBlendColour(one.m_blend);
        square.SetGamma(one.f_gamma);
        EXPECT_TRUE(Shows(one.i_expected));
    }
}

TEST_F(Picture, GlowAddsItsLight) {
    AddSquare("Behind", {0.25f, 0, 0});
    AddSquare("Glow", {0.25f, 0.5f, 0}).SetAdditive(true);
    EXPECT_TRUE(Shows(0x808000));
}

TEST_F(Picture, DrawingOrderIsIndependentOfCreationOrder) {
    SceneObject& high = SceneObject::Make("High");
    SceneObject& low = SceneObject::Make("Low");
    PanelState highPanel, lowPanel;
    highPanel.Attach(high);
    lowPanel.Attach(low);
    highPanel.SetSortingOrder(1300);
    lowPanel.SetSortingOrder(1299);

    AddSquare("163", {0, 0, 1}, &high, 20).SetOrder(163);
    AddSquare("161", {1, 0, 0}, &high, 60).SetOrder(161);
    SpriteRenderer& middle = AddSquare("162", {0, 1, 0}, &high, 40);
    middle.SetOrder(162);
    AddSquare("Other panel", {1, 1, 1}, &low, 100).SetOrder(9999);
    Renderer::DrawFrame();
    EXPECT_TRUE(HasPixel(0x0000FF, 0, 0));
    EXPECT_TRUE(HasPixel(0x00FF00, 15, 0));
    EXPECT_TRUE(HasPixel(0xFF0000, 25, 0));
    EXPECT_TRUE(HasPixel(0xFFFFFF, 45, 0));

    // With equal orders the newer sprite is drawn in front, even after others were added and removed.
    middle.SetOrder(163);
    EXPECT_TRUE(Shows(0x00FF00));
    // A new parent may belong to another panel.
    middle.Object().SetParent(&low);
    EXPECT_TRUE(Shows(0x0000FF));
    // Without their panel, sprites belong to the default one.
    highPanel.Detach();
    EXPECT_TRUE(Shows(0xFFFFFF));
}

TEST_F(Picture, ClipAreaFollowsItsPanelAndFades) {
    SceneObject& object = SceneObject::Make("Panel");
    PanelState panel;
    panel.Attach(object);
    AddSquare("Square", {}, &object, 200);
    panel.SetClip({.v2_centre = {0, 0}, .v2_size = {80, 40}, .v2_softness = {20, 0}});
    Renderer::DrawFrame();
    EXPECT_TRUE(HasPixel(0xFFFFFF, 0, 15));
    EXPECT_TRUE(HasPixel(0x000000, 0, 25));
    EXPECT_NEAR(PixelAt(30, 0) & 255, 128, 10);  // halfway through the soft edge

    object.SetLocalEuler({0, 0, 90});
    object.SetLocalPosition({10, 0});
    Renderer::DrawFrame();
    EXPECT_TRUE(HasPixel(0xFFFFFF, 0, 15));
    EXPECT_TRUE(HasPixel(0x000000, -15, 0));
    panel.SetAlpha(0.5f);
    EXPECT_TRUE(Shows(0x808080));
}

TEST_F(Picture, FilledSprites) {
    struct Case {
        FillFrom m_from;
        float f_amount;
        bool l_quarters[4];
    };  // order of the quarters: top right, top left, bottom left, bottom right
    const Case cases[] = {
        {FillFrom::Left, 0.5f, {false, true, true, false}},   {FillFrom::Right, 0.5f, {true, false, false, true}},
        {FillFrom::Top, 0.5f, {true, true, false, false}},    {FillFrom::Bottom, 0.5f, {false, false, true, true}},
        {FillFrom::Ring, 0.25f, {false, true, false, false}}, {FillFrom::Ring, 0.75f, {false, true, true, true}},
        {FillFrom::Ring, 1, {true, true, true, true}},        {FillFrom::Left, 0, {false, false, false, false}},
    };
    class Bar : public Drawable {
    public:
        SpriteFill m_fill;
        void OnFill(Geometry& geometry) override {
            geometry.AddTexture(Texture::White(), {-50, -50, 100, 100}, m_fill);
        }
        void Change(SpriteFill fill) {
            m_fill = fill;
            MarkChanged();
        }
    };
    ComponentClasses::Register(MakeComponentClass<Bar>("TestBar", 0));
    Bar& bar = SceneObject::Make("Bar").Add<Bar>();
    for (const Case& one : cases) {
        bar.Change({.m_style = SpriteStyle::Filled, .m_from = one.m_from, .f_amount = one.f_amount});
        Renderer::DrawFrame();
        const int x[4] = {20, -20, -20, 20}, y[4] = {30, 30, -30, -30};
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(HasPixel(one.l_quarters[i] ? 0xFFFFFF : 0, x[i], y[i])) << int(one.m_from);
    }
}

TEST_F(Picture, ShadowsOfPlatesFallBeyondTheirArea) {
    Sprite plate = *Atlas::Make("plates", Image(40, 40), {{"plate", {0, 0, 40, 40}, {15, 15, 15, 15}}}).Get("plate");
    plate.m_pad = {-10, -12, -10, -8};
    const auto area = [&](float width) {
        Geometry geometry;
        geometry.AddSprite(plate, {0, 0, width, 50}, {.m_style = SpriteStyle::Sliced, .f_pixelScale = 0.5f});
        const Vec3 from = geometry.Vertices().front().v3_place, to = geometry.Vertices()[8 * 4 + 2].v3_place;
        return Rect{from.x, from.y, to.x - from.x, to.y - from.y};
    };
    EXPECT_EQ(area(100), (Rect{-5, -6, 110, 60}));
    EXPECT_EQ(area(300), (Rect{-5, -6, 310, 60}));  // the shadow's size doesn't depend on the plate's
}

TEST_F(Picture, MissingSpriteIsReportedOnceAndKeepsItsName) {
    SpriteRenderer& sprite = AddSquare("Lost", {});
    const int before = Log::Count(Log::Level::Error);
    sprite.SetSpriteName("test white/No such");
    sprite.SetSpriteName("test white/No such");
    EXPECT_EQ(Log::Count(Log::Level::Error), before + 1);
    EXPECT_NE(Log::LastText().find("Lost"), std::string::npos);
    EXPECT_EQ(sprite.SpriteName(), "test white/No such");
    EXPECT_TRUE(Shows(0x000000));
}

TEST_F(Picture, FreedTextureComesBack) {
    SpriteRenderer& sprite = AddSquare("Square", {0, 1, 0});
    EXPECT_TRUE(Shows(0x00FF00));
    sprite.GetSprite()->m_atlas->Release();
    EXPECT_FALSE(sprite.GetSprite()->m_atlas->GetTexture()->IsLoaded());
    EXPECT_TRUE(Shows(0x00FF00));
}

TEST_F(Picture, ANewWindowShowsTheSame) {
    AddSquare("Square", {0, 1, 0}).SetGamma(1.1f);
    EXPECT_TRUE(Shows(0x00FF00));
    Window::Close();
    ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 200}));
    EXPECT_TRUE(Shows(0x00FF00));
}

TEST_F(Picture, OwnMaterialLeavesTheSharedOneAlone) {
    Material::RegisterShader("test tone",
                             "uniform vec4 tone;\nvec4 Shade(vec2 at, vec4 c) { return Tint(Picture(at)) * tone; }");
    const auto shared = std::make_shared<Material>("test tone");
    shared->SetColour("tone", {1, 0, 0, 1});
    SpriteRenderer& left = AddSquare("Left", {}, nullptr, 40);
    SpriteRenderer& right = AddSquare("Right", {}, nullptr, 40);
    left.Object().SetLocalPosition({-30, 0});
    right.Object().SetLocalPosition({30, 0});
    left.SetSharedMaterial(shared);
    right.SetSharedMaterial(shared);
    right.OwnMaterial().SetColour("tone", {0, 0, 1, 1});
    Renderer::DrawFrame();
    EXPECT_TRUE(HasPixel(0xFF0000, -30, 0));
    EXPECT_TRUE(HasPixel(0x0000FF, 30, 0));

    // A shader that doesn't compile is reported, and the sprite is drawn with the default shader.
    const int before = Log::Count(Log::Level::Error);
    Material::RegisterShader("test broken", "vec4 Shade(vec2 at, vec4 c) { return nothing; }");
    left.SetSharedMaterial(std::make_shared<Material>("test broken"));
    Renderer::DrawFrame();
    EXPECT_TRUE(Shows(0xFFFFFF, -30, 0));
    EXPECT_EQ(Log::Count(Log::Level::Error), before + 1);
}

TEST_F(Picture, CamerasDrawIntoTexturesWithPassesAfterwards) {
    AddSquare("Square", {0, 1, 0});
    const auto target =
        std::make_shared<RenderTexture>("target", 50, 50, RenderTexture::Format{.i_samples = 2, .b_is16Bit = true});
    m_camera->SetTarget(target);
    Renderer::DrawFrame();
    EXPECT_EQ(target->Read().At(25, 25)[1], 255);
    EXPECT_EQ(target->Read().At(2, 25)[1], 0);
    EXPECT_TRUE(HasPixel(0x000000, 0, 0));

    m_camera->SetTarget(nullptr);
    Material::RegisterShader("test swap", "vec4 Shade(vec2 at, vec4 c) { return Picture(at).grba; }");
    Material swap("test swap");
    m_camera->AddPass({this, [&swap](Camera&, const TexturePtr& picture) { Renderer::DrawPicture(picture, &swap); }});
    EXPECT_TRUE(Shows(0xFF0000));
    m_camera->RemovePasses(this);
    EXPECT_TRUE(Shows(0x00FF00));
}

TEST_F(Picture, LowerResolutionIsStretchedOverTheWindow) {
    AddSquare("Square", {0, 1, 0});
    Screen::SetResolution(100, 100);
    Renderer::DrawFrame();
    EXPECT_EQ(m_camera->TargetSize(), (Vec2{100, 100}));
    EXPECT_TRUE(HasPixel(0x00FF00, 45, 45));
    EXPECT_TRUE(HasPixel(0x000000, 55, 55));
    Screen::SetResolution(0, 0);
    EXPECT_EQ(Screen::Width(), 200);
}

TEST_F(Picture, ScreenAndWorldPositionsConvertBothWays) {
    m_camera->Object().SetLocalPosition({30, 10, -5});
    m_camera->Object().SetLocalEuler({0, 0, 90});
    for (const bool isPerspective : {false, true}) {
        m_camera->b_isPerspective = isPerspective;
        const Vec3 place = m_camera->ScreenToWorld({150, 20}, 7);
        const Vec2 pixel = m_camera->WorldToScreen(place);
        EXPECT_NEAR(pixel.x, 150, 0.01f);
        EXPECT_NEAR(pixel.y, 20, 0.01f);
    }
}

TEST_F(Picture, IdleFramesNeitherAllocateNorSort) {
    for (int i = 0; i < 100; ++i) AddSquare("Square", {}, nullptr, 10).SetOrder(i % 7);
    // The graphics driver still compiles shaders in the first frames.
    const auto draw = [] {
        Renderer::Invalidate();
        Renderer::DrawFrame();
    };
    for (int i = 0; i < 20; ++i) draw();
    const long before = Allocations::Count();
    draw();
    EXPECT_EQ(Allocations::Count(), before);
    EXPECT_EQ(Renderer::LastStats().i_sorts, 0);
    EXPECT_EQ(Renderer::LastStats().i_batches, 1);
    EXPECT_EQ(Renderer::LastStats().i_drawables, 100);
}

// Each change causes exactly one redraw; without changes nothing is redrawn.
TEST_F(Picture, IsRedrawnOnlyAfterChanges) {
    Material::RegisterShader("test tone",
                             "uniform vec4 tone;\nvec4 Shade(vec2 at, vec4 c) { return Tint(Picture(at)) * tone; }");
    SpriteRenderer& square = AddSquare("Square", {});
    SpriteRenderer& other = AddSquare("Other", {0, 1, 0}, nullptr, 20);
    square.OwnMaterial().SetShader("test tone");
    square.OwnMaterial().SetColour("tone", {1, 0, 0, 1});
    PanelState panel;

    struct Change {
        const char* s_name;
        std::function<void()> m_make;
        unsigned i_centreColour;  // expected colour at the centre afterwards
    };
    const Change changes[] = {
        {"a place", [&] { other.Object().SetLocalPosition({40, 0}); }, 0xFF0000},
        {"a place above", [&] { square.Object().SetLocalScale({2, 2}); }, 0xFF0000},
        {"a value of a material", [&] { square.OwnMaterial().SetColour("tone", {0, 0, 1, 1}); }, 0x0000FF},
        {"a panel that fades", [&] { panel.Attach(square.Object()), panel.SetAlpha(0); }, 0x000000},
        {"a panel that goes", [&] { panel.Detach(); }, 0x0000FF},
        {"a clip area",
         [&] { panel.SetAlpha(1), panel.SetClip({{60, 0}, {20, 20}, {}}), panel.Attach(square.Object()); }, 0x000000},
        {"no clip area", [&] { panel.RemoveClip(); }, 0x0000FF},
        {"the order", [&] { other.Object().SetLocalPosition({}), other.SetOrder(-1); }, 0x0000FF},
        {"something off", [&] { square.SetEnabled(false); }, 0x00FF00},
        {"the camera's place", [&] { m_camera->Object().SetLocalPosition({80, 0}); }, 0x000000},
        {"the camera's background", [&] { m_camera->m_background = {1, 1, 0, 1}; }, 0xFFFF00},
        {"a lost picture", [&] { Window::OnPictureLost(); }, 0xFFFF00},
    };
    Renderer::DrawFrame();
    for (int i = 0; i < 4; ++i) Renderer::DrawFrame();
    for (const Change& change : changes) {
        const int before = Renderer::DrawnFrameCount();
        Renderer::DrawFrame();
        EXPECT_EQ(Renderer::DrawnFrameCount(), before) << "an unnecessary redraw before " << change.s_name;
        change.m_make();
        EXPECT_TRUE(Shows(change.i_centreColour)) << change.s_name;
        for (int i = 0; i < 4; ++i) Renderer::DrawFrame();
        EXPECT_EQ(Renderer::DrawnFrameCount(), before + 1) << change.s_name;
    }
}

TEST_F(Picture, DrawsPartsWithoutChangingTheRest) {
    SpriteRenderer& square = AddSquare("Square", {0, 1, 0});
    const auto target = std::make_shared<RenderTexture>("target", 50, 50, RenderTexture::Format{});
    m_camera->SetTarget(target);
    Renderer::Draw(*m_camera);
    square.SetColour({0, 0, 1});
    Renderer::Draw(*m_camera, {0, 25, 50, 25});
    const Image picture = target->Read();
    EXPECT_EQ(picture.At(25, 23)[2], 255);
    EXPECT_EQ(picture.At(25, 23)[1], 0);
    EXPECT_EQ(picture.At(25, 26)[1], 255);
    EXPECT_EQ(picture.At(25, 26)[2], 0);
    m_camera->SetTarget(nullptr);
}

// A camera that renders into a texture redraws only when its own objects change, and can be disabled and enabled again.
TEST_F(Picture, ShowsWhatACameraDrewIntoATexture) {
    SpriteRenderer& model = AddSquare("Model", {0, 1, 0});
    model.Object().SetLayer(3);
    auto& maker = SceneObject::Make("Maker").Add<Camera>();
    maker.SetLayers(1 << 3);
    maker.SetDepth(5);  // after the camera that shows the texture
    maker.m_clear = Camera::Clear::Colour;
    maker.f_halfHeight = 40;
    const auto texture = std::make_shared<RenderTexture>("made", 64, 64, RenderTexture::Format{});
    maker.SetTarget(texture);
    m_camera->SetLayers(1);
    SpriteRenderer& shown = AddSquare("Shown", {});
    Material::RegisterShader("test inner",
                             "uniform sampler2D inner;\nvec4 Shade(vec2 at, vec4 c) { return texture(inner, at); }");
    shown.OwnMaterial().SetShader("test inner");
    shown.OwnMaterial().SetTexture("inner", texture);

    EXPECT_TRUE(Shows(0x00FF00));
    model.SetColour({1, 0, 0});
    EXPECT_TRUE(Shows(0xFF0000));
    maker.SetEnabled(false);
    model.SetColour({0, 0, 1});
    EXPECT_TRUE(Shows(0xFF0000));
    const int before = Renderer::DrawnFrameCount();
    Renderer::DrawFrame();
    EXPECT_EQ(Renderer::DrawnFrameCount(), before);
    Renderer::Draw(maker);  // a single explicit draw
    EXPECT_TRUE(Shows(0x0000FF));
    maker.SetEnabled(true);
    model.SetColour({0, 1, 0});
    EXPECT_TRUE(Shows(0x00FF00));
}

// A lamp beside a bright sky. Only the lamp is on a layer with bloom, so only the lamp gets a halo.
TEST_F(Picture, BloomOnlyAddsTheLightOfItsLayers) {
    SpriteRenderer& sky = AddSquare("Sky", {0.9f, 0.95f, 0.2f});
    sky.Object().SetLayer(4);
    sky.Object().SetLocalPosition({-60, 0});
    AddSquare("Lamp", {1, 0.5f, 0}, nullptr, 20).Object().SetLocalPosition({50, 0});
    Renderer::DrawFrame();
    const Window::Pixels before = Window::ReadPixels();
    auto& bloom = m_camera->Object().Add<Bloom>();
    bloom.i_layerMask = 1;
    Renderer::DrawFrame();
    const Window::Pixels after = Window::ReadPixels();

    int darker = 0;
    for (size_t i = 0; i < before.l_bytes.size(); ++i) darker += i % 4 != 3 && after.l_bytes[i] < before.l_bytes[i];
    EXPECT_EQ(darker, 0);
    EXPECT_TRUE(HasPixel(0x000000, -60, 56));  // no bloom beside the sky
    const uint8_t* halo = after.At(150 + 14, 100);
    EXPECT_GT(halo[0], 20);
    EXPECT_NEAR(halo[1], halo[0] / 2, 3);
    EXPECT_EQ(halo[2], 0);
}

// While many objects move above a veil, the picture below it is cached. Changes below it appear when the movement ends,
// or after half a second at the latest.
TEST_F(Picture, BackgroundIsUpdatedLaterWhileMuchMovesAbove) {
    SpriteRenderer& below = AddSquare("Below", {1, 0, 0}, nullptr, 200);
    AddSquare("Veil", {0, 0, 0, 0.5f}, nullptr, 200).b_isVeil = true;
    SceneObject& list = SceneObject::Make("List");
    for (int i = 0; i < 30; ++i) AddSquare("Row", {0, 0, 1}, &list, 10);
    EXPECT_TRUE(Shows(0x800000, 50));

    const auto drag = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            list.SetLocalPosition(list.LocalPosition() + Vec3{1, 0, 0});
            Renderer::DrawFrame();
        }
    };
    drag(2);
    below.SetColour({0, 1, 0});
    drag(1);
    EXPECT_TRUE(HasPixel(0x800000, 50, 0));
    EXPECT_TRUE(HasPixel(0x0000FF, 3, 0));  // the list above keeps moving
    EXPECT_EQ(Renderer::LastStats().i_drawables, 31);

    EXPECT_TRUE(Shows(0x008000, 50));  // nothing moves above
    drag(3);
    below.SetColour({1, 0, 0});
    drag(30);  // long enough to update the sprites below anyway
    EXPECT_TRUE(HasPixel(0x800000, 50, 0));
}

// While one screen replaces another, each has a veil: neither may stay in the cached background at its first
// brightness.
TEST_F(Picture, BothVeilsFadeWhileMuchMovesAbove) {
    AddSquare("Below", {1, 1, 1}, nullptr, 200);
    SpriteRenderer* veils[] = {&AddSquare("Veil", {0, 0, 0}, nullptr, 200),
                               &AddSquare("Veil", {0, 0, 0}, nullptr, 200)};
    for (SpriteRenderer* veil : veils) veil->b_isVeil = true;
    SceneObject& list = SceneObject::Make("List");
    for (int i = 0; i < 30; ++i) AddSquare("Row", {0, 0, 1}, &list, 10);
    for (const bool isClosing : {false, true}) {
        for (int i = 0; i <= 10; ++i) {
            const float shown = 0.1f * float(i);
            veils[isClosing]->SetColour({0, 0, 0, 1 - shown});
            veils[!isClosing]->SetColour({0, 0, 0, shown});
            list.SetLocalPosition({float(i % 2), 0, 0});
            Renderer::DrawFrame();
            const int expected = int(255 * shown * (1 - shown));
            EXPECT_NEAR(Window::ReadPixels().At(150, 50)[0], expected, 2) << isClosing << " " << i;
        }
    }
}

// Opaque except for a square hole in the middle (`hole` > 0) or rounded corners (0).
const Sprite* MakePlate(const std::string& name, int size, int hole) {
    Image image(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const int side = hole > 0 ? std::max(std::abs(2 * x - size), std::abs(2 * y - size)) : 0;
            const int around = (2 * x - size) * (2 * x - size) + (2 * y - size) * (2 * y - size);
            const bool isClear = hole > 0 ? side < hole : around > size * size * 5 / 4;
            std::fill_n(image.At(x, y), 4, isClear ? uint8_t{0} : uint8_t{255});
        }
    }
    const float whole = float(size);
    return Atlas::Make(name, std::move(image), {{"plate", {0, 0, whole, whole}, {}}}).Get("plate");
}

// Occlusion culling must never change the picture, however the sprites overlap. The opaque area of a sprite is
// determined from its pixels.
TEST_F(Picture, NothingIsMissingBehindPlates) {
    auto& front = SceneObject::Make("Front").Add<Camera>();
    front.f_halfHeight = 100;
    front.SetDepth(1);
    front.SetLayers(2);
    m_camera->SetLayers(1);
    std::minstd_rand random(7);
    const auto any = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
    const Sprite* plates[] = {MakePlate("window", 90, 20), MakePlate("far window", 400, 60), MakePlate("round", 70, 0),
                              MakePlate("far round", 500, 0)};
    int scenesWithHidden = 0;
    for (int scene = 0; scene < 60; ++scene) {
        SceneObject& all = SceneObject::Make("All");
        for (int i = 0; i < 10; ++i) {
            const Colour colour{any(0, 1), any(0, 1), any(0, 1), any(0, 1) < 0.3f ? 0.5f : 1};
            SpriteRenderer& square = AddSquare("Square", colour, &all, any(20, 220));
            if (i % 3 > 0) square.SetSprite(plates[size_t(random()) % std::size(plates)]);
            square.Object().SetLocalPosition({any(-100, 100), any(-100, 100), 0});
            if (any(0, 1) < 0.2f) square.Object().SetLocalEuler({0, 0, 30});
            square.Object().SetLayer(any(0, 1) < 0.5f);
        }
        Renderer::DrawAllAgain();  // also analyses which parts of the plates are opaque
        const Window::Pixels whole = Window::ReadPixels();
        Renderer::Invalidate();
        Renderer::DrawFrame();
        ASSERT_EQ(Window::ReadPixels().l_bytes, whole.l_bytes) << scene;
        scenesWithHidden += Renderer::LastStats().i_occluders > 0;
        all.SetActive(false);
    }
    EXPECT_GT(scenesWithHidden, 40);
}

// Redrawing only the changed parts must give the same picture as redrawing everything, whatever moves, appears,
// disappears or changes its look.
TEST_F(Picture, PartialRedrawsMatchFullRedraws) {
    auto& front = SceneObject::Make("Front").Add<Camera>();
    front.f_halfHeight = 100;
    front.SetDepth(1);
    front.SetLayers(2);
    m_camera->SetLayers(1);
    auto& bloom = m_camera->Object().Add<Bloom>();
    bloom.SetEnabled(false);
    std::minstd_rand random(3);
    const auto any = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
    const auto anyColour = [&] { return Colour{any(0, 1), any(0, 1), any(0, 1), any(0, 1) < 0.4f ? 0.5f : 1}; };

    SceneObject& clipped = SceneObject::Make("Clipped");
    PanelState panel;
    panel.Attach(clipped);
    panel.SetClip({.v2_centre = {0, 0}, .v2_size = {90, 120}, .v2_softness = {10, 0}});
    std::vector<SpriteRenderer*> squares;
    for (int i = 0; i < 40; ++i) {
        SpriteRenderer& square = AddSquare("Square", anyColour(), i % 5 == 0 ? &clipped : nullptr, i < 8 ? 200 : 25);
        square.Object().SetLocalPosition({any(-100, 100), any(-100, 100), 0});
        square.Object().SetLayer(i % 7 == 0);
        squares.push_back(&square);
    }
    const std::function<void(SpriteRenderer&)> changes[] = {
        [&](SpriteRenderer& one) { one.Object().SetLocalPosition({any(-120, 120), any(-120, 120), 0}); },
        [&](SpriteRenderer& one) { one.Object().SetLocalEuler({0, 0, any(0, 90)}); },
        [&](SpriteRenderer& one) { one.SetColour(anyColour()); },
        [&](SpriteRenderer& one) { one.SetOrder(int(any(-3, 4))); },
        [&](SpriteRenderer& one) { one.SetEnabled(!one.IsEnabled()); },
        [&](SpriteRenderer& one) { one.SetGamma(any(0, 1) < 0.5f ? 1 : 1.2f); },
        [&](SpriteRenderer&) { clipped.SetLocalPosition({any(-40, 40), 0, 0}); },
    };
    size_t drawn = 0;
    for (int frame = 0; frame < 900; ++frame) {
        for (size_t i = 8; i < 12; ++i)  // always moving, and behind most of the others
            squares[i]->Object().SetLocalPosition(squares[i]->Object().LocalPosition() + Vec3{any(-3, 3), 1, 0});
        if (frame % 4 == 0) changes[size_t(random()) % std::size(changes)](*squares[size_t(random()) % squares.size()]);
        if (frame % 150 == 100) bloom.SetEnabled(!bloom.IsEnabled());
        if (frame % 300 == 299) Window::SetSize(200 + frame / 3, 200);
        Renderer::DrawFrame();
        drawn += size_t(Renderer::LastStats().i_drawables);
        if (random() % 16 != 0) continue;
        const Window::Pixels parts = Window::ReadPixels();
        Renderer::DrawAllAgain();
        const Window::Pixels whole = Window::ReadPixels();
        int differing = 0;
        for (size_t i = 0; i < whole.l_bytes.size(); i += 4)
            differing += !std::equal(&whole.l_bytes[i], &whole.l_bytes[i] + 4, &parts.l_bytes[i]);
        ASSERT_LE(differing, 1) << "frame " << frame;  // Mesa 25 may round the edge of a turned square differently
    }
    EXPECT_LT(drawn, 900 * 25);  // proves that partial redraws took place
}

class TextureDrawable : public Drawable {
public:
    TexturePtr m_texture;
    void Place(const Rect& area) {
        m_area = area;
        MarkChanged();
    }

protected:
    void OnFill(Geometry& geometry) override { geometry.AddTexture(m_texture, m_area, {}); }

private:
    Rect m_area{-90, -70, 180, 140};
};

REGISTER_COMPONENT(TextureDrawable);

// Black and white columns of one pixel: grey at half the size.
TEST_F(Picture, FilesKeepTheirFullSizeOnlyWhileItIsVisible) {
    constexpr int WIDTH = 1800, HEIGHT = 1400;
    const TemporaryFolder folder;
    std::vector<uint8_t> pixels(size_t(WIDTH) * HEIGHT * 4, 255);
    for (size_t i = 0; i < pixels.size(); i += 8) std::fill_n(&pixels[i], 3, uint8_t{0});
    ASSERT_TRUE(WritePicture(folder / "columns.png", WIDTH, HEIGHT, pixels.data()));

    TextureDrawable& shown = SceneObject::Make("Shown").Add<TextureDrawable>();
    shown.m_texture = Texture::FromFile("columns", folder / "columns.png", {});
    const auto hasSize = [&](float scale) { return shown.m_texture->UploadedScale() == scale; };
    const auto drawUntil = [&](float scale) {
        return WaitUntil([&] {
            Renderer::DrawFrame();
            return hasSize(scale);
        });
    };
    EXPECT_TRUE(Shows(0x808080));
    EXPECT_TRUE(hasSize(0.5f));

    shown.Object().SetLocalScale({10, 10, 1});
    ASSERT_TRUE(drawUntil(1));
    Renderer::DrawFrame();
    EXPECT_EQ(PixelAt(0, 0) + PixelAt(1, 0), 0xFFFFFFu);

    shown.Object().SetLocalScale({1, 1, 1});
    EXPECT_TRUE(Shows(0x808080));
    EXPECT_TRUE(hasSize(1));  // may be needed again soon
    for (int frame = 0; frame < 100; ++frame) Frame::Run();
    Renderer::ReleaseUnused();
    ASSERT_TRUE(drawUntil(0.5f));
    EXPECT_TRUE(Shows(0x808080));

    shown.Object().SetLocalScale({27, 27, 1});  // enlarged 2.7 times, like some pictures in 4K windows
    EXPECT_TRUE(drawUntil(1));
}

// Transparent squares in space, drawn by a camera of their own into a texture, which a drawable shows.
class PictureInPicture : public DrawFixture {
protected:
    void SetUp() override {
        DrawFixture::SetUp();
        for (SpriteRenderer*& thing : things) {
            thing = &AddSquare("Thing", {1, 0.5f, 0, 0.7f}, nullptr, 0.3f);
            thing->Object().SetLayer(16);
        }
        maker = &SceneObject::Make("Maker").Add<Camera>();
        maker->SetLayers(1 << 16);
        maker->m_clear = Camera::Clear::Colour;
        maker->m_background = {0, 0, 0, 0};
        maker->b_isPerspective = true;
        maker->Object().SetLocalPosition({0, 0, -3});
        texture = std::make_shared<RenderTexture>("made", 150, 110, RenderTexture::Format{});
        maker->SetTarget(texture);
        AddSquare("Behind", {0, 0.3f, 0.6f}, nullptr, 200);
        shown = &SceneObject::Make("Shown").Add<TextureDrawable>();
        shown->m_texture = texture;
    }
    float Any(float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); }
    void MoveOne(int frame) {
        SceneObject& moved = things[size_t(frame) % things.size()]->Object();
        moved.SetLocalPosition({Any(-2, 2), Any(-1.5f, 1.5f), Any(-1.5f, 1)});
        moved.SetLocalEuler({Any(-60, 60), 0, Any(0, 90)});
        if (frame % 20 == 10) things[0]->SetEnabled(!things[0]->IsEnabled());
    }

    std::array<SpriteRenderer*, 3> things{};
    Camera* maker = nullptr;
    std::shared_ptr<RenderTexture> texture;
    TextureDrawable* shown = nullptr;
    std::minstd_rand random{5};
};

// Empty areas of a camera's texture are neither redrawn nor shown. Skipping them must not change the picture.
TEST_F(PictureInPicture, MostlyEmptyTexturesMatchFullRedraws) {
    for (int frame = 0; frame < 200; ++frame) {
        MoveOne(frame);
        Renderer::DrawFrame();
        const Window::Pixels parts = Window::ReadPixels();
        Renderer::Draw(*maker);
        Renderer::DrawAllAgain();
        ASSERT_EQ(Window::ReadPixels().l_bytes, parts.l_bytes) << "frame " << frame;
    }
}

// Drawn in place, a camera shows the same as through its texture, also while its picture is held and something moves in
// front of it, and after each change between the two.
TEST_F(PictureInPicture, LooksTheSameInPlace) {
    const Rect natural{-65, -45, 150, 110};
    SceneObject& front = AddSquare("Front", {0, 0.6f, 0, 0.8f}, nullptr, 40).Object();
    for (int frame = 0; frame < 200; ++frame) {
        if (frame % 9 == 0) maker->b_drawsDirectly = !maker->b_drawsDirectly;
        maker->b_holdsPicture = frame % 5 > 2;
        if (!maker->b_holdsPicture) MoveOne(frame);
        front.SetLocalPosition({Any(-80, 80), Any(-80, 80), 0});
        const bool isScaled = frame % 4 == 1;
        shown->Place(isScaled ? Rect{Any(-90, -50), Any(-90, -50), Any(60, 150), Any(60, 130)} : natural);
        Renderer::DrawFrame();
        const Window::Pixels parts = Window::ReadPixels();
        Renderer::DrawAllAgain();
        ASSERT_EQ(Window::ReadPixels().l_bytes, parts.l_bytes) << "frame " << frame;
        if (isScaled) continue;

        maker->b_drawsDirectly = !maker->b_drawsDirectly;
        Renderer::DrawAllAgain();
        maker->b_drawsDirectly = !maker->b_drawsDirectly;
        const Window::Pixels other = Window::ReadPixels();
        int difference = 0;  // the texture's pixels are rounded once more
        for (size_t i = 0; i < parts.l_bytes.size(); ++i)
            difference = std::max(difference, std::abs(parts.l_bytes[i] - other.l_bytes[i]));
        ASSERT_LE(difference, 2) << "frame " << frame;
    }
}

}  // namespace
