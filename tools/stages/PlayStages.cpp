// Simulates every stage with two kinds of players and prints a table: win rate, and swipes, time and gems of won games.
//   play_stages build/generated/LevelMode [--games N] [STAGE...]

#include "game/rules/LevelDataReader.h"
#include "game/rules/tuning/GameTuning.h"
#include "game/session/StageProgress.h"
#include "tools/stages/Play.h"
#include "tools/stages/Workers.h"

#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>

namespace {

struct Row {
    int i_stageNumber = 0;
    LevelConfigData m_stage;
    Summary m_casual, m_practised;
};

std::optional<LevelConfigData> ReadStage(const std::string& folder, int number) {
    std::ifstream file(fmt::format("{}/level{}.txt", folder, number));
    std::stringstream text;
    text << file.rdbuf();
    return file ? LevelDataReader::ParseLevelData(text.str()) : std::nullopt;
}

void Print(const Row& row) {
    const int limit = row.m_stage.restricts ? row.m_stage.restricts->time : 0;
    fmt::print("{:5}  {}  {:4.0f} %  {:6.0f} %  {:6.0f}  {:7.0f}  {:>5}  {:4.0f}\n", row.i_stageNumber,
               row.m_stage.mapid, 100 * row.m_casual.f_winRate, 100 * row.m_practised.f_winRate,
               row.m_practised.f_averageSwipes, row.m_practised.f_winSeconds, limit > 0 ? std::to_string(limit) : "-",
               row.m_practised.f_averageGems);
}

}  // namespace

int main(int count, char** words) {
    GameTuning::Instance().ReadStoredValues();  // rewards of merges
    int games = 400;
    std::vector<Row> rows;
    if (count < 2) {
        fmt::print(stderr, "usage: play_stages FOLDER [--games N] [STAGE...]\n");
        return 2;
    }
    for (int i = 2; i < count; ++i) {
        if (std::strcmp(words[i], "--games") == 0 && i + 1 < count) {
            games = std::max(1, std::atoi(words[++i]));
        } else {
            rows.push_back({std::atoi(words[i]), {}, {}, {}});
        }
    }
    if (rows.empty()) {
        for (int number = 1; number <= LevelModeProcess::LevelMaxCount; ++number) rows.push_back({number, {}, {}, {}});
    }
    for (Row& row : rows) {
        std::optional<LevelConfigData> stage = ReadStage(words[1], row.i_stageNumber);
        if (!stage) {
            fmt::print(stderr, "Stage {} can't be read.\n", row.i_stageNumber);
            return 1;
        }
        row.m_stage = std::move(*stage);
    }
    Workers::ForEach(rows, [games](Row& row) {
        row.m_casual = SimulateGames(row.m_stage, CASUAL, games, row.i_stageNumber);
        row.m_practised = SimulateGames(row.m_stage, PRACTISED, games, row.i_stageNumber);
    });
    fmt::print("stage  in  casual  practised  swipes  seconds  limit  gems\n");
    for (const Row& row : rows) Print(row);
}
