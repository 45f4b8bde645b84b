#include "engine/base/Log.h"
#include "game/model/player/LevelTables.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/records/ResultData.h"
#include "game/rules/GameUtilsBase.h"

// Player level and owned characters.

namespace {

constexpr const char* NOT_OWNED = "Cannot lvl up char before owning char";

void RefillEnergy(CharData& character) {
    character.d_energyRefresh = -1;
    character.b_readyEnergyFullNotified = false;
    character.i_energyLeft = LevelTables::Instance().GetMaxCharEnergy();
}

}  // namespace

bool PlayerData::CanLvlUp() const {
    const LevelTables& tables = LevelTables::Instance();
    return i_mpLv < tables.GetMaxMPLvl() && f_mpExp >= tables.GetMPExpForLvlUp(i_mpLv);
}

void PlayerData::LvlUp() {
    if (!Ensure(i_mpLv < LevelTables::Instance().GetMaxMPLvl(), "Already at max lvl")) return;
    ++i_mpLv;
    f_mpExp = 0;
    PlayerDataController::OnMPLvlUp(i_mpLv);
}

void PlayerData::AddExp(float experience) {
    f_mpExp = std::clamp(f_mpExp + experience, 0.0f, LevelTables::Instance().GetMPExpForLvlUp(i_mpLv));
}

// --- characters

CharData* PlayerData::GetCharData(std::string_view id) {
    const auto found = std::ranges::find(l_charData, id, &CharData::ID);
    return found == l_charData.end() ? nullptr : &*found;
}

void PlayerData::UnlockChar(const std::string& id) {
    CharData* character = GetCharData(id);
    if (!character) {
        character = &l_charData.emplace_back();
        character->ID = id;
    }
    character->b_locked = false;
    character->i_lvl = 1;
    character->f_exp = 0;
    RefillEnergy(*character);
    character->l_csIDs.push_back(GameUtilsBase::DefaultSkin(id));
}

void PlayerData::UnlockCharSkin(std::string_view id, const std::string& skin) {
    CharData* character = GetCharData(id);
    if (!Ensure(character, "Cannot unlock skin before owning char")) return;
    character->l_csIDs.push_back(skin);
}

bool PlayerData::IsCharLocked(std::string_view id) const {
    const CharData* character = const_cast<PlayerData*>(this)->GetCharData(id);
    return !character || character->b_locked;
}

bool PlayerData::IsCharSkinLocked(std::string_view id, std::string_view skin) const {
    if (skin == GameUtilsBase::DefaultSkin(id)) return false;
    const CharData* character = const_cast<PlayerData*>(this)->GetCharData(id);
    return !character || std::ranges::find(character->l_csIDs, skin) == character->l_csIDs.end();
}

bool PlayerData::CanLvlUpChar(std::string_view id) {
    const CharData* character = GetCharData(id);
    if (!Ensure(character, "{}", NOT_OWNED)) return false;
    const LevelTables& tables = LevelTables::Instance();
    return character->i_lvl < tables.GetCharMaxLvl(id) &&
           character->f_exp >= tables.GetCharExpForLvlUp(id, character->i_lvl);
}

void PlayerData::LvlUpChar(std::string_view id) {
    CharData* character = GetCharData(id);
    if (!Ensure(character, "{}", NOT_OWNED)) return;
    if (!Ensure(character->i_lvl < LevelTables::Instance().GetCharMaxLvl(id), "Char already at max lvl")) return;
    ++character->i_lvl;
    character->f_exp = 0;
}

void PlayerData::AddCharExp(const std::string& id, float experience) {
    CharData* character = GetCharData(id);
    if (!Ensure(character, "{}", NOT_OWNED)) return;
    const float needed = LevelTables::Instance().GetCharExpForLvlUp(id, character->i_lvl);
    const bool wasReady = character->f_exp >= needed;
    character->f_exp = std::clamp(character->f_exp + experience, 0.0f, needed);
    if (!wasReady && character->f_exp == needed) PlayerDataController::OnCharReadyLvlUp(id, character->i_lvl);
}

void PlayerData::FullyRefillCharEnergy() {
    for (CharData& character : l_charData) RefillEnergy(character);
}

void PlayerData::FullyRefillCharEnergy(std::string_view id) {
    CharData* character = GetCharData(id);
    if (Ensure(character, "{}", NOT_OWNED)) RefillEnergy(*character);
}

void PlayerData::FinishSurvAd(const std::string& id, const ResultData& result) {
    AddCharExp(id, result.f_charExp_gain_ad);
    AddMPCoins(result.i_coin_gain_ad);
}
