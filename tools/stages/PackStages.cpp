// Converts the list of stages to the files that the game reads.
//   pack_stages assets/levels build/generated/LevelMode

#include "game/session/StageProgress.h"
#include "tools/stages/StageList.h"

#include <cstdio>
#include <fstream>

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "usage: pack_stages LEVELS FOLDER\n");
        return 2;
    }
    const std::vector<StageLine> stages = StageList::Read(words[1]);
    const int last = stages.empty() ? 0 : stages.back().i_stageNumber, expected = LevelModeProcess::LevelMaxCount;
    if (last != expected || std::ssize(stages) != expected) {
        fmt::print(stderr,
                   "{} lists {} stages up to number {}, but LevelMaxCount in game/session/StageProgress.h is {}.\n",
                   words[1], stages.size(), last, expected);
        return 1;
    }
    const std::filesystem::path folder = words[2];
    std::filesystem::create_directories(folder);
    for (const StageLine& stage : stages) {
        std::ofstream file(folder / fmt::format("level{}.txt", stage.i_stageNumber));
        file << stage.Pack() << '\n';
        if (!file.flush()) {
            fmt::print(stderr, "Stage {} could not be written.\n", stage.i_stageNumber);
            return 1;
        }
    }
}
