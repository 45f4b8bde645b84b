// Prices for the time without a game server.

#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettingsController.h"
#include "game/records/Chars.h"

// Characters that aren't listed here are free to unlock, which doesn't make their upgrades free:
// hathren costs nothing here but pays MP coins in OfflineLvlUpPrice.
PriceData PriceController::OfflineUnlockPrice(std::string_view cID) {
    if (cID == Chars::quiller) return {.type = PriceType::Coin, .i_coin = 25000};
    if (cID == Chars::mirelle) return {.type = PriceType::MPCoin, .i_mpCoin = 20000};
    if (cID == Chars::renkin) return {.type = PriceType::MPCoin, .i_mpCoin = 10000};
    return {.type = PriceType::Free};
}

PriceData PriceController::OfflineLvlUpPrice(std::string_view cID, int currentLvl) {
    const GameSettingsController* settings = GameSettingsController::Instance;
    // Rows are found by the level to be reached: a character at level 3 pays the price in row 4.
    // Without the settings, the answer is the same as at the highest level.
    const auto* next = settings ? settings->d_mpCharLvl.Get(currentLvl + 1) : nullptr;
    if (!next) return {.type = PriceType::Free};  // highest level

    if (cID == Chars::quiller) return {.type = PriceType::Coin, .i_coin = next->i_price_coin};
    if (cID == Chars::hathren || cID == Chars::mirelle || cID == Chars::renkin)
        return {.type = PriceType::MPCoin, .i_mpCoin = next->i_price_mpCoin};
    return {.type = PriceType::Free};
}

PriceData PriceController::OfflineSkinPrice(std::string_view cID, std::string_view sID) {
    constexpr int VIDEOS = 5;
    constexpr std::pair<std::string_view, std::string_view> FOR_VIDEOS[]{
        {Chars::hathren, "s1_3"}, {Chars::quiller, "s2_2"}, {Chars::renkin, "s4_2"}};
    if (sID.empty()) return {.type = PriceType::Free};
    for (const auto& [character, skin] : FOR_VIDEOS) {
        // Character and skin must both match. Skin "s1_3" costs five videos with hathren, but
        // 5,000 gems if asked for with another character. The skin's ID is also the key for its
        // videos.
        if (cID == character && sID == skin)
            return {.type = PriceType::AD, .i_adCount = VIDEOS, .s_adKey = std::string(sID)};
    }
    return {.type = PriceType::Coin, .i_coin = 5000};
}
