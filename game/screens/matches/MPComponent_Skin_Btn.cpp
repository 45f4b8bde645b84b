#include "game/screens/matches/MPComponent_Skin_Btn.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/TimeController.h"
#include "game/records/PriceData.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweener.h"

REGISTER_COMPONENT(MPComponent_Skin_Btn);

void MPComponent_Skin_Btn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex_char);
    FIELD(go_lock);
    FIELD(go_owned);
    FIELD(go_buy);
    FIELD(go_watch_AD);
    binder.Field("go_buy_coin", price_buy.go_coin);
    binder.Field("lbl_buy_coin", price_buy.lbl_coin);
    binder.Field("go_buy_mpCoin", price_buy.go_mpCoin);
    binder.Field("lbl_buy_mpCoin", price_buy.lbl_mpCoin);
    FIELD(lbl_AD_remaining);
    FIELD(go_sale);
    FIELD(go_sale_mpcoin);
    FIELD(lbl_sale_time);
    FIELD(go_selected);
    FIELD(btn_select);
    FIELD(btn_buy);
    FIELD(btn_buy_coin);
    FIELD(btn_ad);
    FIELD(twn_refused);
    FIELD(s_cID);
    FIELD(s_sID);
}

void MPComponent_Skin_Btn::Init(const std::string& cID, const std::string& sID, bool selected, const Action& select,
                                const Action& buy, const Action& ad) {
    s_cID = cID;
    s_sID = sID;
    tex_char->SetTexture(ResourceController::Instance->GetCharIcon(cID, sID));
    tex_char->UseNaturalSize();
    CharacterPlates::Bind(btn_select, "mp_change_btn", select);
    const Action buyAsShown = [this, buy] {
        if (price_buy.ConfirmShownPrice(PriceController::GetCharSkinPrice(s_cID, s_sID))) buy();
    };
    CharacterPlates::Bind(btn_buy, "mp_confirm_btn", buyAsShown);
    CharacterPlates::Bind(btn_buy_coin, "mp_confirm_btn", buyAsShown);
    CharacterPlates::Bind(btn_ad, "mp_confirm_btn", ad);
    Refresh(selected);
}

void MPComponent_Skin_Btn::Refresh(bool selected) {
    const bool isLocked = PlayerData::Instance().IsCharSkinLocked(s_cID, s_sID);
    const bool hasCharacter = GameUtils::IsCharOwned(s_cID);  // sold first; its usual outfit belongs to it
    const bool isForSale = selected && isLocked && hasCharacter;
    go_selected->SetActive(selected);
    go_lock->SetActive((isLocked || !hasCharacter) && !isForSale);
    go_owned->SetActive(!isLocked && hasCharacter);
    go_buy->SetActive(isForSale);
    if (isForSale) ShowPrice();
    sale_update.reset();
    if (isLocked && PriceController::IsSkinOnSale(s_sID)) sale_update = PriceController::GetSkinSaleData(s_sID);
    ShowSale();
}

void MPComponent_Skin_Btn::ShowPrice() {
    const PriceData price = PriceController::GetCharSkinPrice(s_cID, s_sID);
    price_buy.Show(price);
    go_watch_AD->SetActive(price.type == PriceType::AD);
    if (price.type != PriceType::AD) return;
    if (!Ensure(!price.s_adKey.empty(), "_price.s_adKey is null,saleID is {0}", s_sID)) return;
    lbl_AD_remaining->SetText(
        std::to_string(price.i_adCount - PlayerData::Instance().GetCurrentAdCount(price.s_adKey)));
}

void MPComponent_Skin_Btn::ShowSale() {
    const bool isOn = sale_update && PriceController::IsSkinOnSale(sale_update->ID);
    go_sale->SetActive(isOn);
    if (!isOn) return;
    go_sale_mpcoin->SetActive(sale_update->type == SaleType::MPCoin);
    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    const auto left = static_cast<int64_t>(std::max(0.0, sale_update->d_endTime - TimeController::d_currentTime()));
    std::string text = fmt::format("{}hr", left / HOUR % 24);
    if (left > DAY)
        text = fmt::format("{}d", left / DAY);
    else if (left % DAY < HOUR)
        text = fmt::format("{}m", left / MINUTE % 60);
    lbl_sale_time->SetText(text);
}

void MPComponent_Skin_Btn::OnFrame() {
    if (sale_update) ShowSale();
}

void MPComponent_Skin_Btn::Refuse() {
    twn_refused->ResetToBeginning();
    twn_refused->PlayForward();
}
