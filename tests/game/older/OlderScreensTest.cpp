/*
 * Opens the older multiplayer screens and checks what they show: patterns, waiting players, a
 * result with its chest, the choice of a character and the score line. Most tests first fill the
 * match, either with AddPlayers or through TableMatch, and then open a view. They let frames pass
 * so that movements can get to their end, and read labels, sprites and active flags straight from
 * the components.
 */
#include "game/match/GC_Ghost.h"
#include "game/older/screens/MPComponent_Search.h"
#include "game/older/screens/MPComponent_SurvResult.h"
#include "game/older/screens/MpComponent.h"
#include "game/older/screens/PatternPage.h"
#include "game/older/screens/SelectCharComponent.h"
#include "tests/game/older/OlderFixture.h"

namespace {

class OlderScreensTest : public OlderFixture {
protected:
    static MpComponent& ScoreLine() {
        return dynamic_cast<MpComponent&>(*Screens().viewController->FindComponent("ScoreLine"));
    }
    // Seats p1, p2 and so on from seat 1, with p1 as the local player. The reset comes first, so a
    // call starts from an empty match. The names carry a colour tag, which the result screen must
    // leave in its text.
    static void AddPlayers(int players) {
        Match().Reset(true);
        Match().s_selfID = "p1";
        for (int i = 1; i <= players; ++i) {
            PlayerState player;
            player.s_uID = fmt::format("p{}", i);
            player.s_name = fmt::format("[FF0000]Nr. {}", i);
            player.s_cID = fmt::format("c{}", i);
            Match().AddPlayer(player, i);
        }
    }
};

}  // namespace

TEST_F(OlderScreensTest, AreRegisteredWhileTheirSceneIsLoaded) {
    EXPECT_TRUE(Screens().HasScreen(UIView::MP_Start));
    OlderMatch::Instance->d_patterns();
    Frames(30);
    EXPECT_EQ(Screens().currentView(), "Elim_Result");
    // The scene goes while one of its screens is the current view. The controller must then drop
    // the screen, the view and the definition, or it would keep referring to what was unloaded.
    Scenes::Unload("OlderMatch");
    Frames(30);
    EXPECT_FALSE(Screens().HasScreen(UIView::Elim_Result));
    EXPECT_NE(Screens().currentView(), "Elim_Result");
    EXPECT_FALSE(Screens().viewController->FindDefinition("Elim_Result"));
    Scenes::Load("OlderMatch", LoadMode::Added);
    Frames(3);
    // Opening the same view again shows that a reload registers the screens anew.
    OlderMatch::Instance->d_patterns();
    Frames(30);
    EXPECT_EQ(Screens().currentView(), "Elim_Result");
}

TEST_F(OlderScreensTest, ASecondPatternClearsTheFirst) {
    PatternPage& page = Screen<PatternPage>(UIView::Elim_Result);
    const auto chosen = [&page] {
        std::vector<int> cells;
        for (int i = 0; i < 16; ++i) {
            // A chosen cell is tinted, which lowers its red below 1; the others keep it full.
            if (page.selector->sprs[static_cast<size_t>(i)]->GetColour().r < 1) cells.push_back(i);
        }
        return cells;
    };
    page.Show(8);
    EXPECT_EQ(chosen(), (std::vector<int>{0, 3, 12, 15}));
    page.Show(10);
    // In rows of four, the first pattern is the corners and this one the diagonal. Cells 0 and 15
    // belong to both, so it is 3 and 12 that tell whether the first was cleared.
    EXPECT_EQ(chosen(), (std::vector<int>{0, 5, 10, 15}));
}

TEST_F(OlderScreensTest, APawnHopsOnceForEachPlayer) {
    AddPlayers(2);
    Screens().AddViewOnTop(UIView::MP_Search, false, false);
    MPComponent_Search& search = Screen<MPComponent_Search>(UIView::MP_Search);
    int hops = 0;
    for (const auto& set : search.twn_joined) {
        for (UITweener* tweener : set->Object().GetAll<UITweener>()) {
            // The short tweeners are those of the hop; longer ones on the same object are left
            // out. Two players with two tweeners each give 4, and a hop that was started again
            // would give more.
            if (tweener->duration < 0.36f) tweener->AddOnStarted([&hops] { ++hops; });
        }
    }
    Frames(90);
    EXPECT_EQ(search.lbl_msg->Text(), "Waiting Players...(2)");
    // The lists count from 0: index 1 is the second player, and index 2 the first free seat.
    EXPECT_TRUE(search.go_joined[1]->IsActiveSelf());
    EXPECT_TRUE(search.go_empty[2]->IsActiveSelf());
    EXPECT_EQ(hops, 4);  // two tweeners per hop
}

TEST_F(OlderScreensTest, TheResultShowsLowerPlacesAndThePrize) {
    struct Case {
        int i_place;
        std::vector<bool> l_rows;
        const char *s_chest, *s_gift;
    };
    // Places 1 and 2 show all four rows, place 3 the last two and place 4 only the last. The gift
    // differs for the last place alone.
    const std::vector<Case> cases{{1, {true, true, true, true}, "treasure_gold", "X 1"},
                                  {2, {true, true, true, true}, "treasure_silver", "X 1"},
                                  {3, {false, false, true, true}, "treasure_bronze", "X 1"},
                                  {4, {false, false, false, true}, "treasure_stone", "X 200"}};
    AddPlayers(4);
    MPComponent_SurvResult& result = Screen<MPComponent_SurvResult>(UIView::Surv_Result);
    for (const Case& one : cases) {
        // The same screen is filled again for each place, so each call must replace the chest, the
        // gift and the rows of the one before.
        result.Init(one.i_place, 4, Match().l_players);
        std::vector<bool> rows;
        for (const auto& row : result.l_anims_names) rows.push_back(row->Object().IsActiveSelf());
        EXPECT_EQ(rows, one.l_rows) << one.i_place;
        EXPECT_EQ(result.spr_box->SpriteName(), one.s_chest);
        EXPECT_EQ(result.lbl_gift->Text(), one.s_gift);
        EXPECT_EQ(result.l_names[3]->Text(), "[FF0000]Nr. 4");
    }
    Screens().AddViewOnTop(UIView::Surv_Result, false, false);
    Frames(120);
    result.btn_next->clicked();
    result.btn_next->clicked();  // ignored while it is opening
    Frames(240);
    EXPECT_FLOAT_EQ(result.spr_open->Alpha(), 1);
    // Had the second press been kept for later, the view would be closed by now. It takes the
    // press below, after the chest has opened, to leave.
    EXPECT_EQ(Screens().currentView(), "Surv_Result");
    result.btn_next->clicked();
    Frames(30);
    EXPECT_NE(Screens().currentView(), "Surv_Result");
}

TEST_F(OlderScreensTest, CharacterChoiceIsLocal) {
    AddPlayers(4);
    Screens().AddViewOnTop(UIView::Surv_Char, false, false);
    Frames(40);
    SelectCharComponent& choice = Screen<SelectCharComponent>(UIView::Surv_Char);
    choice.l_btns[2]->clicked();
    EXPECT_TRUE(choice.l_selected[2]->IsActiveSelf());
    // The choice is kept in the screen's own map by player ID. The match still holds c1 for the
    // same player, as the next line checks.
    EXPECT_EQ(choice.d_ID2cID["p1"], "c3");
    EXPECT_EQ(Match().selfPlayer()->s_cID, "c1");
    Match().GetPlayerByID("p2")->s_cID = "c4";
    // The other direction: a character changed in the match reaches the map through this call.
    GC::GC_Multiplayer::OnSyncMetaData();
    EXPECT_EQ(choice.d_ID2cID["p2"], "c4");
}

TEST_F(OlderScreensTest, TheScoreLineFollowsTheBoards) {
    TableMatch::Begin({"c1", "c2", "c3", "c4"}, 1);
    OlderMatch::Instance->d_scoreLine();
    Frames(60);
    MpComponent& line = ScoreLine();
    ASSERT_TRUE(line.isShowing());
    EXPECT_EQ(line.lbl_countdown->Text(), "5");
    const auto crowns = [&line] {
        return std::ranges::count_if(line.l_statusView, [](const auto& row) {
            return row->Object().IsActiveSelf() && row->go_crown->IsActiveSelf();
        });
    };
    // At the start all four rows wear a crown. Once the scores differ, only one is left.
    EXPECT_EQ(crowns(), 4);
    EXPECT_EQ(line.lbl_to_score->Text(), "5,000");

    OlderMatch::Instance->d_ranking();
    GameController::Instance->gc_score.score = 12500;
    GameController::Instance->gc_ghost->GetPlayer("ai_1")->i_score = 12345;
    Frames(90);
    EXPECT_EQ(line.lbl_from_score->Text(), "10,000");
    // The line now runs from 10,000 in a span of 5,000, so 12,500 lies at 2,500 / 5,000 = 0.5. The
    // score is also just above the 12,345 of ai_1, which puts the local player first.
    EXPECT_FLOAT_EQ(line.scoreViewSelf->f_goal, 0.5f);
    EXPECT_EQ(crowns(), 1);
    EXPECT_EQ(line.l_scoreView[0]->trans_to.Get(), line.trans_rank[0].Get());

    Match().RemovePlayer("ai_3");
    Frames(2);
    EXPECT_EQ(line.l_players.size(), 3u);
    // The second call of the same switch hides the line again.
    OlderMatch::Instance->d_scoreLine();
    Frames(60);
    EXPECT_FALSE(line.isShowing());
    EXPECT_TRUE(Screens().viewController->FindDefinition("Game_mp"));
}

TEST_F(OlderScreensTest, FlagsKeepTheirHeight) {
    TableMatch::Begin({"c1", "c2", "c3", "c4"}, 1);
    OlderMatch::Instance->d_scoreLine();
    OlderMatch::Instance->d_ranking();
    // Adds 40 times 50, so 2,000 points, with three frames between the steps. The goal thus moves
    // on again and again during the run, and the height must not drift with it.
    for (int i = 0; i < 40; ++i) {
        GameController::Instance->gc_score.score += 50;
        Frames(3);
    }
    const MpComponent& line = ScoreLine();
    // Makes sure that the flag has really travelled, as the check of its height would mean little
    // for one that stood still.
    EXPECT_GT(line.scoreViewSelf->trans_tag->LocalPosition().x, line.trans_from_tag->LocalPosition().x + 100);
    EXPECT_NEAR(line.scoreViewSelf->trans_tag->LocalPosition().y, 66, 0.5f);
    // The other flags hang 46 apart, at 112, 158 and so on.
    for (size_t i = 0; i < line.l_scoreViewsOthers.size(); ++i)
        EXPECT_NEAR(line.l_scoreViewsOthers[i]->trans_tag->LocalPosition().y, 112 + 46 * float(i), 0.5f);
}
