// The badge of a theme on sale: flag, price and the time that is left.

#include "engine/data/Format.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"
#include "game/economy/model/IAPController.h"
#include "game/shell/TimeController.h"
#include "game/ui/screens/TopComponent.h"
#include "game/ui/screens/root/UIController.h"

// The whole name is lowered, so "Desert" gives "themeflag_desert". The letter is taken as unsigned
// char because std::tolower is undefined for negative values other than EOF.
std::string TopComponent::FlagOf(const std::string& theme) {
    std::string flag = "themeflag_" + theme;
    std::ranges::transform(flag, flag.begin(),
                           [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    return flag;
}

bool TopComponent::IsAnyThemeOnSale() const {
    return std::ranges::any_of(GameSettings::themes, [](const char* theme) {
        return PriceController::IsThemeOnSale_IAP(theme) && !PlayerData::Instance().IsThemeUnlocked(theme);
    });
}

// Hides the badge and clears the end time first, so an early return leaves nothing stale behind.
// The first theme in list order that is on sale and not unlocked gets the badge.
void TopComponent::UpdateThemeSale() {
    b_pendingIAP = false;
    sale_update.reset();
    Show(go_themeSale, false);
    if (!b_sp) return;
    for (const std::string theme : GameSettings::themes) {
        if (PlayerData::Instance().IsThemeUnlocked(theme) || !PriceController::IsThemeOnSale_IAP(theme)) continue;

        const std::string product = "theme_" + theme + "_sale";
        // While the store does not have the product yet, the flag stays up and UpdateSaleTime
        // tries again at its next call.
        b_pendingIAP = !IAPController::hasStoreKitProductByID(product);
        if (b_pendingIAP) return;
        if (spr_themeSale) spr_themeSale->SetSpriteName(FlagOf(theme));
        const StoreKitProduct* offer = IAPController::getStoreKitProductByID(product);
        if (offer && lbl_themeSale_price) lbl_themeSale_price->SetText(offer->s_price);
        Show(go_themeSale, !(GameController::Instance && GameController::Instance->IsLevelMode()));
        if (const ThemeDiscountInfo* sale = PriceController::GetThemeDiscountInfo_IAP(theme)) sale_update = *sale;
        return;
    }
}

void TopComponent::UpdateSaleTime() {
    // Taken before the refresh, so a badge that appears during this call gets its time only at the
    // next.
    const bool isSeen = go_themeSale && go_themeSale->IsActiveInHierarchy();
    if (b_pendingIAP || (!isSeen && b_sp && IsAnyThemeOnSale())) UpdateThemeSale();
    if (!isSeen || !sale_update || !lbl_themeSale_timeLeft) return;

    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    // Days win over hours and hours over minutes, each rounded down: 90000 seconds give 1 d, 5400
    // give 1 hr and 1800 give 30 m.
    const double left = sale_update->d_to - TimeController::d_currentTime();
    const auto seconds = static_cast<int64_t>(left);
    const int64_t hours = seconds / HOUR % 24;
    std::string text = Format::Text("・{0} hr・", hours);
    if (left > DAY)
        text = Format::Text("・{0} d・", seconds / DAY);
    else if (hours < 1)
        text = Format::Text("・{0} m・", seconds / MINUTE % 60);
    lbl_themeSale_timeLeft->SetText(text);
    if (left < 0 && UIController::Instance) _UpdateView(UIController::Instance->currentViewEnum());
}

void TopComponent::RefreshedTime() {
    if (isShowing()) UpdateThemeSale();
}
