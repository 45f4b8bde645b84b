#include "game/model/themes/ThemeController.h"
#include "game/records/UFOReward.h"
#include "tests/game/session/SessionFixture.h"

namespace {

using enum MoveDirection;

class PowerTest : public SessionFixture {
protected:
    void SetUp() override {
        SessionFixture::SetUp();
        Game().Play(false);
        Set("1 1 1 1 / 2 2 2 2 / 3 3 3 3 / . . . 7");
    }
    static Power& Tools() { return Game().gc_power; }
    template <class Act>
    static int GemsSpent(Act act) {
        const int before = Player().i_coins;
        act();
        return before - Player().i_coins;
    }
    static void RemoveAt(int x, int y) { Tools().FinishSelection(x, y, Power::Type::Remove, false); }
};

TEST_F(PowerTest, ThePriceDoublesWithinAGame) {
    const int price = m_settings.i_cost_remove;
    ASSERT_GT(price, 0);
    Player().i_coins = 10 * price;
    EXPECT_EQ(GemsSpent([] { RemoveAt(0, 3); }), price);
    EXPECT_EQ(GemsSpent([] { RemoveAt(1, 3); }), 2 * price);
    EXPECT_EQ(GemsSpent([] { RemoveAt(2, 3); }), 4 * price);
    EventCounter uses(Power::OnUsedPower);
    EXPECT_EQ(GemsSpent([] { RemoveAt(3, 3); }), 0) << "only 3 times the price is left, but 8 times is needed";
    EXPECT_EQ(uses.i_count, 0);
    EXPECT_EQ(LevelAt(3, 3), 1);
    Tools().i_used_remove = 40;
    EXPECT_EQ(Tools().Cost_Remove(), std::numeric_limits<int>::max());

    Game().Reset(false);
    Game().Play(false);
    EXPECT_EQ(Tools().Cost_Remove(), price);
}

TEST_F(PowerTest, PerksPayFirstThenOwnedToolsThenGems) {
    Player().b_freeItemTwoTimes = true;
    Player().remove_count = 1;
    std::string payments;
    for (int x = 0; x < 4; ++x) {
        payments += Tools().Afford_Remove() ? "affordable " : "gems ";
        const int gems = GemsSpent([x] { RemoveAt(x, 3); });
        payments += fmt::format("{}/{}/{} ", Tools().i_used_remove_free, Player().remove_count, gems);
    }
    EXPECT_EQ(payments,
              fmt::format("affordable 1/1/0 affordable 2/1/0 affordable 2/0/0 gems 2/0/{} ", m_settings.i_cost_remove));
}

TEST_F(PowerTest, ImpossibleActionsCostNothing) {
    Player().remove_count = Player().rewind_count = Player().upgrade_count = 1;
    EventCounter uses(Power::OnUsedPower), paid(Power::OnUsedPowerPaid);
    Set(". . . . / . 4 . s5 / . B . D / 7 . . 3");
    Tools().Remove(false);
    EXPECT_TRUE(Tools().b_openedSelection);
    RemoveAt(3, 2);  // a stone
    EXPECT_FALSE(Tools().b_openedSelection);
    RemoveAt(0, 3);  // an empty cell
    RemoveAt(9, 9);
    for (const Cell cell : {Cell{1, 1}, Cell{3, 1}, Cell{3, 2}, Cell{0, 0}}) {  // bomb, diamond, stone, highest level
        Tools().FinishSelection(cell.x, cell.y, Power::Type::Upgrade, false);
    }
    Tools().Rewind(false);  // nothing to undo
    SendSwipe(LEFT);
    Frames(2);
    Tools().Rewind(false);  // ignored while tiles are moving
    EXPECT_EQ(uses.i_count + paid.i_count, 0);
    EXPECT_EQ(Player().remove_count + Player().rewind_count + Player().upgrade_count, 3);

    Settle();
    Tools().Rewind(false);
    EXPECT_EQ(uses.i_count + paid.i_count, 2);
    EXPECT_EQ(Player().rewind_count, 0);
}

TEST_F(PowerTest, RenewLeavesTheBuildings) {
    Set(". 1 . 2 / . s5 . s7 / . . . . / 3 . 1 .");
    Tools().Remove2(true);
    EXPECT_EQ(Board().GetFilledCount(), 1);
    EXPECT_EQ(LevelAt(0, 0), 3);
    EXPECT_FALSE(Tools().b_canRemove2(true));  // no small building is left
    Set("1 . . . / . . . . / . . . . / . . . 2");
    EXPECT_FALSE(Tools().b_canRemove2(true));  // none would be left
}

TEST_F(PowerTest, SelectionsOfferWhatTheToolCanTake) {
    Set("# x4 . 7 / ~3 . s5 2 / . . . . / . . . 7");
    std::vector<Cell> excluded;
    const Tracked listener;
    GameController::OnOpenSelection.Add(&listener,
                                        [&](const std::vector<Cell>& cells, Power::Type) { excluded = cells; });
    const auto offered = [&](auto open) {
        excluded.clear();
        EXPECT_TRUE(open());
        std::string cells;
        for (int x = 0; x < 4; ++x) {
            for (int y = 0; y < 4; ++y) {
                if (std::ranges::find(excluded, Cell{x, y}) == excluded.end()) cells += fmt::format("{}{} ", x, y);
            }
        }
        Tools().CancelSelection();
        return cells;
    };
    EXPECT_EQ(offered([] { return Tools().Remove(true); }), "22 30 32 33 ");
    EXPECT_EQ(offered([] { return Tools().Upgrade(true); }), "32 ");
    EXPECT_EQ(offered([] { return Tools().RemoveStone(true); }), "22 ");
    EXPECT_EQ(offered([] { return Tools().Swap(true); }), "22 30 32 33 ");
    EXPECT_EQ(offered([] { return Tools().PutBuild(); }), "00 01 10 11 12 20 21 23 31 ");
    GameController::OnOpenSelection.Remove(&listener);

    Set("1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 1");
    EXPECT_FALSE(Tools().PutBuild());
    Set("5 . . . / . . . . / . . . . / . . . 5");
    EXPECT_FALSE(Tools().Upgrade(true));
    Set("~5 . . . / . x4 . . / . . . . / . . . .");
    EXPECT_FALSE(Tools().Remove(true));
}

TEST_F(PowerTest, ANewPlayersWheelNeverShuffles) {
    for (int i = 0; i < 50; ++i) {
        std::vector<UFOReward> types;
        std::vector<float> chances;
        const int drawn = Game().gc_continue.Continue(types, chances);
        EXPECT_EQ(types, (std::vector{UFOReward::Shuffle, UFOReward::Remove, UFOReward::Renew, UFOReward::Upgrade}));
        EXPECT_EQ(chances, std::vector<float>(4, 0.2f));
        EXPECT_GT(drawn, 0);
    }
}

TEST_F(PowerTest, SortingTheBoardClearsTheUndoHistory) {
    Game().Shuffle();
    EXPECT_EQ(Game().gc_stack.l_stack.size(), 1u);
    Game().ShuffleInOrder();
    EXPECT_FALSE(Tools().b_canRewind(true));
    Settle();
    const std::string before = Board().ToString();
    Game().Rotate(true);
    Settle();
    EXPECT_NE(Board().ToString(), before);
    Game().Reverse();
    EXPECT_EQ(Board().ToString(), before);
}

}  // namespace
