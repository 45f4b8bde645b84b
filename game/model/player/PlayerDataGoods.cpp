/*
 * Grants the contents of a bought pack, chosen by how its ID begins, then stores the record and
 * raises OnGemsGranted, whatever the pack held.
 */
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"
#include "game/records/InAppPurchaseInfo.h"

void PlayerDataController::_OnPurchaseSuccess(const InAppPurchaseInfo& info) {
    if (info.amount < 1) return;
    const std::string_view id = info.ID;

    if (id.starts_with("coin") || id.starts_with("specialCoin")) {
        Purse::Give({.i_gems = info.amount}, Purse::Saving::ByCaller);
    } else if (id.starts_with("hearts")) {
        GainHeart(info.amount, false);
    } else if (id.starts_with("itemPack")) {
        // Each of the four tools gets the full amount: a pack of 3 adds 3 of each, 12 in all.
        for (int* count : {&data.remove_count, &data.renew_count, &data.rewind_count, &data.upgrade_count}) {
            PlayerData::AddClamped(*count, info.amount);
        }
    } else if (id.starts_with("continuePack")) {
        PlayerData::AddClamped(data.reorderBuilding_count, info.amount);
    }
    PlayerData::SaveAndWrite();
    OnGemsGranted();
}
