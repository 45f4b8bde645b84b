#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Pictures.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/themes/GlobalBGComponent.h"
#include "tests/game/screens/GameFixture.h"

#include <fstream>

namespace {

class ThemeChanges : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        for (const std::string& scene : l_scenes) Resources::Free("scenes/" + scene);
        GameFixture::TearDown();
        ThemeController::s_theme = RulesSession::sceneTheme = "US";
        ThemeController::s_themeLevelMode.clear();
    }
    // Writes a scene that replaces the game's own one of that name.
    void WriteScene(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(m_folder / "scenes");
        std::ofstream(m_folder / "scenes" / (name + ".json")) << text;
        Resources::AddRoot(m_folder);
        Resources::Free("scenes/" + name);
        l_scenes.push_back(name);
    }
    static void Change(const std::string& theme, bool pure = false) {
        ThemeController::ConfirmSwitchMap(theme, pure);
        WaitForArrival();
    }
    static void WaitForArrival() {
        Frames(240);
        Settle();
    }
    void PlayAGame() {
        Click(Title().btn_sp);
        ASSERT_EQ(View(), "Game");
        Session().ForceSave();
        s_board = Session().gc_tileMap.self_tileMap.ToIDs();
    }
    static bool ShowsBoard() {
        const SceneObject* board = ViewController::Instance->tileView_self->go_parent;
        return View() == "Game" && board->IsActiveInHierarchy();
    }
    static const std::string& SavedTheme() { return PlayerData::Instance().s_theme; }

    std::string s_board;
    std::vector<std::string> l_scenes;
};

TEST_F(ThemeChanges, AnUnknownThemeIsTheFirstOne) {
    for (const char* saved : {"JP", ""}) {
        PlayerData::Instance().s_theme = saved;
        PlayerData::SaveAndWrite();
        Relaunch();
        EXPECT_TRUE(Scenes::IsLoaded("game_US"));
        EXPECT_EQ(ThemeController::s_theme + SavedTheme(), "USUS");
    }
}

TEST_F(ThemeChanges, TheLatestRequestWins) {
    PlayAGame();
    std::vector<std::string> loaded;
    Tracked listener;
    Scenes::OnLoaded.Add(&listener, std::function<void(std::string, LoadMode)>(
                                        [&](std::string name, LoadMode) { loaded.push_back(std::move(name)); }));
    ThemeController::ConfirmSwitchMap("HK", false);
    Frames(30);
    ThemeController::ConfirmSwitchMap("RU", false);
    Frames(50);
    EXPECT_TRUE(loaded.empty());
    EXPECT_EQ(View(), "Theme_Loading_Game");
    Press(Key::Escape);
    EXPECT_EQ(View(), "Theme_Loading_Game");
    WaitForArrival();
    EXPECT_EQ(loaded, (std::vector<std::string>{"loading", "game_RU"}));
    EXPECT_FALSE(Scenes::IsLoaded("game_US") || Scenes::IsLoaded("loading"));
    EXPECT_TRUE(ShowsBoard());
    EXPECT_EQ(SavedTheme(), "RU");
    EXPECT_TRUE(Scenes::FindObject("SP/Session"));
    EXPECT_NE(Session().gc_tileMap.self_tileMap.ToIDs(), s_board);
    Relaunch();
    EXPECT_TRUE(Scenes::IsLoaded("game_RU"));
}

TEST_F(ThemeChanges, TheFlightAnnouncesItsCountry) {
    for (const char* theme : {"FR", "HK"}) {
        ThemeController::ConfirmSwitchMap(theme, false);
        Frames(30);
        const auto* flight = dynamic_cast<GlobalBGComponent*>(Screens().FindScreen(UIView::Theme_Loading_Game));
        ASSERT_TRUE(flight && flight->isShowing());
        EXPECT_EQ(flight->lbl_country->Text(), ResourceController::GetThemeText(theme));
        ASSERT_TRUE(flight->spr_badge->GetSprite());
        EXPECT_EQ(flight->spr_badge->SpriteName(), std::string("badge_") + theme);
        WaitForArrival();
    }
}

TEST_F(ThemeChanges, TheChoiceFreesItsLandscapes) {
    ASSERT_TRUE(Window::Open({}));
    Window::SetSize(128, 72);  // an earlier test may have opened it
    Layout::OnScreenResized();
    Screens().Title_Theme("FR");
    Settle();
    const auto* now = Scenes::FindObject("Interface/Screens/Theme/Root/Landscape/Now")->Get<SpriteWidget>();
    ASSERT_EQ(now->AtlasName(), "landscape_FR");
    Renderer::Invalidate();
    Renderer::DrawFrame();
    EXPECT_TRUE(Atlas::Find("landscape_FR")->GetTexture()->IsLoaded());
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_FALSE(Atlas::Find("landscape_FR")->GetTexture()->IsLoaded());
}

TEST_F(ThemeChanges, APureChangeTouchesNeitherRecordNorGame) {
    PlayAGame();
    Screens().Game_Home();
    Settle();
    const std::string record = Stored();
    std::string order;
    Tracked listener;
    ThemeController::OnFinishChangingTheme.Add(&listener, std::function<void()>([&] { order += "changed "; }));
    ThemeController::OnFinishChangedThemePure = [&] { order += "pure"; };
    Change("FR", true);
    EXPECT_EQ(order, "changed pure");
    EXPECT_EQ(Stored(), record);
    EXPECT_EQ(View(), "Start");
    ThemeController::OnFinishChangedThemePure = nullptr;
    ThemeController::s_theme = "US";

    // Continuing the game first returns to the player's own country, with an unchanged board.
    Click(Title().btn_sp);
    Title().btn_sp_cont->clicked();
    WaitForArrival();
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    EXPECT_TRUE(ShowsBoard());
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), s_board);
}

TEST_F(ThemeChanges, AStageBorrowsItsCountry) {
    ThemeDirector::Instance->Theme_ChangeWithLevelMode("FR", true);
    WaitForArrival();
    EXPECT_EQ(ThemeController::GetTheme(), "FR");
    EXPECT_EQ(ThemeController::s_theme + SavedTheme(), "USUS");
    EXPECT_TRUE(ThemeController::CompareWorlTheme());
}

TEST_F(ThemeChanges, ABrokenCountryFallsBackToTheOldOne) {
    WriteScene("game_FR", "{ \"objects\": [");
    PlayAGame();
    Change("FR");
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    EXPECT_EQ(ThemeController::s_theme + SavedTheme(), "USUS");
    EXPECT_TRUE(ShowsBoard());
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), s_board);

    PlayerData::Instance().s_theme = "FR";
    PlayerData::SaveAndWrite();
    Relaunch();
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    EXPECT_EQ(SavedTheme(), "FR");  // kept, because the scene may be repaired later
}

TEST_F(ThemeChanges, ARunningGameIsLostOnlyAfterConfirmation) {
    PlayAGame();
    ThemeDirector::Instance->Theme_Change("RU", false);
    Settle();
    EXPECT_EQ(View(), "Popup");
    Press(Key::Escape);
    WaitForArrival();
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    ThemeDirector::Instance->Theme_Change("RU", false);
    Settle();
    PressEnter();
    WaitForArrival();
    EXPECT_TRUE(Scenes::IsLoaded("game_RU"));
}

TEST_F(ThemeChanges, TrialsEndInThePreviousCountry) {
    for (const bool home : {true, false}) {
        PlayerDataController::Instance->setTryTheme("CN");
        PlayerDataController::Instance->TrialTheme();
        WaitForArrival();
        ASSERT_EQ(ThemeController::GetTheme(), "CN");
        if (home)
            Screens().Result_Home();
        else
            Screens().Result_Retry();
        WaitForArrival();
        EXPECT_EQ(ThemeController::GetTheme(), "US");
        EXPECT_EQ(View(), home ? "Start" : "Game");
        PlayerDataController::Instance->FinishTrialTheme();
    }
}

// The title screen and other objects that outlive a country must release its textures.
TEST_F(ThemeChanges, OnlyTheCurrentCountrysPicturesAreInMemory) {
    ASSERT_TRUE(Window::Open({.i_width = 72, .i_height = 128}));
    const auto atlases = [] {
        Renderer::DrawFrame();
        std::string names;
        for (const Atlas* atlas : Atlas::All()) {
            const bool isOfAPlace = atlas->Name().starts_with("theme_") || atlas->Name().starts_with("place_");
            if (isOfAPlace && atlas->GetTexture()->IsLoaded() && !names.ends_with(atlas->Name().substr(6)))
                names += atlas->Name().substr(6);
        }
        return names;
    };
    Frames(10);
    EXPECT_EQ(atlases(), "US");
    Change("RU");  // from the title screen
    EXPECT_EQ(atlases(), "RU");
    EXPECT_EQ(View(), "Game");
    Change("HK");  // from a game
    EXPECT_EQ(atlases(), "HK");
    Screens().Game_Home();
    Settle();
    Change("RU");
    EXPECT_EQ(atlases(), "RU");
}

// --- Matches and the classic game

TEST_F(ThemeChanges, AMatchHasASceneOfItsOwn) {
    WriteScene("game_US_MP", R"({"objects": [{"name": "Match"}]})");
    EXPECT_FALSE(ThemeController::SwitchThemeByMode(false));
    ThemeController::Instance->AddMPScene(0.5f);
    Frames(60);
    EXPECT_TRUE(ThemeController::b_hasMP && ThemeController::b_mp);
    EXPECT_TRUE(Scenes::FindObject("MP/Match"));
    EXPECT_FALSE(Scenes::FindObject("SP"));
    EXPECT_TRUE(ThemeController::SwitchThemeByMode(false));
    Settle();
    EXPECT_TRUE(Scenes::FindObject("SP"));
    EXPECT_FALSE(Scenes::FindObject("MP"));
    EXPECT_EQ(View(), "Start");
    Change("RU");
    EXPECT_FALSE(ThemeController::b_hasMP || Scenes::FindAnyObject("MP"));
}

TEST_F(ThemeChanges, TheClassicGameIsPausedDuringAMatch) {
    std::ifstream scene(*Resources::FindFile("scenes/game_US.json"));
    WriteScene("game_US_MP", {std::istreambuf_iterator<char>(scene), {}});
    StartGame();
    SetBoard("1,1,2,3/0,0,0,0/0,0,0,0/0,0,0,0");
    Screens().tileView->InitFromPlayer();
    Screens().Game_Home();
    Settle();
    const auto text = [] { return BoardText::Write(Session().gc_tileMap.self_tileMap); };
    const auto stored = [] { return Cipher::Decrypt(Preferences::Text("Save")).value_or(""); };
    const std::string left = stored();
    const GameController* classic = &Session();
    ThemeController::Instance->AddMPScene(0);
    for (int i = 0; i < 10; ++i) {
        Frames(20);
        ASSERT_TRUE(ThemeController::b_mp);
        ASSERT_NE(&Session(), classic);
        InputController::Instance->Swipe(MoveDirection::RIGHT);
        ThemeController::SwitchThemeByMode(false);
        Settle();
        if (i < 9) ThemeController::SwitchThemeByMode(true);
    }
    ASSERT_EQ(&Session(), classic);
    EXPECT_EQ(stored(), left);
    EXPECT_EQ(View(), "Start");

    Click(Title().btn_sp);
    Title().btn_sp_cont->clicked();
    Settle();
    ASSERT_TRUE(ShowsBoard());
    const std::string before = text();
    InputController::Instance->Swipe(MoveDirection::LEFT);
    Frames(60);
    EXPECT_NE(text(), before);
    EXPECT_GT(Session().gc_score.score, 0);
    Session().Reverse();
    Frames(60);
    EXPECT_EQ(text(), before);

    Screens().Game_Home();
    Settle();
    Press(Key::Escape);
    Settle();
    ASSERT_EQ(View(), "Popup");
    EXPECT_TRUE(PopupComponent::Instance->go_root->IsActiveInHierarchy());
}

TEST_F(ThemeChanges, SinglePlayerContinuesIfTheMatchFails) {
    WriteScene("game_US_MP", "spoilt");
    ThemeController::Instance->AddMPScene(0.5f);
    Frames(60);
    EXPECT_FALSE(ThemeController::b_hasMP || ThemeController::b_mp || ThemeController::IsPending());
    EXPECT_TRUE(Scenes::FindObject("SP"));
}

// --- Upgrades

class ThemeUpgrade : public GameFixture {
protected:
    void TearDown() override {
        GameFixture::TearDown();
        ThemeController::UPgradeThemeDataList.clear();
    }
};

TEST_F(ThemeUpgrade, TicketsRaiseAThemeOnceTheyAreEnough) {
    PlayerData& data = PlayerData::Instance();
    ThemeController::UPgradeThemeDataList = {{0, 10, 1}, {1, 20, 2}, {2, 30, 3}};
    // Returns the callback's argument ("-": not called), the level and the remaining tickets.
    const auto upgrade = [&data] {
        std::string heard = "-";
        ThemeController::UpgradeTheme("FR", [&heard](bool good) { heard = good ? "yes" : "no"; });
        return fmt::format("{} {} {}", heard, data.RetrieveThemeProperties("FR").level, data.i_Ticket);
    };
    data.i_Ticket = 15;
    EXPECT_EQ(upgrade(), "yes 1 5");
    EXPECT_NE(Stored().find("\"i_Ticket\":5"), std::string::npos);
    EXPECT_EQ(upgrade(), "- 1 5");
    Settle();
    EXPECT_EQ(View(), "Popup_Gem");
    EXPECT_EQ(PopupGemComponent::Instance->lbl_gem->Text(), "15");
    EXPECT_EQ(CountReports("Ostramere_upgrade_clickresult"), 2u);

    data.i_Ticket = 500;
    EXPECT_EQ(upgrade(), "yes 2 480");
    EXPECT_EQ(upgrade(), "- 2 480");  // the highest level

    data.RetrieveThemeProperties("FR").level = 0;
    ThemeController::UPgradeThemeDataList = {{0, -10, 1}, {2, 0, 0}};
    EXPECT_EQ(upgrade(), "- 0 480");  // a negative price must not pay the player
    ThemeController::UPgradeThemeDataList = {{1, 0, 1}, {2, 0, 0}};
    EXPECT_EQ(upgrade(), "- 0 480");  // no row for this level
}

TEST_F(ThemeUpgrade, ThePackagedTableIsValid) {
    ASSERT_EQ(ThemeController::MaxThemeUpgradeLevel(), 4);
    EXPECT_EQ(ThemeController::ThemeData(0)->Reward, 0);
    EXPECT_EQ(ThemeController::ThemeData(4)->Reward, 5);
    EXPECT_EQ(ThemeController::ThemeData(5), nullptr);
}

}  // namespace
