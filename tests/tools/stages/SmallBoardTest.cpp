/*
 * Plays random stages on two boards side by side, the rules of the game and the small board, and
 * expects both to agree after each swipe. One random stage fills both. Each side is then written
 * as text in a common format, so a single comparison of strings covers the level and the ice of
 * all cells. Both boards live on from swipe to swipe, so later swipes start from positions that
 * sliding has produced.
 */
#include "tools/stages/SmallBoard.h"

#include "engine/base/Random.h"
#include "game/rules/GC_TileMap.h"
#include "game/rules/RulesSession.h"
#include "game/rules/tuning/GameTuning.h"

#include <gtest/gtest.h>

namespace {

using Type = TileProperty::TILE_TYPE;

// A session in stage mode, because ice breaks only there.
struct StageSession : RulesSession {
    StageSession() { m_mode = GameMode::Level; }
    int& Score() override { return i_score; }
    int i_score = 0;
};

LevelConfigData RandomStage(Random& chance) {
    LevelConfigData stage;
    for (int cell = 0; cell < SmallBoard::CELLS; ++cell) {
        const int kind = chance.Int(0, 12);
        // Kinds above 8 leave the cell without a property, while 3 to 8 all give a plain tile.
        if (kind > 8) continue;
        auto property = std::make_shared<TileProperty>();
        property->type = kind == 0   ? Type::UNFILLED
                         : kind == 1 ? Type::UNMOVABLE
                         : kind == 2 ? Type::FREEZE
                                     : Type::TILE;
        property->level = kind == 0 ? 0 : chance.Int(1, 4);
        property->count = kind == 2 ? chance.Int(1, 3) : 0;
        stage.tileProperties[size_t(cell)] = property;
    }
    return stage;
}

struct GameBoard {
    GameBoard(const LevelConfigData& stage, RulesSession& session) : m_rules(&session) {
        m_rules.SetSize(m_rules.self_tileMap, "");
        for (int cell = 0; cell < SmallBoard::CELLS; ++cell) {
            const auto& from = stage.tileProperties[size_t(cell)];
            if (!from) continue;
            // Cells are numbered row by row: if a side had 4 cells, cell 6 would be at 1, 2.
            const Cell place{cell / SmallBoard::SIDE, cell % SmallBoard::SIDE};
            // A copy of its own, so that a change of the ice in the game doesn't reach the stage.
            auto property = std::make_shared<TileProperty>(*from);
            m_rules.self_tileMap.GetTile(place).tileProperty = property;
            if (property->level > 0) {
                GC::GC_TileMap::AddTileInstance(m_rules.self_tileMap, m_rules.d_self_tileInstances, place,
                                                property->level);
            }
        }
    }

    std::string Write() {
        std::string text;
        for (int cell = 0; cell < SmallBoard::CELLS; ++cell) {
            const Tile& tile = m_rules.self_tileMap.GetTile(cell / SmallBoard::SIDE, cell % SmallBoard::SIDE);
            // Must match the format of the other Write: level 3 under ice of count 2 gives "3/2 ".
            text += fmt::format("{}/{} ", tile.level, tile.Freeze() ? tile.tileProperty->count : 0);
        }
        return text;
    }

    GC::GC_TileMap m_rules;
};

std::string Write(const SmallBoard& board) {
    std::string text;
    for (size_t cell = 0; cell < board.l_levels.size(); ++cell) {
        text += fmt::format("{}/{} ", board.l_levels[cell], board.l_ice[cell]);
    }
    return text;
}

}  // namespace

TEST(SmallBoard, SlidesAsTheGameDoes) {
    GameTuning settings;
    settings.i_levels = 16;
    settings.l_scores.assign(17, 10);
    GameTuning::SetInstance(&settings);
    StageSession session;
    Random chance(5);
    std::vector<MoveEventInfo> moves;
    std::vector<int> columns, rows;
    for (int game = 0; game < 4000; ++game) {
        const LevelConfigData stage = RandomStage(chance);
        GameBoard whole(stage, session);
        SmallBoard small(stage);
        // A difference before the first swipe lies in reading the stage, not in sliding.
        ASSERT_EQ(Write(small), whole.Write());
        for (int swipe = 0; swipe < 8; ++swipe) {
            const auto direction = static_cast<MoveDirection>(chance.Int(0, 4));
            const std::string before = Write(small);
            SmallBoard::Merges merges;
            const bool hasMoved = small.Slide(direction, merges);
            ASSERT_EQ(whole.m_rules.MoveTiles(direction, moves, columns, rows), hasMoved) << before;
            ASSERT_EQ(Write(small), whole.Write()) << before << "towards " << int(direction);
            // Relies on MoveTiles to begin the list anew, as the same one serves all swipes.
            const auto merged = std::ranges::count_if(moves, &MoveEventInfo::IsMerge);
            ASSERT_EQ(merges.i_count, merged) << before;
        }
    }
    GameTuning::SetInstance(nullptr);
}
