#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "game/debug/galleries/GalleryPages.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Skill.h"
#include "game/records/Chars.h"
#include "game/records/Skill.h"
#include "game/screens/root/UIController.h"
#include "tests/game/screens/matches/TableFixture.h"

namespace {

class MatchHintsTest : public TableFixture {
protected:
    void SetUp() override {
        TableFixture::SetUp();
        GalleryPages::LoadTexts();
        Texts::SetLanguage("english");
    }
    static SceneObject& Plate(const char* name = "Plate") {
        return *Scenes::FindAnyObject(fmt::format("ThemeScreens/Screens/Match/Surv/Root/Body/Hints/{}", name));
    }
    static Label& Sentence() { return *Plate().Find("Text")->Get<Label>(); }

    // Plays a match for some seconds and returns the sentences in order.
    std::vector<std::string> Play(int seconds, const std::function<void(int second)>& act) {
        Begin({"c5", "c4", "c7", "c7"});  // Ysolde has no trick
        std::vector<std::string> shown;
        for (int frame = 0; frame < seconds * 60; ++frame) {
            const auto second = static_cast<int>(Game().gc_time.f_time);
            if (frame % 60 == 0) act(second);
            Frames(1);
            const bool isSeen = Plate().IsActiveInHierarchy();
            if (isSeen && (!std::exchange(b_wasSeen, true) || shown.back() != Sentence().Text()))
                shown.push_back(Sentence().Text());
            b_wasSeen = isSeen;
        }
        return shown;
    }

private:
    bool b_wasSeen = false;
};

// The stone and a trick come while the first sentence is still visible. The stone remains, the trick is repeated.
TEST_F(MatchHintsTest, EachSentenceAppearsOnceWhenItsSubjectDoes) {
    const auto act = [](int second) {
        for (const auto& player : Match().l_players) {
            const bool waits = Match().IsSelf(player->s_uID) && second >= 20 && second < 24;
            if (!waits) player->f_idleTimer = 0;
        }
        const auto put = [](const char* board) {
            std::string error;
            GC::GC_TileMap& rules = Game().gc_tileMap;
            ASSERT_TRUE(BoardText::Read(board, rules.self_tileMap, rules.d_self_tileInstances, error)) << error;
        };
        if (second == 4) put("0,0,0,0/0,-5,0,0/0,0,0,0/1,0,0,2");
        if (second == 42) put("0,0,0,0/0,-99,0,0/0,0,0,0/1,0,0,2");
        if (second == 5 || second == 34) GC::GC_Skill::OnUseSkill("ai_1", Skill::renkin, 1, {});
        if (second == 40) GC::GC_Skill::OnUseSkill("p1", Skill::tolvaro, 1, {});
    };
    const std::vector<std::string> expected{
        Texts::Get("mp_hint_time"), Texts::Get("mp_hint_stone"),
        Texts::Get("mp_hint_idle"), Format::Text(Texts::Get("mp_hint_trick"), "Tick, tick"),
        Texts::Get("mp_hint_bomb"), Texts::Get("mp_hint_bar")};
    EXPECT_EQ(Play(64, act), expected);
    EXPECT_EQ(Play(64, act), std::vector<std::string>{});
}

TEST_F(MatchHintsTest, StaysUnreadWhileAQuestionCoversIt) {
    Begin({"c5", "c4", "c7", "c7"});
    while (!Plate().IsActiveInHierarchy()) Frames(1);
    const std::string text = Sentence().Text();
    UIController::Instance->AddViewOnTop(UIView::Popup);
    Frames(60 * 10);
    UIController::Instance->RemoveViewOnTop();
    Frames(60);
    EXPECT_TRUE(Plate().IsActiveInHierarchy());
    EXPECT_EQ(Sentence().Text(), text);
}

// Ysolde's building stays.
TEST_F(MatchHintsTest, AVanishingBuildingIsExplainedByItsTrickEachOnce) {
    const std::map<std::string, std::string> tricks{{"c1", "skill_c1_1"}, {"c2", "skill_c2_1"}, {"c3", "skill_c3_2"},
                                                    {"c4", "skill_c4_1"}, {"c5", "skill_c5_1"}, {"c6", "skill_c6_1"},
                                                    {"c7", ""},           {"c8", "skill_c8_1"}};
    ASSERT_EQ(tricks.size(), CHARACTERS.size());
    for (const auto& [character, trick] : tricks) {
        SCOPED_TRACE(character);
        Begin({character, "c7", "c7", "c7"});
        while (Game().gc_time.f_time < 2) Frames(1);  // by now another sentence is visible
        const auto merge = [side = Character::BoardSideOf(character)] {
            std::string row = "6", board;
            for (int x = 2; x < side; ++x) row += ",0";
            for (int y = 1; y < side; ++y) board += row + ",0/";
            GC::GC_TileMap& rules = Game().gc_tileMap;
            std::string error;
            EXPECT_TRUE(BoardText::Read(board + row + ",6", rules.self_tileMap, rules.d_self_tileInstances, error))
                << error;
            Game().Move(MoveDirection::RIGHT);
            Frames(1);
        };
        merge();
        EXPECT_EQ(Plate("Large/Trick").IsActiveInHierarchy(), !trick.empty());
        if (trick.empty()) continue;
        EXPECT_FALSE(Plate().IsActiveInHierarchy());
        EXPECT_EQ(Plate("Large/Trick").Find("Name")->Get<Label>()->Text(), Texts::Get(trick));
        EXPECT_EQ(Plate("Large/Trick").Find("Text")->Get<Label>()->Text(), Texts::Get(trick + "_desc"));
        Frames(11 * 60);
        merge();
        EXPECT_FALSE(Plate("Large/Trick").IsActiveInHierarchy());
    }
}

// In tall windows, they are below it.
TEST_F(MatchHintsTest, SentencesLeaveThePlayersNameFree) {
    Window::Close();  // left by another test; its size couldn't be changed here
    for (const auto& [width, height] : {std::pair{720, 1280}, {680, 1020}, {740, 1020}, {768, 1024}, {800, 1010}}) {
        Screen::SetSizeWithoutWindow(width, height);
        Begin({"c5", "c5", "c5", "c5"});
        for (const char* name : {"Plate", "Large/Trick"}) {
            Plate(name).SetActive(true);
            Frames(3);
            const SceneObject& seat = *Scenes::FindAnyObject("World/Root/Table/Match/Seats/Own/Plate");
            const Vec3 seatLow = seat.Get<WidgetRect>()->WorldCorners()[0];
            const Vec3 hintHigh = Plate(name).Get<WidgetRect>()->WorldCorners()[2];
            EXPECT_GT(Camera::Main()->WorldToScreen(seatLow).y,
                      UiCamera::Current()->GetCamera()->WorldToScreen(hintHigh).y)
                << name << " in " << width << 'x' << height;
        }
    }
}

TEST_F(MatchHintsTest, SentencesFitInAllLanguagesAndLeaveTheBoardsFree) {
    Window::Close();  // left by another test; its size couldn't be changed here
    for (const auto& [width, height] : {std::pair{1280, 720}, {2560, 720}, {400, 700}, {720, 1280}}) {
        Screen::SetSizeWithoutWindow(width, height);
        Begin({"c5", "c5", "c5", "c5"});
        for (const char* name : {"Plate", "Large/Trick"}) {
            Plate(name).SetActive(true);
            Frames(3);
            const auto corners = Plate(name).Get<WidgetRect>()->WorldCorners();
            const Vec2 low = UiCamera::Current()->GetCamera()->WorldToScreen(corners[0]);
            const Vec2 high = UiCamera::Current()->GetCamera()->WorldToScreen(corners[2]);
            std::vector<TileBoard*> boards{Views().tileView_self.Get()};
            for (const auto& [id, board] : Views().d_tileView_ghost) boards.push_back(board.Get());
            for (const TileBoard* board : boards) {
                for (int cell = 0; cell < 16; ++cell) {
                    const Vec2 place = Camera::Main()->WorldToScreen(board->trans_tile(cell / 4, cell % 4)->Position());
                    EXPECT_FALSE(place.x > low.x && place.x < high.x && place.y > std::min(low.y, high.y) &&
                                 place.y < std::max(low.y, high.y))
                        << name << " covers " << cell << " in " << width << 'x' << height;
                }
            }
        }
    }
    Screen::SetSizeWithoutWindow(720, 1280);
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (const char* hint : {"time", "bar", "stone", "bomb", "idle", "trick"}) {
            Sentence().SetText(Texts::Get(std::string("mp_hint_") + hint));
            EXPECT_FALSE(Sentence().Layout().IsTruncated()) << hint << ' ' << language;
            EXPECT_GT(Sentence().Layout().Scale(), 0.8f) << hint << ' ' << language;
        }
    }
    for (const auto& [width, height] : {std::pair{1280, 720}, {960, 1040}, {720, 1280}}) {
        Screen::SetSizeWithoutWindow(width, height);
        Plate("Large/Trick").SetActive(true);
        Frames(3);
        const auto onScreen = [](Vec3 place) {
            return UiCamera::Current()->GetCamera()->WorldToScreen(Plate("Large/Trick").PointToWorld(place)).x;
        };
        const float pixelsPerUnit = onScreen({1, 0}) - onScreen({0, 0});
        for (const std::string& language : Texts::Languages()) {
            Texts::SetLanguage(language);
            for (const char* trick : {"c1_1", "c6_1"}) {  // the longest
                Label& text = *Plate("Large/Trick").Find("Text")->Get<Label>();
                text.SetText(Texts::Get(fmt::format("skill_{}_desc", trick)));
                EXPECT_FALSE(text.Layout().IsTruncated()) << trick << ' ' << language << ' ' << width;
                const float pixels = text.Style().f_size * text.Layout().Scale() * pixelsPerUnit;
                EXPECT_GT(pixels, 14.5f) << trick << ' ' << language << ' ' << width;
            }
        }
    }
}

}  // namespace
