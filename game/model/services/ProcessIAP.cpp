#include "engine/base/Log.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/records/InAppPurchaseInfo.h"

namespace {

// Advantages that set one or more flags of the record.
struct Unlock {
    std::string_view s_id;
    void (*m_grant)(PlayerData& data);
};

constexpr Unlock UNLOCKS[]{
    {"theme_ALL", [](PlayerData& data) { data.b_allTheme = true; }},
    {"headstartBuilding", [](PlayerData& data) { data.b_headstartBuilding = true; }},
    {"doubleGem", [](PlayerData& data) { data.b_doubleGem = true; }},
    {"freeItemTwoTimes", [](PlayerData& data) { data.b_freeItemTwoTimes = true; }},
    {"freeItemFiveTimes", [](PlayerData& data) { data.b_freeItemFiveTimes = true; }},
    {"freeItemTwoTimesUpgrade", [](PlayerData& data) { data.b_freeItemFiveTimes = true; }},
    {"bundle1", [](PlayerData&) { PlayerData::UnlockBundle1(); }},
    {"bundle2", [](PlayerData&) { PlayerData::UnlockBundle2(); }},
    {"bundle3", [](PlayerData&) { PlayerData::UnlockBundle3(); }},
    {"remove_ads", [](PlayerData& data) { data.b_remove_ads = true; }},
    {"expand_board_5", [](PlayerData& data) { data.b_iap_expand_5_5 = true; }},
    {"expand_board_6", [](PlayerData& data) { data.b_iap_expand_6_6 = true; }},
    {"expand_board_5and6",
     [](PlayerData& data) { data.b_iap_expand_5_5 = data.b_iap_expand_6_6 = data.b_iap_expand_all = true; }},
};

}  // namespace

void ClientServerController::ProcessIAP(const InAppPurchaseInfo& info) {
    Log::Info("ProcessIAP - {}", info.ID);
    PlayerData& data = PlayerData::Instance();
    for (const std::string theme : GameSettings::themes) {
        if (info.ID == "theme_" + theme) data.UnlockTheme(theme);
    }
    const auto unlock = std::ranges::find(UNLOCKS, std::string_view(info.ID), &Unlock::s_id);
    if (unlock != std::end(UNLOCKS)) unlock->m_grant(data);
    PlayerData::SaveAndWrite();
}
