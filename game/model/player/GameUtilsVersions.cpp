/*
 * Turns dotted versions into numbers and compares them with the minimum for the running platform.
 */
#include "engine/data/Format.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/PlatformSettings.h"

int GameUtils::VersionNumber(std::string_view version) {
    const int64_t parts = 1 + std::ranges::count(version, '.');
    int64_t sum = 0;
    size_t begin = 0;
    for (int64_t i = 0; i < parts; ++i) {
        // The last part has no dot after it, so npos is cut to the length.
        const size_t end = std::min(version.find('.', begin), version.size());
        std::string part(version.substr(begin, end - begin));
        // Gives each part two digits: "2.1.0" sums 2000000, 10000 and 0. A part of 100 or more
        // would spill into the one before it.
        for (int64_t zeros = i; zeros < parts; ++zeros) part += "00";
        sum += Parse::Int(part).value_or(0);
        begin = end + 1;
    }
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

bool GameUtils::CheckVersion(std::string_view version, std::string_view minAndroid, std::string_view miniOS) {
    const PlatformType platform = PlatformSettings::GetCurrentPlatformInfo()->platformType;
    const bool isAndroid = platform == PlatformType::GooglePlay || platform == PlatformType::AmazonKindle;
    return VersionNumber(version) >= VersionNumber(isAndroid ? minAndroid : miniOS);
}
