#include "game/screens/world/buildings/Keshbuybuildbtn.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/world/KeshShopBuildingController.h"

REGISTER_COMPONENT(Keshbuybuildbtn);

void Keshbuybuildbtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sp_icon);
    FIELD(sp_bar);
    FIELD(lbl_tip);
    FIELD(name_icon_ad);
    FIELD(name_icon_buy);
    FIELD(name_bar_ad);
    FIELD(name_bar_buy);
    FIELD(cl_tip_ad);
    FIELD(cl_tip_buy);
}

void Keshbuybuildbtn::OnFrame() {
    constexpr int REFRESH_FRAMES = 30;
    if (Clock::FrameCount() % REFRESH_FRAMES == 0) RefreshIcon();
}

void Keshbuybuildbtn::RefreshIcon() {
    canAD = KeshShopBuildingController::HaveADCell() ? 1 : 0;
    if (canAD == lastCanAD) return;
    UpdateUI();
    if (lastCanAD != -1) VantorController::ReportShopIconShow("2", canAD ? "1" : "2");
    lastCanAD = canAD;
}

void Keshbuybuildbtn::UpdateUI() {
    if (canAD && sp_icon->SpriteName() == name_icon_buy) FlurryController::LogEvent("sp_buildingShop_ads_btn_show");
    sp_icon->SetSpriteName(canAD ? name_icon_ad : name_icon_buy);
    sp_bar->SetSpriteName(canAD ? name_bar_ad : name_bar_buy);
    lbl_tip->SetColour(canAD ? cl_tip_ad : cl_tip_buy);
}
