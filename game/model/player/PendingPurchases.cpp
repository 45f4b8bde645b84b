#include "game/model/player/PendingPurchases.h"

#include "engine/data/SavedRecord.h"
#include "game/model/player/PlayerData.h"

namespace {

using PendingPurchases::Purchase;

// Key of older versions, which stored a single purchase outside the record
constexpr const char* OLD_KEY = "unpaidGoods";

std::vector<Purchase>& All() { return PlayerData::Instance().l_pendingPurchases; }

Purchase* Find(const Purchase& goods) {
    const auto found = std::ranges::find_if(All(), [&](const Purchase& one) {
        return one.s_cID == goods.s_cID && one.s_skin == goods.s_skin && one.i_level == goods.i_level;
    });
    return found == All().end() ? nullptr : &*found;
}

bool IsDelivered(const Purchase& goods) {
    PlayerData& player = PlayerData::Instance();
    if (!goods.s_skin.empty()) return !player.IsCharSkinLocked(goods.s_cID, goods.s_skin);
    const CharData* character = player.GetCharData(goods.s_cID);
    return character && !character->b_locked && character->i_lvl >= goods.i_level;
}

void MigrateOldPurchase() {
    if (!Preferences::Has(OLD_KEY)) return;
    Purchase goods;
    SavedRecord::Load(OLD_KEY, [&](const std::string& text) { return Json::Read(text, goods); });
    Preferences::Delete(OLD_KEY);
    if (goods.i_gems > 0) All().push_back(goods);
}

}  // namespace

void PendingPurchases::Add(Purchase goods) {
    if (goods.i_gems <= 0) return;
    Remove(goods);
    goods.b_isAwaited = true;
    All().push_back(std::move(goods));
    PlayerData::SaveAndWrite();
}

void PendingPurchases::Remove(const Purchase& goods) {
    if (const Purchase* noted = Find(goods)) All().erase(All().begin() + (noted - All().data()));
}

void PendingPurchases::StopAwaiting(const Purchase& goods) {
    if (Purchase* noted = Find(goods)) noted->b_isAwaited = false;
}

void PendingPurchases::PayDelivered() {
    MigrateOldPurchase();
    int& gems = PlayerData::Instance().i_coins;
    const auto isSettled = [&gems](const Purchase& goods) {
        if (goods.b_isAwaited) return false;
        if (IsDelivered(goods)) gems -= std::clamp(goods.i_gems, 0, std::max(gems, 0));
        return true;
    };
    if (std::erase_if(All(), isSettled) > 0) PlayerData::SaveAndWrite();
}
