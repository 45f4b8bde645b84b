#include "tools/stages/Play.h"

#include "game/rules/tuning/GameTuning.h"

#include <cstdlib>
#include <limits>

namespace {

constexpr int DIRECTIONS = 4;
constexpr float LOST_SCORE = -1e6f;

// Pairs of adjacent cells.
constexpr auto NEIGHBOURS = [] {
    constexpr int SIDE = SmallBoard::SIDE;
    std::array<std::array<uint8_t, 2>, 2 * SIDE*(SIDE - 1)> pairs{};
    size_t count = 0;
    for (int x = 0; x < SIDE; ++x) {
        for (int y = 0; y < SIDE; ++y) {
            const int cell = SIDE * x + y;
            if (x + 1 < SIDE) pairs[count++] = {uint8_t(cell), uint8_t(cell + SIDE)};
            if (y + 1 < SIDE) pairs[count++] = {uint8_t(cell), uint8_t(cell + 1)};
        }
    }
    return pairs;
}();

// Rates a board by free cells, small level differences between neighbours, possible merges and remaining ice.
float Rate(const SmallBoard& board) {
    constexpr float FREE_CELL_BONUS = 2.7f, LEVEL_STEP_PENALTY = 0.5f, MERGE_BONUS = 1.2f, ICE_PENALTY = 6,
                    CORNER_BONUS = 1.5f;
    float rating = FREE_CELL_BONUS * float(board.CountFree());
    for (const auto& [one, other] : NEIGHBOURS) {
        const int a = board.l_levels[one], b = board.l_levels[other];
        if (a == 0 || b == 0 || board.IsFixed(one) || board.IsFixed(other)) continue;
        rating += a == b ? MERGE_BONUS : -LEVEL_STEP_PENALTY * float(std::abs(a - b));
    }
    for (const uint8_t layers : board.l_ice) rating -= ICE_PENALTY * float(layers);
    const int highest = *std::ranges::max_element(board.l_levels);
    for (const size_t corner : {size_t(0), size_t(3), size_t(12), size_t(15)}) {
        if (board.l_levels[corner] != highest || board.IsFixed(int(corner))) continue;
        rating += CORNER_BONUS;
        break;
    }
    return rating;
}

float RateMerges(const SmallBoard::Merges& merges, const Aims& aims) {
    constexpr float WANTED_MERGE_BONUS = 8;
    float rating = 0;
    for (int i = 0; i < merges.i_count; ++i) {
        const SmallBoard::Merge& merge = merges.l_merges[size_t(i)];
        if (!merge.b_intoIce && aims.Missing(merge.i_level) > 0) rating += WANTED_MERGE_BONUS;
    }
    return rating;
}

float RateNextSwipe(const SmallBoard& board, const Aims& aims) {
    float best = LOST_SCORE;
    for (int direction = 0; direction < DIRECTIONS; ++direction) {
        SmallBoard next = board;
        SmallBoard::Merges merges;
        if (next.Slide(static_cast<MoveDirection>(direction), merges)) {
            best = std::max(best, Rate(next) + RateMerges(merges, aims));
        }
    }
    return best;
}

float RateAfterNewTile(const SmallBoard& board, const LevelConfigData& stage, const Aims& aims) {
    const int free = board.CountFree();
    if (free == 0) return RateNextSwipe(board, aims);
    float sum = 0;
    for (int cell = 0; cell < free; ++cell) {
        SmallBoard next = board;
        next.Add(cell, stage.RandomBaseTileLevel);
        sum += RateNextSwipe(next, aims);
    }
    return sum / float(free);
}

int NewTileLevel(const LevelConfigData& stage, Random& chance) {
    const int base = stage.RandomBaseTileLevel;
    if (stage.BaseHighRatio <= 0 || chance.Value() < stage.BaseHighRatio) return base;
    return std::max(1, base - 1);
}

}  // namespace

Aims::Aims(const LevelConfigData& stage)
    : i_targetScore(stage.target.score), b_asksForIce(stage.target.clearFreezeCount && stage.CountFrozen() > 0) {
    for (const LevelTarget::BuildingTargetInfo& building : stage.target.buildingTarget) {
        d_missing[static_cast<size_t>(building.buildinglvl)] += building.count;
        l_levels.push_back(building.buildinglvl);
    }
}

void Aims::AddMerge(const SmallBoard::Merge& merge) {
    const GameTuning& settings = GameTuning::Instance();
    if (!merge.b_intoIce) --d_missing[static_cast<size_t>(merge.i_level)];
    i_score += settings.GetScore(merge.i_level);
    i_gems += settings.GetCoins(merge.i_level);
}

bool Aims::AreMet(const SmallBoard& board) const {
    return i_score >= i_targetScore && (!b_asksForIce || board.CountFrozen() == 0) &&
           std::ranges::all_of(l_levels, [this](int level) { return Missing(level) <= 0; });
}

std::optional<MoveDirection> ChooseSwipe(const SmallBoard& board, const LevelConfigData& stage, const Aims& aims,
                                         const Player& player, Random& chance) {
    const bool errs = chance.Value() < player.f_errorShare;
    std::optional<MoveDirection> chosen;
    float best = -std::numeric_limits<float>::infinity();
    for (int direction = 0; direction < DIRECTIONS; ++direction) {
        SmallBoard next = board;
        SmallBoard::Merges merges;
        if (!next.Slide(static_cast<MoveDirection>(direction), merges)) continue;
        float rating = chance.Value();  // random tie-breaker
        if (!errs) {
            rating += RateMerges(merges, aims);
            rating += player.b_looksTwoSwipesAhead ? RateAfterNewTile(next, stage, aims) : Rate(next);
        }
        if (rating <= best) continue;
        best = rating;
        chosen = static_cast<MoveDirection>(direction);
    }
    return chosen;
}

GameResult PlayStage(const LevelConfigData& stage, const Player& player, Random& chance) {
    constexpr int MAX_SWIPES = 1500;
    const int limit = stage.restricts ? stage.restricts->time : 0;
    SmallBoard board(stage);
    Aims aims(stage);
    GameResult game;
    while (game.i_swipes < MAX_SWIPES) {
        // The time starts with the first swipe.
        if (limit > 0 && float(game.i_swipes) * player.f_secondsPerSwipe >= float(limit)) return game;
        const std::optional<MoveDirection> direction = ChooseSwipe(board, stage, aims, player, chance);
        if (!direction) return game;
        SmallBoard::Merges merges;
        board.Slide(*direction, merges);
        ++game.i_swipes;
        for (int i = 0; i < merges.i_count; ++i) aims.AddMerge(merges.l_merges[size_t(i)]);
        game.i_gems = aims.Gems();
        game.b_won = merges.i_count > 0 && aims.AreMet(board);
        if (game.b_won) return game;
        if (const int free = board.CountFree()) {
            const int level = NewTileLevel(stage, chance);
            board.Add(chance.Int(0, free), level);
        }
    }
    return game;
}

Summary SimulateGames(const LevelConfigData& stage, const Player& player, int games, int seed) {
    Random chance(seed);
    Summary summary;
    std::vector<int> swipes;
    for (int i = 0; i < games; ++i) {
        const GameResult game = PlayStage(stage, player, chance);
        if (!game.b_won) continue;
        swipes.push_back(game.i_swipes);
        summary.f_averageSwipes += float(game.i_swipes);
        summary.f_averageGems += float(game.i_gems);
        summary.i_maxGems = std::max(summary.i_maxGems, game.i_gems);
    }
    if (swipes.empty()) return summary;
    std::ranges::sort(swipes);
    summary.f_winRate = float(swipes.size()) / float(games);
    summary.f_averageSwipes /= float(swipes.size());
    summary.f_averageGems /= float(swipes.size());
    summary.f_winSeconds = float(swipes[(swipes.size() - 1) * 85 / 100]) * player.f_secondsPerSwipe;
    summary.i_minSwipes = swipes.front();
    return summary;
}
