/*
 * Helpers for matches: comparing versions, finding a bomb's owner, and the colours and bonus texts
 * of seats and ranks. Seats count from 1 while tables count from 0, hence the subtractions.
 */
#include "engine/data/Format.h"
#include "game/core/rules/RulesSession.h"
#include "game/data/GameUtils.h"
#include "game/data/tuning/GameSettings.h"
#include "game/shell/PlatformSettings.h"

int GameUtils::VersionNumber(std::string_view version) {
    const int64_t parts = 1 + std::ranges::count(version, '.');
    int64_t sum = 0;
    size_t begin = 0;
    for (int64_t i = 0; i < parts; ++i) {
        const size_t end = std::min(version.find('.', begin), version.size());
        std::string part(version.substr(begin, end - begin));
        // Each part gets two zeros for itself and for each part after it: "1.12" is 10000 + 1200 =
        // 11200, but "1.12.0" is 1120000. A part that doesn't parse adds 0.
        for (int64_t zeros = i; zeros < parts; ++zeros) part += "00";
        sum += Parse::Int(part).value_or(0);
        begin = end + 1;
    }
    // Summed in 64 bits and capped, so large parts can't overflow into a small version.
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

bool GameUtils::CheckVersion(std::string_view version, std::string_view minAndroid, std::string_view miniOS) {
    const PlatformType platform = PlatformSettings::GetCurrentPlatformInfo()->platformType;
    const bool isAndroid = platform == PlatformType::GooglePlay || platform == PlatformType::AmazonKindle;
    return VersionNumber(version) >= VersionNumber(isAndroid ? minAndroid : miniOS);
}

bool GameUtils::BombBelongsTo(int bombID, const std::string& playerID) {
    const RulesSession* session = RulesSession::Current();
    const int seat = session ? session->SeatOf(playerID) : 0;
    // Without a session the seat is 0, which has the same remainder as seat 4; bomb 8 would then
    // match without the first test.
    return seat > 0 && BombBelongsTo(bombID, seat);
}

Colour GameUtils::PlayerIndexToColor(int seat) {
    return GameSettings::Instance().l_playerColors.at(static_cast<size_t>(seat - 1));
}

std::string GameUtils::BonusText(int rank, EliminationBonus bonus) {
    static constexpr const char* TEXTS[4][4] = {
        {"+ 20%", "+ 10%", "+ 5%", "+ 0%"},
        {"+ 0%", "- 5%", "- 10%", "- 20%"},
        {"+ 10%", "+ 5%", "- 5%", "- 10%"},
        {"Block 0s", "Block 2s", "Block 3s", "Block 5s"},
    };
    // Comes before the rank check, so E gives "x2" for any rank. Only A to D have table rows.
    if (bonus == EliminationBonus::E) return "x2";
    if (bonus > EliminationBonus::E || rank < 1 || rank > 4) return {};
    return TEXTS[static_cast<int>(bonus)][rank - 1];
}
