// The badge of a theme on sale: flag, price and remaining time.

#include "engine/data/Format.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/shell/Utils.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/WhenWide.h"

const char* TopComponent::FindThemeOnSale() {
    const auto found = std::ranges::find_if(GameSettings::themes, [](const char* theme) {
        return PriceController::IsThemeOnSale_Coin(theme) && !PlayerData::Instance().IsThemeUnlocked(theme);
    });
    return found == GameSettings::themes.end() ? nullptr : *found;
}

// Below a banner, the column of tall windows has room for two buttons: the sale waits until the present was taken.
bool TopComponent::HasRoomForSale() const {
    const auto isShown = [](const Ref<SceneObject>& button) { return button && button->IsActiveSelf(); };
    const bool hasBanner = AdsController::GetAdBannerHeight() > 0;
    return WhenWide::IsWide(Object()) || !hasBanner || !isShown(go_daily) || !isShown(go_ads);
}

void TopComponent::UpdateThemeSale() {
    sale_update.reset();
    const char* theme = b_sp ? FindThemeOnSale() : nullptr;
    const bool isStage = GameController::Instance && GameController::Instance->IsLevelMode();
    Show(go_themeSale, theme && !isStage && HasRoomForSale());
    if (!theme) return;

    sale_update = *PriceController::GetThemeDiscountInfo_Coin(theme);
    if (spr_themeSale) spr_themeSale->SetSpriteName(ResourceController::GetFlagName(theme));
    if (lbl_themeSale_price)
        lbl_themeSale_price->SetText(Format::Number(PriceController::GetThemePrice_Coin(theme), "N0"));
    if (lbl_themeSale_timeLeft) lbl_themeSale_timeLeft->Object().SetActive(!sale_update->b_forever);
}

void TopComponent::UpdateSaleTime() {
    const bool isSeen = go_themeSale && go_themeSale->IsActiveInHierarchy();
    if (b_sp && FindThemeOnSale() && (!isSeen || !HasRoomForSale())) UpdateThemeSale();
    if (!isSeen || !sale_update || sale_update->b_forever || !lbl_themeSale_timeLeft) return;

    const double left = sale_update->d_to - TimeController::d_currentTime();
    lbl_themeSale_timeLeft->SetText("・" + Tarvik::Utils::TimeLeft(left) + "・");
    if (left < 0 && UIController::Instance) _UpdateView(UIController::Instance->currentViewEnum());
}

void TopComponent::RefreshedTime() {
    if (isShowing()) UpdateThemeSale();
}
