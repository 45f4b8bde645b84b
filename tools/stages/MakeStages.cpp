// Generates stages of the difficulty required at their position, and prints them as lines for assets/levels. Review the
// proposals before adding them.
//   make_stages FROM TO [SEED]

#include "game/rules/tuning/GameTuning.h"
#include "tools/stages/Looks.h"
#include "tools/stages/Play.h"
#include "tools/stages/Proposal.h"
#include "tools/stages/Workers.h"

#include <cstdio>
#include <cstdlib>
#include <set>

namespace {

constexpr float REJECTED_DISTANCE = 10;

struct Candidate {
    StageLine m_line;
    float f_winRateError = REJECTED_DISTANCE;  // difference from the required win rate
};

bool HasTimeLimit(const StageRange& range, int stage) {
    return (range.i_elements & StageRange::TIME_LIMIT) != 0 && (range.IntroducesElement(stage) || stage % 3 != 0);
}

// The time in which the practised player finishes 85% of their won games, rounded up to five seconds.
int TimeFor(const LevelConfigData& stage, int seed) {
    constexpr int STEP_SECONDS = 5;
    const Summary games = SimulateGames(stage, PRACTISED, 100, seed);
    return (static_cast<int>(games.f_winSeconds) / STEP_SECONDS + 1) * STEP_SECONDS;
}

float WinRateError(const StageLine& line, const StageRange& range) {
    constexpr float MAX_RATE_ERROR = 0.15f;
    const float wanted = range.CasualWinRate(line.i_stageNumber);
    const LevelConfigData stage = line.Stage();
    const float distance = std::abs(SimulateGames(stage, CASUAL, 40, line.i_stageNumber).f_winRate - wanted);
    return distance > MAX_RATE_ERROR
               ? REJECTED_DISTANCE
               : std::abs(SimulateGames(stage, CASUAL, 250, line.i_stageNumber).f_winRate - wanted);
}

// Sets the time limit if the stage has one, then rejects the candidate if the practised player wins too rarely, or if
// won games are too short, too long or yield too many gems.
void TestWithTimeLimit(Candidate& candidate, const StageRange& range) {
    constexpr int MIN_SWIPES = 4, MAX_GEMS = 650;
    StageLine& line = candidate.m_line;
    if (HasTimeLimit(range, line.i_stageNumber)) line.m_limits.time = TimeFor(line.Stage(), line.i_stageNumber);
    const Summary games = SimulateGames(line.Stage(), PRACTISED, 150, line.i_stageNumber);
    const bool isLongEnough = games.f_averageSwipes >= float(range.i_minSwipes) && games.i_minSwipes >= MIN_SWIPES;
    const bool isGood = games.f_winRate >= range.f_minPractisedWinRate && isLongEnough &&
                        games.f_averageSwipes <= float(range.i_maxSwipes) && games.f_averageGems <= MAX_GEMS;
    candidate.f_winRateError = isGood ? WinRateError(line, range) : REJECTED_DISTANCE;
}

// Returns the best of many candidates that doesn't look like an earlier stage.
StageLine Choose(int number, const StageRange& range, std::set<std::string>& layouts, Random& chance) {
    constexpr size_t PROPOSALS = 160, MAX_FINALISTS = 16;
    constexpr int ROUNDS = 20;
    constexpr float WIN_RATE_TOLERANCE = 0.04f;
    Candidate best;
    for (int round = 0; round < ROUNDS && best.f_winRateError > WIN_RATE_TOLERANCE; ++round) {
        std::vector<Candidate> candidates;
        while (candidates.size() < PROPOSALS) {
            Candidate candidate{Propose(number, range, chance), REJECTED_DISTANCE};
            const LevelConfigData stage = candidate.m_line.Stage();
            if (IsWellFormed(stage) && !layouts.contains(LayoutKey(stage))) candidates.push_back(std::move(candidate));
        }
        Workers::ForEach(candidates, [&](Candidate& one) { one.f_winRateError = WinRateError(one.m_line, range); });
        std::ranges::sort(candidates, {}, &Candidate::f_winRateError);
        std::erase_if(candidates, [](const Candidate& one) { return one.f_winRateError == REJECTED_DISTANCE; });
        candidates.resize(std::min(candidates.size(), MAX_FINALISTS));
        Workers::ForEach(candidates, [&](Candidate& one) { TestWithTimeLimit(one, range); });
        for (const Candidate& candidate : candidates) {
            if (candidate.f_winRateError < best.f_winRateError) best = candidate;
        }
    }
    if (best.f_winRateError == REJECTED_DISTANCE) {
        fmt::print(stderr, "No suitable stage {} was found. Try another seed.\n", number);
        std::exit(1);
    }
    layouts.insert(LayoutKey(best.m_line.Stage()));
    return best.m_line;
}

}  // namespace

int main(int count, char** words) {
    if (count < 3) {
        fmt::print(stderr, "usage: make_stages FROM TO [SEED]\n");
        return 2;
    }
    GameTuning::Instance().ReadStoredValues();
    Random chance(count > 3 ? std::atoi(words[3]) : 1);
    std::set<std::string> layouts;
    for (int number = std::atoi(words[1]); number <= std::atoi(words[2]); ++number) {
        const StageRange* range = FindStageRange(number);
        if (!range) continue;
        fmt::print("{}\n", Choose(number, *range, layouts, chance).Write());
        std::fflush(stdout);
    }
}
