/*
 * Plays matches of four on the test scene and checks that the views follow the rules' data. Many
 * tests feed an event straight into a handler such as OnReceiveSkill or OnFinish, advance a number
 * of frames and then look at boards, tweens, sounds or widgets. The small boards are compared with
 * their mirrored players through IsInSync. Frame counts stand for time, at 60 to the second, so
 * changing an animation's length can shift what a test sees.
 */
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/records/Skill.h"
#include "game/screens/matches/MPComponent_Surv.h"
#include "game/screens/matches/MPComponent_WinBonus.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/screens/matches/PassViewController.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/screens/matches/TableRoad.h"
#include "game/screens/root/UIController.h"
#include "game/ui/WhenWide.h"
#include "tests/game/screens/matches/TableFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/WindowShapes.h"

namespace {

TEST_F(TableFixture, TheNextPlayerSitsToTheLeft) {
    Begin({"c5", "c5", "c5", "c5"});
    Match().s_selfID = "ai_2";  // the player in seat 3
    // The entries made by Begin belong to the view of p1, so they are dropped and added again
    // after the change of s_selfID. Seen from seat 3, the order is seat 4, then round to seats 1
    // and 2: ai_3, p1, ai_1.
    Views().ClearGhostEntries();
    for (const char* id : {"p1", "ai_1", "ai_3"}) {
        Game().gc_ghost->CreateGhostEntry(id);
        Views().AddGhostEntry(id);
    }
    EXPECT_EQ(Views().l_tileView_ghost[0]->s_playerID, "ai_3");
    EXPECT_EQ(Views().l_tileView_ghost[1]->s_playerID, "p1");
    EXPECT_EQ(Views().l_tileView_ghost[2]->s_playerID, "ai_1");
}

// Both the session and the opening screen start the animation, which must run only once.
TEST_F(TableFixture, EachBoardDropsOntoItsMatOnce) {
    Begin({"c5", "c5", "c5", "c5"});
    // How far the moving part of a board is from its resting place, measured in the coordinates of
    // its parent; 0 means it has landed.
    const auto distance = [](const TileBoard& board) {
        return board.go_parent->PointToLocal(board.twn_swap->Object().Position()).Length();
    };
    Match().Restart();
    Game().Play_Survival(Match().Clock(), {}, true, "table");
    Frames(6);
    // After six frames the board is still well away from its mat, which proves that the session
    // alone has started the drop.
    EXPECT_GT(distance(GhostBoard("ai_2")), 10);
    // The second trigger comes in the middle of the drop, and the new Init after it. Neither may
    // keep the board from lying on its mat 60 frames later.
    UIViews::OnBeginShowView(UIView::Game_mp);
    Frames(1);
    GhostBoard("ai_2").Init();  // its owner has restarted
    Frames(60);
    for (const auto& [id, board] : Views().d_tileView_ghost) EXPECT_NEAR(distance(*board), 0, 1) << id;
    EXPECT_NEAR(distance(*Views().tileView_self), 0, 1);
    UIViews::OnBeginShowView(UIView::Game_mp);  // visible again after a dialog was closed
    Frames(1);
    // A drop started again would put the board far off its mat at this point, as it was after the
    // first six frames.
    EXPECT_NEAR(distance(GhostBoard("ai_2")), 0, 1);
}

TEST_F(TableFixture, TowersAreUsedUpExceptWithYsolde) {
    struct Case {
        const char *character, *rows;
        // With c5, two tiles of level 6 vanish but two of level 7 become one of level 8. With c7,
        // whose board has five columns, two of level 6 become a 7.
        int merged;  // level of the merged tile; 0: both disappear
    };
    for (const Case& test :
         {Case{"c5", "0,0,0,0/0,0,0,0/0,0,0,0/6,0,0,6", 0}, Case{"c5", "0,0,0,0/0,0,0,0/0,0,0,0/7,0,0,7", 8},
          Case{"c7", "0,0,0,0,0/0,0,0,0,0/0,0,0,0,0/0,0,0,0,0/6,0,0,0,6", 7}}) {
        Begin({"c5", test.character, "c5", "c5"});
        Set("ai_1", test.rows);
        ASSERT_TRUE(Game().gc_ai->Move("ai_1", MoveDirection::LEFT));
        Frames(60);
        // The last row of the text is row 0 of the board, so a move to the left brings the merged
        // tile to cell 0, 0.
        const TileView* left = GhostBoard("ai_1").tileViews.Get(0, 0);
        // A tile below level 6 in that corner counts as 0, just like an empty cell. A 6 that
        // failed to merge would give 6, which matches none of the cases.
        EXPECT_EQ(left && left->i_lvl >= 6 ? left->i_lvl : 0, test.merged) << test.character << ' ' << test.rows;
        EXPECT_TRUE(GhostBoard("ai_1").IsInSync());
    }
}

TEST_F(TableFixture, InconsistentMovesRebuildTheBoard) {
    Begin({"c5", "c5", "c5", "c5"});
    Set("ai_1", "0,0,0,0/0,3,0,0/0,0,0,0/1,0,0,2");
    MoveEvent stranger;
    // No tile has this ID, so the board can't carry out the move with the views it has.
    stranger.l_moves.emplace_back().InitMove("nobody", 0, 0, 1, 0);
    GhostPlayer& mirror = *Game().gc_ghost->GetPlayer("ai_1");
    std::string error;
    // Changes the mirrored data without Set, because Set would rebuild the board itself and the
    // test would prove nothing. The board still shows the old position when the event arrives.
    ASSERT_TRUE(BoardText::Read("0,4,0,0/0,3,0,0/0,0,0,0/0,0,0,0", mirror.tileMap, mirror.d_tileInstances, error));
    GC::GC_Ghost::OnMove("ai_1", stranger);
    EXPECT_TRUE(GhostBoard("ai_1").IsInSync());
}

// Sends more moves within one animation than can be queued. No view may be lost or appear on two cells.
TEST_F(TableFixture, ManyMovesAtOnceLoseNoView) {
    Begin({"c5", "c5", "c5", "c5"});
    TileViewController_Ghost& board = GhostBoard("ai_1");
    // The size of the pool is compared at the end: 1800 moves must get by with the views that were
    // there at the start.
    const size_t views = board.pool_buildings.items.size();
    for (int round = 0; round < 300; ++round) {
        for (int i = 0; i < 6; ++i) {
            // A full board may have ended the game for this opponent. Clearing the flag and
            // refilling a stuck board keeps the moves coming through all the rounds.
            Match().GetPlayerByID("ai_1")->b_finished = false;
            if (Game().gc_tileMap.IsGameOver(*Game().gc_tileMap.TileMapOf("ai_1")))
                Set("ai_1", "1,0,0,0/0,0,0,0/0,0,0,0/0,0,0,1");
            // Goes through the four directions, starting one further each round: 0, 1, 2, 3, 0, 1
            // and then 1, 2, 3, 0, 1, 2. One frame between moves is too short for an animation to
            // end, so they pile up.
            Game().gc_ai->Move("ai_1", static_cast<MoveDirection>((round + i) % 4));
            Frames(1);
        }
        ASSERT_TRUE(board.IsInSync()) << "round " << round;
    }
    Frames(60);
    int tiles = 0;
    for (const TileViewPool* pool :
         {&board.pool_buildings, &board.pool_stones, &board.pool_diamonds, &board.pool_bombs}) {
        tiles += CountInUse(*pool);
    }
    // A view left in use without an entry would make the sum too high, and one view shared by two
    // entries would make it too low.
    EXPECT_EQ(tiles, static_cast<int>(board.d_tileViews.Count()));
    EXPECT_EQ(board.pool_buildings.items.size(), views);
}

TEST_F(TableFixture, EliminatedPlayersAreGrey) {
    Begin({"c5", "c5", "c5", "c5"});
    // Sets the state by hand before raising the event, since the handler is given no more than the
    // ID and has to look up the place itself.
    const auto finish = [](const char* id, int place) {
        PlayerState& player = *Match().GetPlayerByID(id);
        player.b_finished = true;
        player.i_place = place;
        GC::GC_Multiplayer::OnFinish(id);
    };
    finish("ai_1", 2);
    // First place belongs to the winner, whose board keeps its look and makes no sound. That is
    // why one sound is expected for two finished players.
    finish("ai_2", 1);
    Frames(2);
    EXPECT_TRUE(GhostBoard("ai_1").b_gameover);
    EXPECT_FLOAT_EQ(GhostBoard("ai_1").go_parent->LocalScale().x, 0.8f);
    EXPECT_FALSE(GhostBoard("ai_2").b_gameover);
    EXPECT_EQ(CountSound("otherplayer_gameover"), 1);
}

// The direction of play changes before the exchange is shown, but the boards to exchange are already fixed.
TEST_F(TableFixture, ExchangedBoardsFly) {
    Begin({"c5", "c5", "c5", "c8"});
    TileBoard &own = *Views().tileView_self, &other = GhostBoard("ai_3");
    GC::GC_Skill::OnReceiveSkill("ai_3", Skill::lunard, 1, {1});
    EXPECT_TRUE(other.b_swapping);
    // Moves the clock while the exchange is still pending, so that the direction turns between the
    // skill and the flight.
    Game().gc_time.f_time += 15;
    Frames(19);
    EXPECT_FALSE(other.b_swapping);
    // Each board starts its flight from the other one's place, so the parents are crossed over.
    EXPECT_EQ(own.twn_swap->from, other.go_parent);
    EXPECT_EQ(other.twn_swap->from, own.go_parent);
    // A small board has 0.38 of the size of the player's own. The own board therefore starts at
    // 0.38 and grows, while the other starts at 1 / 0.38 = 2.631579 and shrinks.
    EXPECT_NEAR(own.twn_swap_scale->from.x, 0.38f, 1e-5f);
    EXPECT_NEAR(other.twn_swap_scale->from.x, 2.631579f, 1e-5f);
    EXPECT_EQ(CountSound("mp_changemap"), 1);
}

TEST_F(TableFixture, LandingCellsAreMarkedInAdvance) {
    Begin({"c5", "c5", "c5", "c5"});
    TileViewController& board = *Views().tileView_self;
    const SceneObject& cell = *board.trans_tile(1, 2);
    const auto tags = [&cell] {
        std::vector<float> heights;
        for (const auto* tag : cell.GetAllInChildren<ItemDropIndicator_Tag>())
            heights.push_back(tag->Object().LocalPosition().y);
        // The tags are sorted by height, so the test doesn't depend on the order of the children.
        std::ranges::sort(heights);
        return heights;
    };
    // Cells are numbered with six to a row, whatever the width of the board: row 1, column 2 gives
    // 1 * 6 + 2 = 8.
    constexpr int CELL_NUMBER = 1 * 6 + 2;
    // Seats 2, 3 and 4 send stones that land after 1, 1.5 and 2 seconds.
    for (int seat = 2; seat <= 4; ++seat) {
        GameController::OnAddIndicator_Pass(
            {static_cast<float>(seat) / 2, CELL_NUMBER, -5, seat, -1, IndicatorType::Stone});
    }
    // This bomb gets no tag, as three heights are found for the three stones. It leaves no
    // highlight either: the cell is bare at the end, although its 5 seconds aren't over.
    GameController::OnAddIndicator_Pass({5, CELL_NUMBER, -5, 1, -1, IndicatorType::Bomb});
    Frames(1);
    EXPECT_EQ(tags(), (std::vector<float>{0, 20, 40}));
    EXPECT_EQ(cell.GetAllInChildren<ItemDropIndicator_Highlight>().size(), 1u);
    Frames(70);  // the first stone has landed
    // About 1.2 seconds have passed, so one stone is down. The remaining tags close the gap and
    // sit at 0 and 20 again instead of 20 and 40.
    EXPECT_EQ(tags(), (std::vector<float>{0, 20}));
    Frames(60);
    EXPECT_TRUE(tags().empty());
    EXPECT_TRUE(cell.GetAllInChildren<ItemDropIndicator_Highlight>().empty());
}

TEST_F(TableFixture, TheWellShowsItsCharge) {
    Begin({"c3", "c5", "c5", "c5"});
    TileHoleView& well = *Views().tileView_self->holeView;
    PlayerState& self = *Match().selfPlayer();
    const auto lit = [&well] {
        // The lamps follow the player's state in a later frame, so the count has to wait for them.
        Frames(2);
        return std::ranges::count_if(well.l_charge, [](const auto& lamp) { return lamp->IsActiveSelf(); });
    };
    self.i_mirelle_charge = 3;
    EXPECT_EQ(lit(), 3);
    // The number of lamps isn't simply the charge: with i_cLvl at 3, a charge of 5 lights 7 of
    // them.
    self.i_cLvl = 3;
    self.i_mirelle_charge = 5;
    EXPECT_EQ(lit(), 7);
    GC::GC_Skill::OnUseSkill("p1", Skill::mirelle, 1, {});
    EXPECT_EQ(lit(), 10);
}

TEST_F(TableFixture, PassedObjectsFlyAsLongAsTheRulesSay) {
    Begin({"c5", "c5", "c5", "c5"});
    auto* flights = Scenes::FindObject("World/Root/Table/Match/Flights")->Get<PassViewController>();
    PassState pass{.s_from = "p1", .s_to = "ai_1", .x_to = 3, .y_to = 3, .belong = 1};
    // Sends one pass that has already been under way for `age` seconds and returns the view that
    // shows it.
    const auto fly = [&](float age, int bomb, bool isNew) {
        pass.timer = age;
        pass.s_bID = bomb;
        pass.b_new = isNew;
        pass.type = bomb == -1 ? PassState::Type::Stone : PassState::Type::Bomb;
        // The view has to be fetched before the call, because the call takes this one and moves
        // the index on to the next.
        const Ref<PassView> view = flights->l_pool[static_cast<size_t>(flights->i_pool_index)];
        GC::GC_Survival::OnReceivePass(pass);
        return view;
    };
    const auto isSeen = [](const Ref<PassView>& view) { return view->Object().IsActiveSelf(); };

    // One pass has just begun, one is 0.05 seconds from its end, and one is a new bomb, which
    // stays hidden at first.
    const Ref<PassView> fresh = fly(0, -1, false), late = fly(1.95f, -1, false), bomb = fly(0, 101, true);
    EXPECT_TRUE(isSeen(fresh) && isSeen(late));
    EXPECT_FALSE(isSeen(bomb));
    // The object shrinks on its way from the player's own board to a small one, from full size to
    // 0.38.
    EXPECT_NEAR(fresh->ts->from.x, 1, 1e-5f);
    EXPECT_NEAR(fresh->ts->to.x, 0.38f, 1e-5f);
    Frames(12);
    // A flight takes about 2 seconds. The late pass is over after 12 frames, while the fresh one
    // can still be seen after 112 and is gone after 132.
    EXPECT_FALSE(isSeen(late));
    Frames(30);
    EXPECT_TRUE(isSeen(bomb));
    Frames(70);
    EXPECT_TRUE(isSeen(fresh));
    Frames(20);
    EXPECT_FALSE(isSeen(fresh) || isSeen(bomb));
}

TEST_F(TableFixture, TheCountdownCountsOnce) {
    // Starts the match without the fixture's Begin and thus leaves the think timers alone. Seven
    // seconds are enough for the whole countdown.
    TableMatch::Begin({"c5", "c5", "c5", "c5"}, 1);
    Frames(60 * 7);
    EXPECT_EQ(CountSound("countdown_normal"), 5);
    EXPECT_EQ(CountSound("countdown_zero"), 1);
}

TEST_F(TableFixture, ScreenShowsTheNextStoneAndInactivePlayers) {
    Begin({"c5", "c5", "c5", "c5"});
    // Waits until the countdown is over and the match is running.
    Frames(60 * 6);
    const auto* bar =
        Scenes::FindObject("ThemeScreens/Screens/Match/Surv/Root/Body/Clock/Stone/Bar")->Get<ProgressBar>();
    const SceneObject& arrows = *Scenes::FindObject("World/Root/Table/Match/Road/Arrows");
    EXPECT_EQ(arrows.LocalScale().x, 1);
    // Puts the start back by as much as the clock is about to jump, so that times reckoned from
    // either still agree. It must come before the next line, because it needs the old f_time: from
    // 1 to 15, the start moves back by 14.
    Game().gc_time.d_time_mp_start -= 15 - Game().gc_time.f_time;
    Game().gc_time.f_time = 15;
    Match().selfPlayer()->f_idleTimer = 2.25f;
    // A single frame is enough to update the widgets. The tolerances below allow for the little
    // time that passes in it.
    Frames(1);
    EXPECT_NEAR(bar->Value(), 0.75f, 0.01f);
    EXPECT_EQ(arrows.LocalScale().x, -1);
    const SceneObject& idle = *Scenes::FindObject("World/Root/Table/Place/Parent/Start/Shake/Swap/Idle");
    EXPECT_NEAR(idle.Find("Fuse")->Get<Sprite2DWidget>()->FillAmount(), 0.5f, 0.02f);
    EXPECT_NEAR(idle.Find("Glow")->Get<Sprite2DWidget>()->Alpha(), 180 / 255.0f, 0.02f);
}

// The player leaves while an opponent's skill inverts the colours. The next screen must have normal colours.
TEST_F(TableFixture, TurnedColoursEndWithTheMatch) {
    Begin({"c5", "c2", "c5", "c5"});
    Frames(60 * 6);
    Game().gc_skill->ReceiveSkill("ai_1", Skill::quiller, 1, {});
    Frames(90);
    const auto* colours = Scenes::FindObject("World/Camera")->Get<ColourMatrix>();
    const SoundSource& music = *AudioController::GetInstance()->audioSource_music;
    // Makes sure that the effect is really on before the match is left; otherwise the checks at
    // the end would pass without it.
    EXPECT_TRUE(colours->IsEnabled());
    EXPECT_EQ(music.Group(), SoundGroup::Muffled);
    // Takes the match away while the skill is still active, so the cleanup can't come from the
    // skill running out.
    UIController::Instance->RemoveAllViews(UIView::Game_mp);
    Frames(3);
    EXPECT_FALSE(colours->IsEnabled());
    EXPECT_EQ(music.Group(), SoundGroup::Normal);
}

TEST_F(TableFixture, ShufflesAndUndosMatchTheCopy) {
    Begin({"c5", "c5", "c5", "c5"});
    Set("ai_1", "1,2,3,4/5,0,0,0/0,0,1,1/2,0,0,2");
    // The shuffle is announced with an empty argument, and the mirrored data isn't changed here.
    // The views must still end up where the data has its tiles.
    GC::GC_Ghost::OnShuffle("ai_1", {});
    Frames(45);
    EXPECT_TRUE(GhostBoard("ai_1").IsInSync());

    GhostPlayer& mirror = *Game().gc_ghost->GetPlayer("ai_1");
    ASSERT_TRUE(Game().gc_ai->Move("ai_1", MoveDirection::LEFT));
    Frames(30);
    // A copy of the newest event, taken before Reverse works on the stack, because the view needs
    // to know afterwards which moves to play backwards.
    const EventStack undone = mirror.l_stack.Newest();
    Game().gc_stack.Reverse(mirror.tileMap, mirror.d_tileInstances, mirror.l_stack, 1);
    GC::GC_Ghost::OnReverse("ai_1", &undone);
    Frames(60);
    EXPECT_TRUE(GhostBoard("ai_1").IsInSync()) << GhostBoard("ai_1").LogIDs();
}

TEST_F(TableFixture, SmallBoardsDontAllocate) {
    Begin({"c5", "c5", "c5", "c5"});
    // Set and the moves come after the pause, so no opponent changes the position during the
    // measurement.
    Game().m_state = GameState::Paused;  // stops the computer opponents
    Set("ai_1", "0,0,0,0/0,3,0,0/0,0,0,0/1,0,0,2");
    MoveEvent there, back;
    const std::string id = GhostBoard("ai_1").tileViews.Get(0, 0)->ID;
    // The tile goes one cell along row 0 and back again. The board therefore ends as it began, and
    // the pair can be repeated.
    there.l_moves.emplace_back().InitMove(id, 0, 0, 0, 1);
    back.l_moves.emplace_back().InitMove(id, 0, 1, 0, 0);
    const auto slide = [](const MoveEvent& move) {
        GhostBoard("ai_1").HandleMoveEvent(move);
        // Calls the board's own frame step instead of Frames, so that allocations elsewhere in the
        // game aren't counted.
        for (int i = 0; i < 20; ++i) GhostBoard("ai_1").OnFrame();
    };
    // The first rounds may allocate while containers grow to their size. What is measured
    // afterwards is the steady state.
    for (int i = 0; i < 10; ++i) {
        slide(there);
        slide(back);
        Frames(80);
    }
    const long before = Allocations::Count();
    slide(there);
    slide(back);
    EXPECT_EQ(Allocations::Count() - before, 0);
}

// The ground ends at the horizon, and neither the road nor the stand behind the table floats above it.
TEST_F(TableFixture, RoadAndStandAreOnTheGround) {
    Begin({"c5", "c5", "c5", "c5"});
    SceneObject& horizon = *MatchPlaza::Instance->go_horizon;
    // The height in the world of a point on a widget, as a share of the way from its lower edge to
    // its upper one.
    const auto height = [](const Widget& widget, float share) {  // 0: of its lower edge, 1: of its upper one
        const auto corners = widget.WorldCorners();
        return Maths::Lerp(corners[0].y, corners[2].y, share);
    };
    for (const Vec2 size :
         {Vec2{360, 800}, Vec2{360, 640}, Vec2{480, 640}, Vec2{640, 640}, Vec2{640, 360}, Vec2{860, 360}}) {
        SCOPED_TRACE(fmt::format("{} x {}", size.x, size.y));
        WindowShapes::Resize(size);
        // The layout needs a few frames to settle in the new shape.
        Frames(5);
        const float ground = horizon.PointToWorld({}).y;
        const auto* road = Scenes::FindAll<TableRoad>().at(0);
        const bool isWide = WhenWide::IsWide(horizon);
        // The road must not reach above the horizon even with its upper edge; the margin of 0.01
        // is for rounding.
        EXPECT_LT(height(isWide ? *road->spr_road_wide : *road->spr_road_tall, 1), ground + 0.01f);
        if (isWide) continue;  // the stands are at the sides
        // Just the middle of the stand has to lie below the horizon, so its upper half may rise
        // above it.
        EXPECT_LT(height(*MatchPlaza::Instance->go_backStand->Get<Widget>(), 0.5f), ground + 0.01f);
    }
    // Puts the usual shape back for the tests that follow.
    WindowShapes::Resize({720, 1280});
}

TEST_F(TableFixture, NamesAreShownAsTheyAreAndTimesInHoursAndMinutes) {
    // Markup in a name stays visible as plain text, while control characters such as a line break
    // are dropped.
    EXPECT_EQ(PlayerLook::DisplayName("[FF0000]Bob\n\x7F"), "[FF0000]Bob");
    // A name of 40 letters is cut to 24.
    EXPECT_EQ(PlayerLook::DisplayName(std::string(40, 'W')), std::string(24, 'W'));
    // U+0085 is a control character that takes two bytes in UTF-8. It must go without damaging the
    // letters on either side of it.
    EXPECT_EQ(PlayerLook::DisplayName("\u00e9\u0085\u5b57"), "\u00e9\u5b57");
    // 7500 seconds are 2 hours and 5 minutes. Below one hour the hours are left out, and 30
    // seconds are rounded down to 00m.
    EXPECT_EQ(MPComponent_WinBonus::TimeText(2 * 3600 + 5 * 60), "02h 05m");
    EXPECT_EQ(MPComponent_WinBonus::TimeText(45 * 60), "45m");
    EXPECT_EQ(MPComponent_WinBonus::TimeText(30), "00m");
}

TEST_F(TableFixture, SmallBoardsMatchTheirCopiesThroughoutAMatch) {
    Begin({"c3", "c4", "c7", "c8"}, true);
    for (int second = 0; second < 150; ++second) {
        // Nobody moves for the player in this test, so the idle time is set back each second and
        // never builds up.
        Match().selfPlayer()->f_idleTimer = 0;
        Frames(60);
        for (const auto& [id, board] : Views().d_tileView_ghost) {
            // A board in the middle of an exchange is exempt, since its views and its data may
            // belong to different moments.
            ASSERT_TRUE(board->b_swapping || board->IsInSync()) << id << " after " << second << " s\n"
                                                                << board->LogIDs();
        }
    }
}

}  // namespace
