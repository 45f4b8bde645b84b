#include "game/model/player/PendingPurchases.h"

#include "engine/data/Preferences.h"
#include "engine/data/SavedRecord.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"

namespace {

using PendingPurchases::Purchase;

// Key of older versions, which stored a single purchase outside the record
constexpr const char* OLD_KEY = "unpaidGoods";

std::vector<Purchase>& All() { return PlayerData::Instance().l_pendingPurchases; }

Purchase* Find(const Purchase& purchase) {
    const auto found = std::ranges::find_if(All(), [&](const Purchase& one) {
        return one.s_cID == purchase.s_cID && one.s_skin == purchase.s_skin && one.i_level == purchase.i_level;
    });
    return found == All().end() ? nullptr : &*found;
}

bool IsDelivered(const Purchase& purchase) {
    PlayerData& player = PlayerData::Instance();
    if (!purchase.s_skin.empty()) return !player.IsCharSkinLocked(purchase.s_cID, purchase.s_skin);
    const CharData* character = player.GetCharData(purchase.s_cID);
    return character && !character->b_locked && character->i_lvl >= purchase.i_level;
}

void MigrateOldPurchase() {
    if (!Preferences::Has(OLD_KEY)) return;
    Purchase purchase;
    SavedRecord::Load(OLD_KEY, [&](const std::string& text) { return Json::Read(text, purchase); });
    Preferences::Delete(OLD_KEY);
    if (purchase.i_gems > 0) All().push_back(purchase);
}

}  // namespace

bool PendingPurchases::Add(Purchase purchase) {
    if (purchase.i_gems <= 0) return true;
    Remove(purchase);
    purchase.b_isAwaited = true;
    All().push_back(purchase);
    PlayerData::SaveAndWrite();
    // Must be on disk before the server sells, or a purchase is free if the game is killed now.
    if (Preferences::Flush()) return true;
    StopAwaiting(purchase);  // not removed: an earlier attempt may have succeeded
    return false;
}

void PendingPurchases::Remove(const Purchase& purchase) {
    if (const Purchase* known = Find(purchase)) All().erase(All().begin() + (known - All().data()));
}

void PendingPurchases::StopAwaiting(const Purchase& purchase) {
    if (Purchase* known = Find(purchase)) known->b_isAwaited = false;
}

void PendingPurchases::PayDelivered() {
    MigrateOldPurchase();
    const auto isSettled = [](const Purchase& purchase) {
        if (purchase.b_isAwaited) return false;
        const int payable = std::min(purchase.i_gems, PlayerData::Instance().i_coins);
        if (IsDelivered(purchase)) Purse::Take({.i_gems = payable}, Purse::Saving::ByCaller);
        return true;
    };
    if (std::erase_if(All(), isSettled) > 0) PlayerData::SaveAndWrite();
}
