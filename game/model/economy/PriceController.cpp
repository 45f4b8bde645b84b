/*
 * Answers what characters, upgrades, skins and countries cost right now, and which sales are
 * running. The static price methods ask the current server profile first and end in the offline
 * tables when it has no usable answer. Country discounts and the last-searched list of sales come
 * from the configuration, which RefreshConfig copies into this component. The player's own and
 * global sales live in the saved record, and each refresh of the time runs ValidateSaleData over
 * them.
 */
#include "game/model/economy/PriceController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/TimeController.h"
#include "game/records/GameProfile.h"

REGISTER_COMPONENT(PriceController);

namespace {

// The last known server data of a skin, possibly from an earlier session.
const SkinProfile* FindSkin(std::string_view id) {
    const ClientServerController* server = ClientServerController::Instance;
    return server ? server->cache_gameProfile.d_skinProfile.Get(id) : nullptr;
}

// Checks the time window only. Callers that need a certain currency compare saleType themselves.
bool IsOpen(const SkinProfile::Sale& sale) { return TimeController::IsWithinTime(sale.d_start, sale.d_end); }

// Null for a negative index or one past the end, which lets the caller go on to the offline table.
// The pointer leads into the list itself, so use it before the profile can change.
const int* At(const std::vector<int>& list, int index) {
    return index >= 0 && static_cast<size_t>(index) < list.size() ? &list[static_cast<size_t>(index)] : nullptr;
}

PriceData InGems(int count) { return {.type = PriceType::Coin, .i_coin = count}; }
PriceData InMPCoins(int count) { return {.type = PriceType::MPCoin, .i_mpCoin = count}; }

}  // namespace

// --- life cycle

void PriceController::OnCreate() {
    Instance = this;
    // Expiry depends on the clock, so expired sales are looked for whenever the time has been
    // refreshed.
    TimeController::OnRefreshed.Add(this, &PriceController::ValidateSaleData);
    PlayerDataController::OnMPLvlUp.Add(this, &PriceController::OnLvUp);
    PlayerDataController::OnCharReadyLvlUp.Add(this, &PriceController::OnCharReadyLvlUp);
}

void PriceController::OnDestroy() {
    // Another component may have registered itself in the meantime; its entry must stay.
    if (Instance == this) Instance = nullptr;
}

void PriceController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_salesFromConfig);
    FIELD(l_themeDiscountInfo);
    FIELD(d_themeDiscountInfo_coin);
    binder.Method("RefreshConfig", this, &PriceController::RefreshConfig);
    binder.Method("ValidateSaleData", this, &PriceController::ValidateSaleData);
    binder.Method("d_debug", this, &PriceController::d_debug);
}

// --- the configuration

void PriceController::RefreshConfig() {
    AppConfigController& config = *AppConfigController::GetInstance();
    // The two texts are independent: if one is missing, its list stays as it was and the other is
    // still read.
    if (const auto sales = config.getCustomData("gameConfig")) ReadSales(*sales);
    if (const auto discounts = config.getCustomData("themeDiscountInfo")) ReadDiscounts(*discounts);
}

void PriceController::ReadSales(std::string_view text) {
    GameConfig config;
    // Reads into a local object first, so a failed read leaves the old sales in place. A
    // successful one replaces the whole list, without merging.
    if (Json::Read(text, config)) l_salesFromConfig = std::move(config.l_sales);
}

void PriceController::ReadDiscounts(std::string_view text) {
    std::optional<std::vector<ThemeDiscountInfo>> discounts;
    // A read that succeeds but leaves the optional empty also keeps the old discounts.
    if (!Json::Read(text, discounts) || !discounts) return;
    // A discount above 100 percent would pay out gems.
    std::erase_if(*discounts, [](const ThemeDiscountInfo& discount) {
        // Both limits are allowed: 0 changes nothing and 100 makes the country free. A negative
        // value would raise the price, and NaN fails both comparisons. Only the offending entry is
        // dropped, not the list.
        const bool isSound = discount.f_priceOff_pc >= 0 && discount.f_priceOff_pc <= 100;
        return !Ensure(isSound, "themeDiscountInfo: invalid discount for {}: {} percent", discount.ID,
                       discount.f_priceOff_pc);
    });
    l_themeDiscountInfo = std::move(*discounts);
    // Rebuilt from nothing, so themes that left the configuration lose their discount. If a theme
    // occurs twice among the gem discounts, the later entry wins.
    d_themeDiscountInfo_coin = {};
    for (const ThemeDiscountInfo& discount : l_themeDiscountInfo) {
        if (discount.b_isCoin) d_themeDiscountInfo_coin[discount.ID] = discount;
    }
}

// --- prices

PriceData PriceController::GetCharUnlockPrice(std::string_view cID) {
    const GameProfile* profile = ClientServerController::CurrentProfile();
    if (const CharProfile* character = profile ? profile->d_charProfile.Get(cID) : nullptr) {
        switch (character->priceType) {
            case PriceType::Coin: return InGems(character->i_coin);
            case PriceType::MPCoin: return InMPCoins(character->i_mpCoin);
            case PriceType::Free: return {.type = PriceType::Free};
            // Other price types, like a missing profile or an unknown character, lead to the
            // offline price below.
            default: break;
        }
    }
    return OfflineUnlockPrice(cID);
}

PriceData PriceController::GetCharLvlUpPrice(std::string_view cID, int currentLvl) {
    const GameProfile* profile = ClientServerController::CurrentProfile();
    if (const CharProfile* character = profile ? profile->d_charProfile.Get(cID) : nullptr) {
        const PriceType type = character->priceType;
        if (type == PriceType::Coin || type == PriceType::Free) {  // free characters are upgraded with gems
            // The list is indexed by the level the character has now: at level 2, the third entry
            // is the price of the next step. A list that is too short leads to the offline table,
            // which is looked up by the level to be reached instead.
            if (const int* gems = At(character->l_upCoin, currentLvl)) return InGems(*gems);
        } else if (type == PriceType::MPCoin) {
            if (const int* coins = At(character->l_upMpCoin, currentLvl)) return InMPCoins(*coins);
        }
    }
    return OfflineLvlUpPrice(cID, currentLvl);
}

PriceData PriceController::GetCharSkinPrice(std::string_view cID, std::string_view sID) {
    const GameProfile* profile = ClientServerController::CurrentProfile();
    const SkinProfile* skin = profile ? profile->d_skinProfile.Get(sID) : nullptr;
    if (!skin) return OfflineSkinPrice(cID, sID);

    // An open sale in either currency replaces the regular price. With any other sale type, the
    // regular price below applies.
    if (skin->sale.saleType == SaleType::MPCoin && IsOpen(skin->sale)) return InMPCoins(skin->sale.i_mpCoin);
    if (skin->sale.saleType == SaleType::Gem && IsOpen(skin->sale)) return InGems(skin->sale.i_coin);
    return {.type = skin->unlockType,
            .i_coin = skin->i_coin,
            .i_mpCoin = skin->i_mpCoin,
            .i_adCount = skin->i_AD,
            .s_adKey = skin->s_ID};
}

// --- sales

const SaleData* PriceController::GetSaleData(std::string_view id) const {
    const PlayerData& player = PlayerData::Instance();
    for (const std::vector<SaleData>* sales : {&player.l_sales, &player.l_globalSales, &l_salesFromConfig}) {
        const auto found = std::ranges::find(*sales, id, &SaleData::ID);
        // The first match ends the search, whatever its dates; IsOnSale checks those. The pointer
        // leads into one of the three lists and becomes invalid when that list is changed, for
        // example by ValidateSaleData or RefreshConfig.
        if (found != sales->end()) return &*found;
    }
    return nullptr;
}

bool PriceController::IsOnSale(std::string_view id) const {
    const SaleData* sale = GetSaleData(id);
    const double now = TimeController::d_currentTime();
    return sale && sale->d_startTime <= now && now <= sale->d_endTime;
}

bool PriceController::IsSkinOnSale(std::string_view sID) {
    const SkinProfile* skin = FindSkin(sID);
    return skin && IsOpen(skin->sale);
}

SaleData PriceController::GetSkinSaleData(std::string_view sID) {
    SaleData answer;
    const SkinProfile* skin = FindSkin(sID);
    // Without a running sale in gems or MP coins, the caller gets a default SaleData.
    if (!skin || !IsOpen(skin->sale)) return answer;
    const SkinProfile::Sale& sale = skin->sale;
    if (sale.saleType != SaleType::MPCoin && sale.saleType != SaleType::Gem) return answer;

    answer.ID = sID;
    // The type decides which amount is filled. A gem sale at 300 sets i_coin to 300 and leaves
    // i_mpCoin at its default.
    answer.type = sale.saleType;
    (sale.saleType == SaleType::Gem ? answer.i_coin : answer.i_mpCoin) =
        sale.saleType == SaleType::Gem ? sale.i_coin : sale.i_mpCoin;
    answer.d_startTime = sale.d_start;
    answer.d_endTime = sale.d_end;
    return answer;
}

void PriceController::ValidateSaleData() {
    const double now = TimeController::d_currentTime();
    PlayerData& player = PlayerData::Instance();
    for (std::vector<SaleData>* sales : {&player.l_sales, &player.l_globalSales}) {
        // Runs from the back, because erasing an entry moves only later ones, which have been
        // checked already. The condition tests i before lowering it, so the unsigned index can't
        // wrap and an empty list is skipped.
        for (size_t i = sales->size(); i-- > 0;) {
            // A sale that ends exactly now stays, matching the inclusive end in IsOnSale. The
            // record is written only after a removal, so a pass without expired sales saves
            // nothing.
            if ((*sales)[i].d_endTime >= now) continue;
            sales->erase(sales->begin() + static_cast<std::ptrdiff_t>(i));
            PlayerData::SaveAndWrite();
        }
    }
}

void PriceController::d_debug() {
    constexpr double MINUTE = 60;
    const double now = TimeController::d_currentTime();
    PlayerData::Instance().l_sales.push_back({.d_startTime = now, .d_endTime = now + MINUTE, .ID = "c3"});
    PlayerData::SaveAndWrite();
}

// --- countries

const ThemeDiscountInfo* PriceController::GetThemeDiscountInfo_Coin(std::string_view theme) {
    // Without the component there is no discount, so the full price applies. The pointer is valid
    // until ReadDiscounts rebuilds the dictionary.
    return Instance ? std::as_const(Instance->d_themeDiscountInfo_coin).Get(theme) : nullptr;
}

bool PriceController::IsThemeOnSale_Coin(std::string_view theme) {
    const ThemeDiscountInfo* discount = GetThemeDiscountInfo_Coin(theme);
    // With b_forever set, the dates aren't looked at.
    return discount && (discount->b_forever || TimeController::IsWithinTime(discount->d_from, discount->d_to));
}

int PriceController::GetThemePrice_Coin(std::string_view theme) {
    const int price = GameSettings::Instance().i_cost_theme;
    // The pointer can be used unchecked here, since IsThemeOnSale_Coin is true only if the same
    // lookup found a discount.
    return IsThemeOnSale_Coin(theme) ? Discounted(price, GetThemeDiscountInfo_Coin(theme)->f_priceOff_pc) : price;
}

int PriceController::Discounted(int price, float percentOff) {
    // Single precision is intended: 500,000 less 70 percent is 150,000; double precision would give 149,999.
    const float rest = percentOff * -0.01f + 1.0f;
    // The cast cuts off the fraction. For 1,000 gems less 25 percent, rest is 0.75 and the result
    // 750.
    return static_cast<int>(static_cast<float>(price) * rest);
}
