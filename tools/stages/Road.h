#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>

// The order of stages: which elements appear where, and the intended difficulty.
struct StageRange {
    enum Element : uint8_t { SITES = 1, TIME_LIMIT = 2, PONDS = 4, ICE = 8, THICK_ICE = 16, BARRED = 32 };

    int i_from, i_to;
    const char* s_country;
    uint8_t i_elements;    // elements to choose from, as bit flags
    uint8_t i_newElement;  // introduced alone, in an easy form, in the first two stages
    int i_minBaseLevel, i_maxBaseLevel;
    float f_easiestWinRate, f_hardestWinRate;  // win rate of the casual player in the easiest and the hardest stage
    float f_minPractisedWinRate;               // minimum win rate of the practised player
    int i_minSwipes, i_maxSwipes;              // swipes in a won game

    // Difficulty rises in waves of ten stages: the first is the easiest, the sixth is easier again, the tenth is the
    // hardest.
    float CasualWinRate(int stage) const {
        constexpr std::array WAVE{0.f, .3f, .45f, .6f, .75f, .3f, .55f, .75f, .9f, 1.f};
        if (IntroducesElement(stage)) return f_easiestWinRate;
        return f_easiestWinRate - (f_easiestWinRate - f_hardestWinRate) * WAVE[static_cast<size_t>((stage - 1) % 10)];
    }
    bool IntroducesElement(int stage) const { return i_newElement != 0 && stage < i_from + 2; }
};

// The first ten stages are designed by hand.
inline constexpr auto STAGE_RANGES = [] {
    using enum StageRange::Element;
    constexpr uint8_t ALL = SITES | PONDS | ICE | THICK_ICE;
    return std::array{
        StageRange{11, 20, "UK", SITES | ICE, SITES, 2, 3, .99f, .84f, .96f, 11, 38},
        StageRange{21, 30, "FR", TIME_LIMIT | SITES | ICE, TIME_LIMIT, 2, 3, .97f, .84f, .85f, 14, 52},
        StageRange{31, 40, "HK", PONDS, PONDS, 2, 4, .98f, .70f, .94f, 22, 56},
        StageRange{41, 50, "CN", ICE | THICK_ICE, THICK_ICE, 3, 4, .94f, .72f, .94f, 16, 98},
        StageRange{51, 60, "US", BARRED | SITES | PONDS | ICE, BARRED, 3, 4, .98f, .69f, .92f, 16, 56},
        StageRange{61, 70, "RU", PONDS | ICE | THICK_ICE | TIME_LIMIT, 0, 3, 4, .94f, .68f, .80f, 28, 64},
        StageRange{71, 80, "UK", PONDS | SITES, 0, 3, 5, .97f, .63f, .85f, 16, 66},
        StageRange{81, 90, "FR", ICE | THICK_ICE | TIME_LIMIT, 0, 3, 5, .97f, .59f, .77f, 15, 117},
        StageRange{91, 100, "HK", ALL | BARRED, 0, 4, 5, .90f, .56f, .76f, 16, 66},
        StageRange{101, 120, "CN", ALL | TIME_LIMIT, 0, 4, 5, .90f, .58f, .76f, 15, 76},
        StageRange{121, 140, "US", ALL | BARRED, 0, 4, 6, .89f, .52f, .76f, 22, 82},
        StageRange{141, 160, "RU", ALL | TIME_LIMIT, 0, 4, 6, .90f, .54f, .75f, 20, 88},
        StageRange{161, 180, "UK", ALL | TIME_LIMIT | BARRED, 0, 5, 6, .92f, .45f, .69f, 18, 72},
        StageRange{181, 200, "FR", ALL | TIME_LIMIT, 0, 5, 6, .91f, .43f, .69f, 18, 74},
        StageRange{201, 210, "HK", ALL | TIME_LIMIT | BARRED, 0, 5, 6, .86f, .43f, .66f, 20, 76},
    };
}();

inline const StageRange* FindStageRange(int stage) {
    const auto found = std::ranges::find_if(STAGE_RANGES, [=](const StageRange& one) { return stage <= one.i_to; });
    return found == STAGE_RANGES.end() || stage < found->i_from ? nullptr : &*found;
}
