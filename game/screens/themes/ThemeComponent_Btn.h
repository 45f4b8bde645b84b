#pragma once

#include "engine/base/Event.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/ThemeRecords.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>
#include <string>

// The buttons below the row of cards: select, play, upgrade or buy the theme in the centre. The selector calls one of
// the three Init functions with the actions.
class ThemeComponent_Btn : public Component {
public:
    using Action = std::function<void()>;

    Event<> OnUpgraded;   // an upgrade has been paid
    std::string s_theme;  // set it before each Init
    // False while the next card fades in, because a press would still apply to the previous one.
    bool b_takesPresses = true;

    Ref<GenericMenuViewBtn> btn_select, btn_coin, btn_ticket, btn_back, btn_prev, btn_next;
    Ref<GenericMenuViewBtn> btn_UpgradeTheme, btn_UpgradeThemeInfo;
    Ref<Label> lbl_theme, lbl_theme_desc;  // filled by the selector

    void InitSoon();
    void InitSelect(Action a, bool b_free, const std::string& theme);
    void InitBuy(Action coin, Action ticket);
    void UpdateUpgradeTheme(const std::string& theme, bool levelup);
    void UpgradeTheme();
    void ShowUpgradeRewardInfo();  // toggles the list of upgrade levels
    void ForceClosePopRewardInfo();
    void Bought();

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    enum class State { None, Soon, Owned, Buyable };

    void Show(State state);
    void SetAction(const Ref<GenericMenuViewBtn>& button, Action action);
    void ShowGemPrice();
    void ShowTicketPrice();
    void UpdateDiscount();
    void ShowLevels(int level);

    Ref<SceneObject> go_soon, go_select, go_bought, go_buy, go_expandboard;
    Ref<SceneObject> go_upgrade, go_upgradeRewardInfo, go_upgrade_info, go_max_level, go_levels;
    Ref<Collider> col_levels;  // blocks the buttons below while the list of levels is open
    Ref<Label> lbl_coin, lbl_ticket, label_UpgradeThemeCountNeed, label_UPgradeThemeGem;
    Ref<SceneObject> go_sale_coin, go_sale_ticket, ps_bought;
    Ref<Label> lbl_sale_coin, lbl_saleTimeLimit_coin;
    Ref<UITweenerAnimation> anim;  // owned by the selector

    ThemeDiscountInfo discountInfo_coin;
    Action a_coin, a_ticket;
    State m_state = State::None;
    bool popReward = false, AutoClose = false;
    float showDuration = 0;
};
