#include "tools/stages/Proposal.h"

namespace {

constexpr int SIDE = LevelConfigData::SIDE, CELLS = SIDE * SIDE;

// Symmetries of the board on the screen: mirrored about the vertical or horizontal axis, or rotated by 180 degrees.
int SymmetricCell(int cell, int symmetry) {
    const int x = cell / SIDE, y = cell % SIDE;
    switch (symmetry) {
        case 0: return SIDE * y + x;
        case 1: return SIDE * (SIDE - 1 - y) + SIDE - 1 - x;
        default: return CELLS - 1 - cell;
    }
}

class Board {
public:
    explicit Board(Random& chance) : m_chance(chance), i_symmetry(chance.Int(0, 3)) {}

    // Places it on a free cell and on the symmetric one.
    void PlacePair(const std::string& sign) {
        if (i_freeCells == 0) return;
        int cell = m_chance.Int(0, CELLS);
        while (!l_signs[size_t(cell)].empty()) cell = (cell + 1) % CELLS;
        for (const int place : {cell, SymmetricCell(cell, i_symmetry)}) {
            std::string& there = l_signs[size_t(place)];
            if (there.empty()) --i_freeCells;
            there = sign;
        }
    }

    int CountFree() const { return i_freeCells; }

    std::string Write() const {
        std::string text;
        for (int y = SIDE - 1; y >= 0; --y) {
            for (int x = 0; x < SIDE; ++x) {
                const std::string& sign = l_signs[size_t(SIDE * x + y)];
                text += (x > 0 ? " " : "") + (sign.empty() ? "." : sign);
            }
            if (y > 0) text += " / ";
        }
        return text;
    }

private:
    Random& m_chance;
    int i_symmetry, i_freeCells = CELLS;
    std::array<std::string, CELLS> l_signs;
};

template <class List>
auto Pick(const List& list, Random& chance) {
    return list[static_cast<size_t>(chance.Int(0, static_cast<int>(std::size(list))))];
}

// Ice is an obstacle only if its building has a much higher level than new tiles.
std::string PickFrozenTile(int base, bool isThick, Random& chance) {
    return fmt::format("{}{}", isThick ? "~~" : "~", base + chance.Int(0, isThick ? 4 : 5));
}

std::vector<StageRange::Element> PickElements(int stage, const StageRange& range, Random& chance) {
    std::vector<StageRange::Element> elements;
    if (range.IntroducesElement(stage)) {
        elements.push_back(static_cast<StageRange::Element>(range.i_newElement));
        return elements;
    }
    for (const auto element : {StageRange::SITES, StageRange::PONDS, StageRange::ICE, StageRange::THICK_ICE}) {
        const bool isThere = (range.i_elements & element) != 0;
        if (isThere && chance.Value() < (element == range.i_newElement ? 0.85f : 0.45f)) elements.push_back(element);
    }
    return elements;
}

bool PlaceElements(const std::vector<StageRange::Element>& elements, Board& board, int base, Random& chance) {
    bool hasIce = false;
    for (const StageRange::Element element : elements) {
        const int pairs = elements.size() == 1 && chance.Value() < 0.5f ? 2 : 1;
        for (int i = 0; i < pairs; ++i) {
            if (element == StageRange::SITES) board.PlacePair("x1");
            if (element == StageRange::PONDS) board.PlacePair("#");
            if (element == StageRange::ICE || element == StageRange::THICK_ICE) {
                board.PlacePair(PickFrozenTile(base, element == StageRange::THICK_ICE, chance));
                hasIce = true;
            }
        }
    }
    return hasIce;
}

LevelTarget PickAims(int base, bool hasIce, Random& chance) {
    LevelTarget target;
    target.clearFreezeCount = hasIce && chance.Value() < 0.9f;
    const int kind = target.clearFreezeCount ? chance.Int(0, 7) : chance.Int(1, 6);
    const int high = base + chance.Int(3, 8);
    switch (kind) {
        case 0:
        case 6: break;  // only the ice
        case 1:
        case 2: target.buildingTarget.push_back({high, 1}); break;
        case 3: target.buildingTarget.push_back({base + chance.Int(2, 6), chance.Int(2, 9)}); break;
        case 4:
            target.buildingTarget.push_back({high, 1});
            target.buildingTarget.push_back({base + chance.Int(2, 4), chance.Int(3, 9)});
            std::ranges::sort(target.buildingTarget, std::greater(), &LevelTarget::BuildingTargetInfo::buildinglvl);
            if (target.buildingTarget[0].buildinglvl == target.buildingTarget[1].buildinglvl) {
                target.buildingTarget.pop_back();
            }
            break;
        default: target.score = 100 * chance.Int(2, 60);
    }
    return target;
}

std::string PickBarredTools(Random& chance) {
    constexpr const char* BARRED_TOOL_SETS[] = {"1", "2", "3", "4", "2,3", "1,3", "1,2,3,4", "2,4"};
    return Pick(BARRED_TOOL_SETS, chance);
}

}  // namespace

StageLine Propose(int stage, const StageRange& range, Random& chance) {
    constexpr float BASE_LEVEL_RATIOS[] = {0, 0.5f, 0.6f, 0.7f, 0.8f};
    StageLine line;
    line.i_stageNumber = stage;
    line.s_country = range.s_country;
    line.i_baseLevel = chance.Int(range.i_minBaseLevel, range.i_maxBaseLevel + 1);
    line.f_baseLevelRatio = Pick(BASE_LEVEL_RATIOS, chance);

    Board board(chance);
    const bool hasIce = PlaceElements(PickElements(stage, range, chance), board, line.i_baseLevel, chance);
    const bool isFull = stage % 12 == 7;  // some boards begin almost full
    const int mostFree = isFull ? 3 : chance.Int(9, 13);
    do
        board.PlacePair(
            std::to_string(std::max(1, line.i_baseLevel - chance.Int(0, 2) + (isFull ? chance.Int(0, 3) : 0))));
    while (board.CountFree() > mostFree);
    line.s_board = board.Write();
    line.m_target = PickAims(line.i_baseLevel, hasIce, chance);

    const bool isAboutTools = range.i_newElement == StageRange::BARRED;
    if ((range.i_elements & StageRange::BARRED) != 0 && (isAboutTools || stage % 3 == 0)) {
        line.m_limits.BarredItemList = PickBarredTools(chance);
    }
    return line;
}
