#include "game/screens/world/buildings/KeshBuyBuildingCell.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/BuildShopCellData.h"

REGISTER_COMPONENT(KeshBuyBuildingCell);

void KeshBuyBuildingCell::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(str_canBuy);
    FIELD(str_canNotBuy);
    FIELD(spr_bg);
    FIELD(tv_building);
    FIELD(lbl_buildlevel);
    FIELD(lbl_buycost);
    FIELD(go_buy);
    FIELD(go_ad);
    FIELD(btn_Click);
}

void KeshBuyBuildingCell::Init(const BuildShopCellData& data, std::function<void(bool canShowAD)> buy) {
    const bool canBuy = data.CanBuy(), canShowAD = AdsController::CanShowIncentivizedAd();
    lbl_buildlevel->SetText(Format::Text(Texts::Get("level_x"), data.level()));
    lbl_buycost->ShowGems(data.b_isWatched ? 0 : data.CurPrice());
    go_ad->SetActive(data.CostsVideo() && canShowAD);
    go_buy->SetActive(canBuy && !go_ad->IsActiveSelf());
    spr_bg->SetSpriteName(canBuy ? str_canBuy : str_canNotBuy);

    tv_building->forBuyBuild = true;
    tv_building->ShowPicture(ThemeController::s_theme, data.level(), 150);
    if (canBuy)
        tv_building->ShowAsNormal();
    else
        tv_building->ShowAsSilhouette();

    btn_Click->SetCallback([buy = std::move(buy), canBuy, canShowAD] {
        const auto action = buy;  // a copy: this lambda is destroyed when the card is filled again
        if (canBuy)
            AudioSet::playGenericSFX();
        else
            AudioSet::playSFX("move_blocked");
        action(canShowAD);
    });
}
