#include "game/records/Skill.h"
#include "tests/game/match/MatchFixture.h"

namespace {

using SkillTest = MatchFixture;
using enum MoveDirection;

constexpr const char* TWO_TOWERS = "6 6 . . / 6 6 . . / . . . . / 1 . . .";

TEST_F(SkillTest, EachTowerOfRenkinIsABomb) {
    Begin({"c4", "c5", "c5", "c5"});
    SetBoard("p1", TWO_TOWERS);
    Swipe(RIGHT);
    EXPECT_EQ(TakeSent(), "board1 bomb1:1>2 bomb5:1>2 rnk ");
    EXPECT_EQ(Seat(1).i_bombs, 2);
    EXPECT_EQ(Count(Board(), 7), 0);
}

// Bombs are numbered by player. A client that takes over a board must not reuse a number.
TEST_F(SkillTest, ReceivedBombsAreCounted) {
    Begin();
    NetMessage_SRV_PASS_BOMB bomb;
    bomb.i_from = 3;
    bomb.i_to = 4;
    bomb.i_bID = 11;
    bomb.b_new = true;
    Survival().ReceivePassBomb(bomb);
    EXPECT_EQ(Seat(3).i_bombs, 3);
}

TEST_F(SkillTest, HathrenRemovesLowBuildings) {
    Begin({"c1", "c5", "c5", "c5"});
    SetBoard("p1", "6 6 . . / 1 . 2 3 / s9 . . . / . . s8 .");
    Swipe(RIGHT);
    // Strength 7 damages each stone by one; the weakest one in the first column is passed on.
    EXPECT_EQ(TakeSent(), "board1 stone7:1>2 hth ");
    EXPECT_EQ(Count(Board(), 3), 1);
    EXPECT_EQ(Count(Board(), 1) + Count(Board(), 2), 1);  // the new tile of this move
    EXPECT_EQ(Board().GetFilledCount(), 3);
}

TEST_F(SkillTest, MirelleSendsHolesToAll) {
    Begin({"c3", "c5", "c5", "c5"});
    Seat(1).i_mirelle_charge = 11;
    SetBoard("p1", "6 6 . . / s9 . . s9 / . . . . / . . . .");
    l_sentBoards.clear();
    Swipe(RIGHT);
    EXPECT_EQ(TakeSent(), "board1 board1 mrl stone5:1>2 stone5:1>3 stone5:1>4 ");
    EXPECT_EQ(Seat(1).i_mirelle_charge, 2);
    EXPECT_EQ(LevelAt(3, 3), -5);  // where the tower was
    ASSERT_EQ(l_sentBoards.size(), 2u);
    ASSERT_TRUE(l_sentBoards[1].ev->cr);
    ASSERT_EQ(l_sentBoards[1].ev->cr->l_creates.size(), 1u);
    EXPECT_EQ(l_sentBoards[1].ev->cr->l_creates[0].x, 3);
    EXPECT_EQ(l_sentBoards[1].ev->cr->l_creates[0].belong, 1);
}

TEST_F(SkillTest, QuillerReversesTheOthersSwipes) {
    Begin({"c2", "c2", "c5", "c5"});
    SetBoard("p1", TWO_TOWERS);
    Swipe(RIGHT);
    EXPECT_EQ(TakeSent(), "board1 qlr ");
    SetBoard("p1", TWO_TOWERS);
    Swipe(RIGHT);
    EXPECT_EQ(TakeSent(), "board1 ");  // the skill is still active and isn't used again
    EXPECT_FALSE(Game().gc_skill->IsSkillActive(Skill::quiller));
    EXPECT_TRUE(Game().gc_skill->IsSkillActive("p3", Skill::quiller));

    Match().ReceiveSkill({.uID = "p2", .ID = Skill::quiller, .lvl = 1, .players = {}});
    SetBoard("p1", "1 . . . / . . . . / . . . . / . . . .");
    Swipe(LEFT);
    EXPECT_EQ(LevelAt(3, 3), 1);
    Frames(180);
    EXPECT_FALSE(Game().gc_skill->IsSkillActive("p3", Skill::quiller));
}

// ReceiveSkill applies a skill to the other players. It must be called on the caster's machine, too.
TEST_F(SkillTest, EachSkillReachesTheOthersOnTheCastersMachine) {
    constexpr const char* OF_A_NEW_CHARACTER = "new";
    for (const char* skill : {Skill::renkin, Skill::mirelle, Skill::baszel, Skill::tolvaro, OF_A_NEW_CHARACTER}) {
        SCOPED_TRACE(skill);
        Begin();
        EventCounter received(GC::GC_Skill::OnReceiveSkill);
        Game().gc_skill->UseSkill("p1", skill, 1);
        Frames(60);
        EXPECT_EQ(received.i_count, 1);
    }
    Begin({"c1", "c5", "c5", "c5"});
    SetBoard("p1", TWO_TOWERS);
    EventCounter received(GC::GC_Skill::OnReceiveSkill);
    Swipe(RIGHT);
    EXPECT_EQ(received.i_count, 1) << "a skill used by a move";
}

TEST_F(SkillTest, LunardExchangesBoardsWithTheGivenSeat) {
    Begin({"c5", "c5", "c8", "c7"});
    SetTime(20);  // at this time the skill of seat 3 would otherwise target seat 2
    SetBoard("p3", "1 2 3 4 / . . . . / . . . . / 5 . . .");
    SetBoard("p4", ". . . . 9 / s3 . . . . / . . . . . / . . . . . / 6 . . . 8");
    const std::string left = BoardOf("p3").GetTile(0, 0).ID;
    EventCounter exchanges(GC::GC_Skill::OnReceiveSkill);
    Match().ReceiveSkill({.uID = "p3", .ID = Skill::lunard, .lvl = 1, .players = {4}});
    EXPECT_EQ(exchanges.i_count, 1);
    EXPECT_EQ(BoardText::Write(BoardOf("p3")), BoardText::Write([] {
                  TileMap expected;
                  TileInstances ids;
                  std::string error;
                  BoardText::Read("s3 . . . / . . . . / . . . . / 6 . . .", expected, ids, error);
                  return expected;
              }()));
    EXPECT_EQ(BoardOf("p4").GetTile(4, 4).level, 9);
    EXPECT_EQ(BoardOf("p4").GetTile(4, 0).level, 8);
    EXPECT_EQ(BoardOf("p4").GetTile(0, 0).level, 5);
    EXPECT_EQ(BoardOf("p4").GetTile(0, 0).ID, left);
    for (const char* uID : {"p3", "p4"}) {
        EXPECT_TRUE(GC::GC_TileMap::IsIDMapRight(BoardOf(uID), *Game().gc_tileMap.TileInstanceOf(uID)));
    }
}

TEST_F(SkillTest, LunardExchangesAfterHisMove) {
    Begin({"c8", "c5", "c5", "c5"});
    SetBoard("p1", TWO_TOWERS);
    SetBoard("p2", "5 . . . / . . . . / . . . . / . . . .");
    std::string atMove;
    Tracked ears;
    GameController::OnMove.Add(&ears, [&](const MoveEvent&) { atMove = BoardText::Write(Board()); });
    Swipe(RIGHT);
    GameController::OnMove.Remove(&ears);
    EXPECT_EQ(TakeSent(), "board1 lnd board1 ");
    EXPECT_EQ(atMove.find('5'), std::string::npos);
    EXPECT_EQ(LevelAt(0, 3), 5);
    EXPECT_TRUE(l_sentBoards.back().sync) << "the whole new board";
}

TEST_F(SkillTest, FlasksClearALineOrLowerABuilding) {
    Begin();
    const std::string town = "5 5 5 5 / 5 5 5 5 / 5 5 5 5 / 5 5 5 5";
    const auto land = [this](PassState::Type type, int x, int y, int stype) {
        NetMessage_SRV_PASS_FLASK flask;
        flask.time = Game().gc_time.f_time;
        flask.i_from = 2;
        flask.i_to = 1;
        flask.x_to = x;
        flask.y_to = y;
        flask.i_type = static_cast<int>(type) - static_cast<int>(PassState::Type::Flask_A);
        flask.i_stype = stype;
        DisableIdlePenalty();
        Survival().ReceivePassFlask(flask);
        Frames(125);
    };
    SetBoard("p1", town);
    land(PassState::Type::Flask_B, 2, 1, 3);
    for (int y = 0; y < 4; ++y) EXPECT_EQ(LevelAt(2, y), 0);
    EXPECT_EQ(Board().GetFilledCount(), 12);

    SetBoard("p1", town);
    land(PassState::Type::Flask_B, 2, 1, 2);
    for (int x = 0; x < 4; ++x) EXPECT_EQ(LevelAt(x, 1), 0);

    SetBoard("p1", town);
    Seat(2).i_cLvl = 3;
    land(PassState::Type::Flask_C, 3, 1, 0);  // at the edge it affects the cell to the left
    EXPECT_EQ(LevelAt(2, 1), 3);
    SetBoard("p1", ". . . . / . 2 . . / . . . . / . . . .");
    land(PassState::Type::Flask_C, 1, 1, 0);
    EXPECT_EQ(LevelAt(1, 2), 1);
}

}  // namespace
