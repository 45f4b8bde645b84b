#include "game/screens/themes/ThemeComponent_Btn.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/shell/Utils.h"
#include "game/model/themes/ThemeController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(ThemeComponent_Btn);

namespace {

constexpr const char* PRICE_FORMAT = "N0";

void Switch(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

}  // namespace

void ThemeComponent_Btn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_theme);
    FIELD(btn_select);
    FIELD(btn_coin);
    FIELD(btn_ticket);
    FIELD(btn_back);
    FIELD(btn_prev);
    FIELD(btn_next);
    FIELD(btn_UpgradeTheme);
    FIELD(btn_UpgradeThemeInfo);
    FIELD(lbl_theme);
    FIELD(lbl_theme_desc);
    FIELD(go_soon);
    FIELD(go_select);
    FIELD(go_bought);
    FIELD(go_buy);
    FIELD(go_expandboard);
    FIELD(go_upgrade);
    FIELD(go_upgradeRewardInfo);
    FIELD(go_upgrade_info);
    FIELD(go_max_level);
    FIELD(go_levels);
    FIELD(col_levels);
    FIELD(lbl_coin);
    FIELD(lbl_ticket);
    FIELD(label_UpgradeThemeCountNeed);
    FIELD(label_UPgradeThemeGem);
    FIELD(go_sale_coin);
    FIELD(go_sale_ticket);
    FIELD(ps_bought);
    FIELD(lbl_sale_coin);
    FIELD(lbl_saleTimeLimit_coin);
    FIELD(anim);
    FIELD(popReward);
}

void ThemeComponent_Btn::OnCreate() {
    SetAction(btn_UpgradeTheme, [this] { UpgradeTheme(); });
    SetAction(btn_UpgradeThemeInfo, [this] { ShowUpgradeRewardInfo(); });
}

void ThemeComponent_Btn::OnFirstFrame() { DraveloData::OnFetchFinish.Add(this, &ThemeComponent_Btn::ShowTicketPrice); }

void ThemeComponent_Btn::SetAction(const Ref<GenericMenuViewBtn>& button, Action action) {
    if (!button) return;
    button->SetCallback([this, action = std::move(action)] {
        if (b_takesPresses && action) action();
    });
}

// --- states

void ThemeComponent_Btn::Show(State state) {
    m_state = state;
    ForceClosePopRewardInfo();
    Switch(go_soon, state == State::Soon);
    Switch(go_select, state == State::Owned);
    Switch(go_upgrade, state == State::Owned);
    Switch(go_upgradeRewardInfo, state == State::Owned);
    Switch(go_buy, state == State::Buyable);
    Switch(go_expandboard, state != State::Soon);
    Switch(go_bought, false);
}

void ThemeComponent_Btn::InitSoon() { Show(State::Soon); }

void ThemeComponent_Btn::InitSelect(Action a, bool b_free, const std::string& theme) {
    Show(State::Owned);
    SetAction(btn_select, std::move(a));
    Switch(go_upgrade_info, true);
    Switch(go_max_level, false);

    PlayerData& player = PlayerData::Instance();
    const bool isOwned = !theme.empty() && player.IsThemeUnlocked(theme);
    if (isOwned) {
        VantorController::ReportPreviewTheme(theme, player.RetrieveThemeProperties(theme).level);
        UpdateUpgradeTheme(theme, false);
    }
    if (!b_free) return;
    const bool isTaken = isOwned && !ThemeController::AllThemeUnlocked;
    Switch(go_select, !isTaken);
    Switch(go_bought, isTaken);
    Switch(go_upgrade, false);
    Switch(go_upgradeRewardInfo, false);
    Switch(go_expandboard, false);
}

void ThemeComponent_Btn::InitBuy(Action coin, Action ticket) {
    Show(State::Buyable);
    a_coin = std::move(coin);
    a_ticket = std::move(ticket);
    SetAction(btn_coin, [this] {
        const std::string shown = lbl_coin->Text();
        ShowGemPrice();
        if (lbl_coin->Text() == shown) a_coin();  // if the price has changed, only the label is updated
    });
    SetAction(btn_ticket, a_ticket);
    ShowGemPrice();
    ShowTicketPrice();
    Switch(go_sale_ticket, false);
}

// --- prices

void ThemeComponent_Btn::ShowGemPrice() {
    const bool isOnSale = PriceController::IsThemeOnSale_Coin(s_theme);
    Switch(go_sale_coin, isOnSale);
    lbl_coin->SetText(Format::Number(PriceController::GetThemePrice_Coin(s_theme), PRICE_FORMAT));
    if (!isOnSale) return;
    discountInfo_coin = *PriceController::GetThemeDiscountInfo_Coin(s_theme);
    lbl_sale_coin->SetText(Format::Text("-{0}%", static_cast<int>(discountInfo_coin.f_priceOff_pc)));
    lbl_saleTimeLimit_coin->Object().SetActive(!discountInfo_coin.b_forever);
}

void ThemeComponent_Btn::ShowTicketPrice() {
    if (!lbl_ticket || !PlayerDataController::Instance) return;
    lbl_ticket->SetText(Format::Number(PlayerDataController::Instance->GetConfigThemePriceTicket(), PRICE_FORMAT));
}

// Updates the discount, which can begin or end while the card is visible.
void ThemeComponent_Btn::UpdateDiscount() {
    if (m_state != State::Buyable || !go_sale_coin) return;
    if (!go_sale_coin->IsActiveSelf()) {
        if (PriceController::IsThemeOnSale_Coin(s_theme)) ShowGemPrice();
        return;
    }
    if (discountInfo_coin.b_forever) return;
    const double left = discountInfo_coin.d_to - TimeController::d_currentTime();
    if (left <= 0) return ShowGemPrice();
    lbl_saleTimeLimit_coin->SetText(Tarvik::Utils::TimeLeft(left));
}

void ThemeComponent_Btn::OnFrame() {
    constexpr float READING_SECONDS = 5;  // time to read the upgrade levels
    UpdateDiscount();
    if (!AutoClose) return;
    showDuration += Clock::FrameTime();
    if (showDuration >= READING_SECONDS) ForceClosePopRewardInfo();
}

// --- upgrade levels

void ThemeComponent_Btn::UpdateUpgradeTheme(const std::string& theme, bool levelup) {
    const int level = PlayerData::Instance().RetrieveThemeProperties(theme).level;
    if (const auto* row = ThemeController::ThemeData(level)) {
        label_UpgradeThemeCountNeed->SetText(Format::Number(row->CostNeed, "N0"));
        label_UPgradeThemeGem->SetText("+" + Format::Number(row->Reward, "N0"));
        Switch(go_upgradeRewardInfo, true);
    }
    if (level >= ThemeController::MaxThemeUpgradeLevel()) {
        Switch(go_max_level, true);
        Switch(go_upgrade_info, false);
    }
    ShowLevels(level);
    if (levelup) OnUpgraded();
}

void ThemeComponent_Btn::UpgradeTheme() {
    ThemeController::UpgradeTheme(s_theme, [this](bool levelup) { UpdateUpgradeTheme(s_theme, levelup); });
}

void ThemeComponent_Btn::ShowLevels(int level) {
    if (!go_levels) return;
    int place = 0;
    for (const SceneObject* cell : go_levels->Children()) {
        const auto* row = ThemeController::ThemeData(place);
        cell->Find("Gems")->Get<Label>()->SetText(row ? "+" + Format::Number(row->Reward, "N0") : "");
        cell->Find("Present")->SetActive(place++ == level);
    }
}

void ThemeComponent_Btn::ShowUpgradeRewardInfo() {
    if (popReward) return ForceClosePopRewardInfo();
    popReward = AutoClose = true;
    showDuration = 0;
    if (col_levels) col_levels->SetEnabled(true);
    anim->Play("showMergeDesc");
}

void ThemeComponent_Btn::ForceClosePopRewardInfo() {
    AutoClose = false;
    showDuration = 0;
    if (!std::exchange(popReward, false)) return;
    if (col_levels) col_levels->SetEnabled(false);
    anim->Stop("showMergeDesc");
    if (!anim->IsPlaying("closeMergeDesc")) anim->Play("closeMergeDesc");
}

void ThemeComponent_Btn::Bought() {
    if (m_state == State::Soon || m_state == State::Owned || !ps_bought) return;
    Sequence().AppendInterval(0.5).AppendCallback([this] { Tarvik::Utils::PlayPS(*ps_bought); }).SetTarget(this);
}
