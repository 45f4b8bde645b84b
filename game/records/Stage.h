#pragma once

#include "engine/data/Field.h"

#include <string>
#include <vector>

// Possible rewards after a stage. The first row whose range contains the stage applies.
struct Stage {
    struct Data {
        std::string name{};  // "diamond", "ticket" or "heart"
        int number = 0;
        int percent = 0;  // weight

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(name);
            FIELD(number);
            FIELD(percent);
        }
    };
    struct RewardData {
        std::string reward{};  // "Reward-normal-1", "Reward-normal-2", "Reward-video-1" or "Reward-video-2"
        std::vector<Data> data{};

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(reward);
            FIELD(data);
        }
    };
    struct Probability {
        int number = 0;  // quantity
        int percent = 0;

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(number);
            FIELD(percent);
        }
    };
    struct ProbabilityData {
        std::string probability{};  // "Reward-video-probability-1" or "-2"
        std::vector<Probability> data{};

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(probability);
            FIELD(data);
        }
    };
    struct StageData {
        int minStage = -1, maxStage = -1;  // inclusive
        std::vector<RewardData> rewardData{};
        std::vector<ProbabilityData> probabilityData{};

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(minStage);
            FIELD(maxStage);
            FIELD(rewardData);
            FIELD(probabilityData);
        }
    };

    std::vector<StageData> stageData{};

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(stageData);
    }
};
