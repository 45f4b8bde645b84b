/*
 * Notes goods that were asked for and, in a later run, takes their gems if the player has them by
 * then.
 */
#include "game/data/UnpaidGoods.h"

#include "engine/data/SavedRecord.h"
#include "engine/data/Store.h"
#include "game/data/PlayerData.h"

namespace {

constexpr const char* UNPAID = "unpaidGoods";
int i_run = -1;  // in which it was noted: that one still waits for its answer

bool HasCome(const UnpaidGoods::Goods& goods) {
    PlayerData& player = PlayerData::Instance();
    // A skin decides alone; level and lock matter only for a character.
    if (!goods.s_skin.empty()) return !player.IsCharSkinLocked(goods.s_cID, goods.s_skin);
    const CharData* character = player.GetCharData(goods.s_cID);
    return character && !character->b_locked && character->i_lvl >= goods.i_level;
}

}  // namespace

void UnpaidGoods::Note(const Goods& goods) {
    SavedRecord::Write(UNPAID, goods);
    i_run = Store::OpenCount();
    Preferences::FlushBeside();
}

void UnpaidGoods::Forget() { Preferences::Delete(UNPAID); }

void UnpaidGoods::PayWhatCame() {
    if (!Preferences::Has(UNPAID) || i_run == Store::OpenCount()) return;
    Goods goods;
    SavedRecord::Load(UNPAID, [&](const std::string& text) { return Json::Read(text, goods); });
    // Deleted before paying, so one note can't be charged twice.
    Forget();
    int& gems = PlayerData::Instance().i_coins;
    // Never takes more than is there: a price of 50 with 30 gems leaves 0.
    if (HasCome(goods)) gems -= std::clamp(goods.i_gems, 0, std::max(gems, 0));
    PlayerData::SaveAndWrite();
}
