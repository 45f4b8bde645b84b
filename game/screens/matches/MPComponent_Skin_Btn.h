#pragma once

#include "game/records/SaleData.h"
#include "game/screens/matches/CharacterPlates.h"

#include <optional>

// One set of clothes in the row: what it costs while it is chosen and not yet owned, and how long a sale lasts.
class MPComponent_Skin_Btn : public Component {
public:
    using Action = std::function<void()>;

    Ref<TextureWidget> tex_char;
    Ref<SceneObject> go_buy, go_watch_AD;
    CharacterPlates::PriceTag price_buy;
    Ref<Label> lbl_AD_remaining;
    Ref<SceneObject> go_sale, go_sale_mpcoin;
    Ref<Label> lbl_sale_time;
    Ref<SceneObject> go_selected;
    Ref<GenericMenuViewBtn> btn_select, btn_buy, btn_buy_coin, btn_ad;
    Ref<UITweener> twn_refused;  // shakes the price: it must be paid first
    std::string s_cID, s_sID;

    void Init(const std::string& cID, const std::string& sID, bool selected, const Action& select, const Action& buy,
              const Action& ad);
    void Refresh(bool selected);
    void UnlockedSkin() { Refresh(true); }
    void Refuse();  // "Go" leads nowhere with clothes that must be paid first

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowPrice();
    void ShowSale();

    std::optional<SaleData> sale_update;
};
