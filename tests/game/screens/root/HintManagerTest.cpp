/*
 * Checks that a hint disappears as soon as the player does something else, is no longer in need of
 * it or can't see its place. The large test first collects the paths of the hints in a classic
 * game and in a stage, then combines each path with each event. For every pair the game is
 * launched anew, brought into play, given the hint and then disturbed. HintManager shows one hint
 * at a time, so a leftover would also block the next one.
 */
#include "game/screens/root/HintManager.h"

#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Hints : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // The stage comes from this one level, so the tests don't depend on any other
        // configuration.
        RulesSession::cloudLevelsConfig.levels = {{1,
                                                   "id=1@map=US,4@base=1,0@limit=t:999@goal=s:1000|l:9,1#0=l:1@1=@2=@3="
                                                   "@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15="}};
        PlayerData::Instance().l_theme = {{.s_key = "US", .i_hLevel = 20}};  // no notice of a new building
        // One of the events switches to this theme, which has to be unlocked for that.
        PlayerData::Instance().UnlockTheme("FR");
        SkipTutorials();
    }
    void TearDown() override {
        // The configuration is static and would otherwise still be there in later tests.
        RulesSession::cloudLevelsConfig = {};
        Resize(720, 1280);
        GameFixture::TearDown();
    }

    static void Resize(int width, int height) {
        Window::SetSize(width, height);  // an earlier test may have opened it
        Screen::SetSizeWithoutWindow(width, height);
    }
    static void Play(bool isStage) {
        // Goes back to the start page in at most three steps; the limit keeps the loop from
        // running forever if the page can't be reached.
        for (int i = 0; View() != "Start" && i < 3; ++i) {  // a saved game or the daily present
            View() == "Game" ? Screens().Game_SaveAndHome() : Screens().Back();
            Settle();
        }
        if (!isStage) {
            Screens().Title_New();
        } else {
            Click(Title().btn_stage);
            Frames(60);    // until the map has stopped scrolling
            PressEnter();  // opens the card of the stage
            Settle();
            KeshStageGameComponent::Instance->StartStage();
            Frames(60 * 3);  // until the board has opened
        }
        Settle();
        ASSERT_EQ(View(), "Game");
        ASSERT_EQ(Session().IsLevelMode(), isStage);
    }
    // The hints of classic games or stages, by their component.
    static std::vector<std::string> FindHints(bool isStage) {
        // Paths are returned instead of references, because the objects don't survive the relaunch
        // before each case.
        std::vector<std::string> paths;
        for (const Hint* hint : Scenes::FindAll<Hint>(true)) {
            const bool isOfStage = hint->Object().GetInParents<KeshStageGameComponent>() != nullptr;
            if (isOfStage == isStage) paths.push_back(hint->Object().Path());
        }
        return paths;
    }
    // Without end, and with its place.
    static Ref<Hint> Show(const std::string& path) {
        const Ref<Hint> hint = Scenes::FindAnyObject(path)->Get<Hint>();
        // A hint ends when its place is hidden, so each inactive parent up to the root is switched
        // on first.
        for (SceneObject* place = hint->Object().Parent(); place; place = place->Parent()) {
            if (!place->IsActiveSelf()) place->SetActive(true);
        }
        // The condition stays true, so if the hint goes away, the event must have caused it.
        EXPECT_TRUE(HintManager::Show(hint, [] { return true; }));
        Frames(30);
        EXPECT_TRUE(hint->IsShown() && HintManager::HasHint()) << "too early";
        return hint;
    }
};

TEST_F(Hints, NoneStaysWhenSomethingElseBegins) {
    const std::pair<const char*, void (*)()> EVENTS[]{
        {"a page", [] { Screens().AddViewOnTop(UIView::Settings); }},
        {"a tool that asks for a building",
         [] {
             // Gives the player one use of the tool, so that it really starts asking for a
             // building.
             PlayerData::Instance().remove_count = 1;
             GameComponent::Instance->Game_Remove();
         }},
        {"home", [] { Screens().Game_SaveAndHome(); }},
        {"a new game", [] { Screens().Title_New(); }},
        {"a stage", [] { Screens().Game_SaveAndStage(); }},
        {"another window shape", [] { Resize(1280, 720); }},
        {"another country",
         [] {
             ThemeController::ConfirmSwitchMap("FR", false);
             Frames(60 * 5);
         }},
    };
    for (const bool isStage : {false, true}) {
        Relaunch();
        Play(isStage);
        const std::vector<std::string> hints = FindHints(isStage);
        // Without a lower limit, an empty list would let the loops below pass without testing
        // anything.
        EXPECT_GE(hints.size(), isStage ? 3 : 5);
        for (const auto& [event, begin] : EVENTS) {
            for (const std::string& path : hints) {
                SCOPED_TRACE(path + ", then " + event);
                Relaunch();
                Play(isStage);
                const Ref<Hint> hint = Show(path);
                begin();
                Settle();
                EXPECT_FALSE(HintManager::HasHint());
                // The hint may have been destroyed along with its screen. Its reference is then
                // empty, which counts as hidden.
                EXPECT_FALSE(hint && hint->Object().IsActiveSelf());
                // One of the events changes the window's shape, and the next case needs the usual
                // one.
                Resize(720, 1280);
            }
        }
    }
}

TEST_F(Hints, EndWhenTheyArentNeededOrTheirPlaceDisappears) {
    Play(/*isStage=*/false);
    SceneObject& place = *GameComponent::Instance->go_root->Find("Foot/Corners");
    const Ref<Hint> hint = place.Find("Levels/Tip")->Get<Hint>();
    bool isNeeded = true;
    // The condition reads isNeeded by reference, so changing the variable later ends a hint that
    // is already shown.
    const auto show = [&] { return HintManager::Show(hint, [&isNeeded] { return isNeeded; }); };
    ASSERT_TRUE(show());
    EXPECT_FALSE(show()) << "one at a time";
    Frames(60);
    EXPECT_TRUE(hint->IsShown());
    isNeeded = false;
    Frames(2);
    EXPECT_FALSE(hint->IsShown());

    isNeeded = true;
    ASSERT_TRUE(show());
    place.SetActive(false);
    Frames(2);
    EXPECT_FALSE(show()) << "nobody would see it";
    // The return of the place must not bring the hint back; it has to be shown anew.
    place.SetActive(true);
    EXPECT_FALSE(hint->IsShown() || HintManager::HasHint());
}

}  // namespace
