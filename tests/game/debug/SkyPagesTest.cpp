#include "engine/data/Preferences.h"
#include "engine/widgets/Slider.h"
#include "game/debug/galleries/SkyGradientTester.h"
#include "game/debug/galleries/SkyTestObj.h"
#include "game/screens/themes/ThemeComponent.h"
#include "game/themes/CameraFeeds.h"
#include "game/themes/ColorCorrectionLookup.h"
#include "game/themes/SkyTester.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/themes/UIGradientTexture.h"
#include "tests/engine/draw/DrawFixture.h"
#include "tests/game/debug/PagesFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace {

class SkyPagesTest : public PagesFixture {
protected:
    enum Page { Colours = 4, Themes, PageCount };  // in the order of the scene
    SkyPagesTest() : PagesFixture("Sky") {}
    void Open(int page) const {
        m_pages->ShowPage(page);
        Frames(5);
    }
};

TEST_F(SkyPagesTest, EveryPageOpens) {
    for (int page = 0; page < PageCount; ++page) {
        Open(page);
        Frames(60);
        EXPECT_GT(CountDrawables(), 15) << page;
    }
    ExpectNoErrors();
}

TEST_F(SkyPagesTest, BuildingsLightUpAtNight) {
    auto* town = Scenes::FindFirst<SkyTestObj>();
    ASSERT_TRUE(town && town->slider && town->go_light);
    for (const auto& [time, isNight] : {std::pair{0.2f, false}, {0.65f, true}}) {
        town->slider->SetValue(time);
        Frames(2);
        EXPECT_EQ(town->go_light->IsActiveSelf(), isNight) << time;
        EXPECT_EQ(town->l_tile[0]->GetColour(), town->sky->currentTint);
    }
}

TEST_F(SkyPagesTest, TheOlderChooserShowsEachCountrysActions) {
    Open(Themes);
    auto* older = Scenes::FindFirst<ThemeComponent>();
    ASSERT_TRUE(older && older->isShowing());
    const auto shows = [&](const char* part) {
        return older->btnset->Object().Find(std::string("Content/") + part)->IsActiveInHierarchy();
    };
    EXPECT_EQ(older->btnset->lbl_theme->Text(), "United States");
    Frames(60);
    older->btnset->btn_next->OnClick();
    Frames(60);
    EXPECT_EQ(older->btnset->s_theme, "RU");
    EXPECT_TRUE(shows("Buy") && !shows("Select"));
    older->InitAsFree();
    EXPECT_EQ(older->i_index, 0);
    EXPECT_TRUE(shows("Select") && shows("Upgrade"));
    EXPECT_FALSE(older->btnset->btn_back->Object().IsActiveSelf());
    older->Next();
    Frames(3);
    constexpr int ANNOUNCED = 6;      // the country after those that exist
    older->Animate(ANNOUNCED, true);  // interrupts the running animation
    Frames(3);
    EXPECT_EQ(older->i_index, ANNOUNCED);
    EXPECT_TRUE(shows("Soon") && !shows("Select"));
    EXPECT_NE(older->btnset->lbl_theme_desc->Text(), "theme_jp_desc");
}

// The texture has half the screen's width and height, rounded down, and follows changes of the resolution.
TEST_F(SkyPagesTest, TheLookupsCameraFollowsTheScreen) {
    Open(Colours);
    const auto* feed = Scenes::FindFirst<UpdateCCMaterial>();
    ASSERT_TRUE(feed);
    EXPECT_EQ(feed->cam->Target()->Size(), (Vec2{360, 640}));
    Screen::SetResolution(1081, 1920);
    Frames(1);
    EXPECT_EQ(feed->cam->Target()->Size(), (Vec2{540, 960}));
    EXPECT_EQ(feed->mats[0]->GetTexture(), feed->cam->Target());
    EXPECT_EQ(feed->mats[0]->OwnMaterial().GetVector("_resolution").x, 1081);
}

TEST_F(SkyPagesTest, TheStripIsWrittenIntoTheDataFolder) {
    const TemporaryFolder folder;
    Preferences::Open(folder);
    auto* texture = Scenes::FindFirst<UIGradientTexture>(true);
    texture->gradient.l_colours.back().f_time = 0.5f;
    texture->d_create();
    const Image strip = Image::LoadPng((folder / "gradient.png").string());
    Preferences::Open({});
    ASSERT_EQ(strip.Width(), 32);
    EXPECT_EQ(strip.At(0, 0)[0], 0xFF);  // the first colour of the gradient in the scene
    EXPECT_EQ(strip.At(0, 0)[2], 0xE2);
    EXPECT_EQ(strip.At(31, 0)[2], 0xDB) << "the last colour lasts until the end";
}

class ColourLookup : public DrawFixture {};

TEST_F(ColourLookup, ChangesNothingUntilItIsGivenOtherColours) {
    SpriteRenderer& square = AddSquare("Square", {});
    auto& lookup = square.Object().Add<ColorCorrectionLookup>();
    auto& plane = square.Object().Add<ColorCorrectionLookup_Plane>();
    plane.lookup = &lookup;
    plane.rend = &square;
    plane.OnFrame();
    EXPECT_EQ(square.OwnMaterial().GetFloat("_Scale"), 0.9375f);
    EXPECT_EQ(square.OwnMaterial().GetFloat("_Offset"), 0.03125f);
    for (const unsigned colour : {0x000000u, 0xFFFFFFu, 0x3A91C4u, 0xF00F80u}) {
        square.SetColour(Colour::Hex(colour));
        EXPECT_TRUE(Shows(colour));
    }
    lookup.Convert(Image(4, 4));  // wrong size
    EXPECT_EQ(lookup.converted3DLut->Width(), 16);
    lookup.Convert(Image(4, 2));  // all black
    plane.OnFrame();
    EXPECT_TRUE(Shows(0x000000));
}

class SkyTesters : public SceneFixture {};

TEST_F(SkyTesters, LoopThroughAllTransitionsIfThereAreAny) {
    SceneObject& object = SceneObject::Make("Tester", nullptr, false);
    object.Add<TextureWidget>();
    auto& tester = object.Add<SkyTester>();
    auto& gradients = object.Add<SkyGradientTester>();
    gradients.b_autoplay = tester.b_autoplay = true;
    object.SetActive(true);
    Frames(120);  // nothing to play yet
    EXPECT_EQ(gradients.current, 0);

    tester.l_tex = {Texture::White(), Texture::White()};
    tester.l_values = {{1, 0, 1, 0}, {1, 0, 1, 0}, {1, 0, 1, 0}};
    tester.l_time = {0.2f, 0.2f, 0.2f};
    tester.f_waitTime = 0.1f;
    tester.i_current = -1;
    tester.PlayNext();
    std::vector<int> played;
    for (int i = 0; i < 130; ++i) {
        Frames(1);
        if (played.empty() || played.back() != tester.i_current) played.push_back(tester.i_current);
    }
    EXPECT_EQ(played, (std::vector<int>{-1, 0, 1, 2, 0}));
}

}  // namespace
