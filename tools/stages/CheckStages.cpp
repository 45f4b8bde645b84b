// Reads the packed stages as the game does, and reports stages that are unfair, trivial or repetitive.
//   check_stages build/generated/LevelMode

#include "game/rules/LevelDataReader.h"
#include "game/rules/tuning/GameTuning.h"
#include "game/session/StageProgress.h"
#include "tools/stages/Looks.h"
#include "tools/stages/Play.h"
#include "tools/stages/Workers.h"

#include <cstdio>
#include <fstream>
#include <map>
#include <sstream>

namespace {

struct Stage {
    int i_number = 0;
    std::optional<LevelConfigData> m_data;
    std::vector<std::string> l_faults;

    void AddFaultIf(bool isWrong, std::string_view fault) {
        if (isWrong) l_faults.emplace_back(fault);
    }
};

void CheckCells(Stage& stage) {
    using Type = TileProperty::TILE_TYPE;
    for (const auto& cell : stage.m_data->tileProperties) {
        if (!cell) continue;
        const bool isFrozen = cell->type == Type::FREEZE;
        stage.AddFaultIf((isFrozen || cell->type == Type::UNMOVABLE) && cell->level == 0,
                         "a frozen or blocked cell has no tile");
        stage.AddFaultIf(isFrozen && cell->rewindData.count == 0, "the number of ice layers must follow the cell type");
    }
}

void CheckGames(Stage& stage) {
    constexpr int GAMES = 300, MAX_GEMS = 700, LAST_EASY_STAGE = 60;
    const Summary games = SimulateGames(*stage.m_data, PRACTISED, GAMES, stage.i_number);
    stage.AddFaultIf(games.f_winRate < (stage.i_number <= LAST_EASY_STAGE ? 0.85f : 0.65f),
                     "too difficult: the practised player wins too few games");
    stage.AddFaultIf(games.i_minSwipes <= 3, "it can be won with three swipes or fewer");
    stage.AddFaultIf(games.f_averageGems > MAX_GEMS, "a game yields too many gems");
}

void Check(Stage& stage) {
    const LevelConfigData& data = *stage.m_data;
    const LevelTarget& target = data.target;
    stage.AddFaultIf(data.id != std::to_string(stage.i_number), "the id in the file doesn't match the stage number");
    stage.AddFaultIf(!data.IsPlayable(), "it can't be played");
    stage.AddFaultIf(target.score <= 0 && target.buildingTarget.empty() && !target.clearFreezeCount, "it has no aim");
    stage.AddFaultIf(target.clearFreezeCount && data.CountFrozen() == 0, "the aim is to break ice, but there is none");
    stage.AddFaultIf(CountAimIcons(data) > 4, "its aims need more than four icons");
    stage.AddFaultIf(CountPossibleSwipes(data) < 2, "fewer than two directions move a tile");
    stage.AddFaultIf(HasWalledCell(data), "a cell is enclosed by obstacles");
    CheckCells(stage);
    CheckGames(stage);
}

std::vector<Stage> ReadAll(const std::string& folder) {
    std::vector<Stage> stages;
    for (int number = 1; number <= LevelModeProcess::LevelMaxCount; ++number) {
        std::stringstream text;
        text << std::ifstream(fmt::format("{}/level{}.txt", folder, number)).rdbuf();
        stages.push_back({number, LevelDataReader::ParseLevelData(text.str()), {}});
        stages.back().AddFaultIf(!stages.back().m_data, "it can't be read");
    }
    return stages;
}

// The first stages repeat simple boards, so their aims must differ.
void FindDuplicates(std::vector<Stage>& stages) {
    constexpr int FIRST_UNIQUE_STAGE = 6;
    std::map<std::string, int> seen;
    for (Stage& stage : stages) {
        if (stage.i_number < FIRST_UNIQUE_STAGE || !stage.m_data) continue;
        const auto [other, isNew] = seen.emplace(LayoutKey(*stage.m_data), stage.i_number);
        if (!isNew) stage.l_faults.push_back(fmt::format("it looks like stage {}", other->second));
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 2) {
        fmt::print(stderr, "usage: check_stages FOLDER\n");
        return 2;
    }
    GameTuning::Instance().ReadStoredValues();
    std::vector<Stage> stages = ReadAll(words[1]);
    Workers::ForEach(stages, [](Stage& stage) {
        if (stage.m_data) Check(stage);
    });
    FindDuplicates(stages);

    int refused = 0;
    for (const Stage& stage : stages) {
        for (const std::string& fault : stage.l_faults) fmt::print("Stage {}: {}\n", stage.i_number, fault);
        refused += !stage.l_faults.empty();
    }
    fmt::print("{} stages, {} refused\n", stages.size(), refused);
    return refused == 0 ? 0 : 1;
}
