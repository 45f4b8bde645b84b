#pragma once

#include "game/records/SaleData.h"
#include "game/screens/matches/CharacterPlates.h"

#include <optional>

// One skin in the list. Shows whether the player owns it, its price while it is selected and not owned, and the
// remaining time of a sale.
class MPComponent_Skin_Btn : public Component {
public:
    using Action = std::function<void()>;

    Ref<TextureWidget> tex_char;
    Ref<SceneObject> go_lock, go_owned, go_buy, go_watch_AD;
    CharacterPlates::PriceTag price_buy;
    Ref<Label> lbl_AD_remaining;
    Ref<SceneObject> go_sale, go_sale_mpcoin;
    Ref<Label> lbl_sale_time;
    Ref<SceneObject> go_selected;
    Ref<GenericMenuViewBtn> btn_select, btn_buy, btn_buy_coin, btn_ad;
    Ref<UITweener> twn_refused;  // shakes the price when the skin has to be bought first
    std::string s_cID, s_sID;

    void Init(const std::string& cID, const std::string& sID, bool selected, const Action& select, const Action& buy,
              const Action& ad);
    void Refresh(bool selected);
    void UnlockedSkin() { Refresh(true); }
    void Refuse();  // called when the player presses "Go" with a skin that they don't own

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowPrice();
    void ShowSale();

    std::optional<SaleData> sale_update;
};
