#include "engine/draw/Atlas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileViewController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class StageCard : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        Resize(720, 1280);
        RulesSession::cloudLevelsConfig = {};
        GameFixture::TearDown();
    }

    static void Resize(int width, int height) {
        if (Window::IsOpen())  // since an earlier test
            Window::SetSize(width, height);
        else
            Screen::SetSizeWithoutWindow(width, height);
    }
    static KeshStageGameComponent& Stage() { return *KeshStageGameComponent::Instance; }
    template <class T>
    static T& Part(const char* path) {
        return *Stage().Object().Find(path)->Get<T>();
    }
    static TileViewController& Board() { return *Screens().tileView; }

    static void OpenCard(const std::string& stage) {
        RulesSession::cloudLevelsConfig.levels = {{1, stage}};
        Session().SetGameMode(GameMode::Level);
        ASSERT_TRUE(Session().LoadLevelData(1));
        Stage().EnterStage(1);
        Settle();
    }
    static void Play() {
        Part<GenericMenuViewBtn>("Root/Card/Around/Play").clicked();
        Frames(1);
    }
};

constexpr const char* OBSTACLES =
    "id=1@map=US,4@base=1,0@limit=i:2,3@goal=l:9,1|i:1#0=t:UNMOVABLE|l:1@1=t:UNFILLED|l:0@2=t:FREEZE|c:2|l:3@3=@4=@5=@"
    "6=@7=l:2@8=@9=@10=l:3@11=@12=@13=@14=@15=";

// The names of all pictures on the card's board, without its cells.
std::vector<std::string> PictureNames(const SceneObject& board) {
    std::vector<std::string> names;
    for (const auto* picture : board.GetAllInChildren<Sprite2DWidget>()) {
        const std::string& name = picture->GetSprite()->s_name;
        if (picture->Alpha() == 0) continue;  // lights by day
        if (name.find("building") != name.npos || name.find("obstacle") != name.npos || name.find("ice") != name.npos)
            names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

TEST_F(StageCard, ShowsTheBoardAndWhatIsForbidden) {
    OpenCard(OBSTACLES);
    const std::vector<std::string> seen = PictureNames(*Stage().Object().Find("Root/Card/Stage/Board"));
    EXPECT_EQ(seen, (std::vector<std::string>{"iceBlock_02", "obstacle_01", "obstacle_02", "tile_building_02",
                                              "tile_building_03", "tile_building_03"}));
    for (const auto& [tool, isBarred] :
         {std::pair{"NoUndo", false}, {"NoRemove", true}, {"NoRenew", true}, {"NoUpgrade", false}}) {
        EXPECT_EQ(Stage().Object().Find("Root/Card/Stage")->Find(tool)->IsActiveSelf(), isBarred) << tool;
    }
}

TEST_F(StageCard, IsShownInTheLightInWhichItBegins) {
    constexpr float DUSK = 3.4f, NIGHT = 5.5f;
    const auto& place = Part<TextureWidget>("Root/Card/Stage/Place");
    UIGradientAnimation& sky = *Board().lights.sky;
    sky.SetIndex(DUSK);
    OpenCard(OBSTACLES);
    for (const float moment : {DUSK, NIGHT}) {
        sky.SetIndex(moment);
        Frames(2);
        const auto parts = Stage().Object().Find("Root/Card/Stage/Board")->GetAllInChildren<Sprite2DWidget>();
        EXPECT_EQ(parts.at(0)->GetColour(), Board().lights.color_sky) << moment;
        EXPECT_TRUE(place.IsActiveAndEnabled() && place.GetTexture()) << moment;
    }
    Screens().RemoveAllViews(UIView::Kesh_Stage);
    Settle();
    EXPECT_FALSE(Part<Camera>("Front/StageCamera").Target()) << "keeps its memory";
}

TEST_F(StageCard, ItsBoardBecomesTheRealOne) {
    OpenCard(OBSTACLES);
    const BoardPose card = Part<StagePreview>("Root/Card/Stage").Board();
    Play();
    // The real board is complete and is seen in the place of the one on the card.
    EXPECT_TRUE(Board().tileViews.Get(0, 2)->spr_iceBlock->Object().IsActiveInHierarchy());
    EXPECT_TRUE(Board().tileViews.Get(0, 0)->obj_RoadBlock->Object().IsActiveInHierarchy());
    const auto& picture = Part<TextureWidget>("Front/Opening/Picture");
    const auto seenAt = [&picture](Vec3 place) {
        const float share = (place.x / Screen::Aspect() + 1) / 2;  // of the screen
        const float inPicture = (share - picture.Part().f_left) / (picture.Part().f_right - picture.Part().f_left);
        return picture.Object().PointToWorld({(inPicture - 0.5f) * static_cast<float>(picture.Width()), 0, 0}).x;
    };
    EXPECT_NEAR(seenAt(Board().TilePosition(0, 3)), card.v2_centre.x - card.f_width / 2, 0.01f);
    EXPECT_NEAR(seenAt(Board().TilePosition(3, 0)), card.v2_centre.x + card.f_width / 2, 0.01f);

    Frames(15);
    Resize(1280, 720);
    Frames(60 * 2);
    EXPECT_EQ(View(), "Game");
    EXPECT_FALSE(Part<StageOpening>("Front/Opening").IsOpen());
    EXPECT_FALSE(Part<Camera>("Front/StageCamera").Target()) << "keeps its memory";
    EXPECT_FALSE(Session().MaskAllUIEvent());
}

// In wide windows, the numbers must be readable beside the board.
TEST_F(StageCard, AimsAreLargeBesideTheBoard) {
    constexpr float MIN_DIGIT_HEIGHT = 14,
                    DIGIT_HEIGHT_RATIO = 0.7f;  // pixels; height of a digit as a share of the font size
    const std::string cells = "#0=l:1@1=t:FREEZE|c:1|l:2@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=";
    for (const char* aims :
         {"limit=@goal=s:2500", "limit=t:99@goal=s:2500|l:5,2,6,2,7,2|i:1", "limit=@goal=l:5,2,6,2,7,2"}) {
        OpenCard(fmt::format("id=1@map=US,4@base=1,0@{}{}", aims, cells));
        Play();
        Frames(60 * 3);
        for (const Vec2 size : {Vec2{1280, 720}, {1024, 768}, {2560, 720}}) {
            Resize(static_cast<int>(size.x), static_cast<int>(size.y));
            Frames(5);
            const SceneObject& panel = *Stage().Object().Find("Front/Aims/Panel");
            for (const Label* label : panel.GetAllInChildren<Label>()) {
                const float pixels = label->Style().f_size * label->Object().Scale().y * size.y / 2;
                EXPECT_GE(pixels * DIGIT_HEIGHT_RATIO, MIN_DIGIT_HEIGHT)
                    << aims << ' ' << size.x << ' ' << label->Object().Path();
            }
            const float right = panel.PointToWorld({Stage().stagePanelUI->Width() / 2, 0, 0}).x;
            EXPECT_LT(right, Board().TilePosition(3, 3).x) << aims << ' ' << size.x << ": lies on the board's back";
        }
        Resize(720, 1280);
        Stage().CloseStage();
        Settle();
    }
}

}  // namespace
