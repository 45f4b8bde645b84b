#include "game/screens/stages/KeshGiftComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/StageNotices.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"

REGISTER_COMPONENT(KeshGiftComponent);

namespace {

constexpr std::string_view DIAMOND = "diamond", TICKET = "ticket", HEART = "heart";

int TicketPrice() { return PlayerDataController::Instance->GetConfigThemePriceTicket(); }

}  // namespace

void KeshGiftComponent::Row::Bind(Binder& binder) {
    FIELD(go);
    FIELD(sparks);
    FIELD(start);
    FIELD(icon);
    FIELD(label);
    FIELD(lbl);
    FIELD(trail);
}

void KeshGiftComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_Gift);
    FIELD(go_Gift_Reward);
    FIELD(go_morestage);
    FIELD(btn_gift_back);
    FIELD(btn_nextstage);
    FIELD(diamond);
    FIELD(ticket);
    FIELD(heart);
}

void KeshGiftComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    btn_gift_back->SetCallback([this] { Leave(); });
    btn_nextstage->SetCallback([] {
        AudioSet::playGenericSFX();
        UIController::Instance->RemoveAllViews(UIView::Kesh_Gift);
        StageDirector::Instance->GoToNextStage();
        AdsController::AddStageNormalGift(GameController::Instance->GetLastLevelId());
    });
}

void KeshGiftComponent::OnFirstFrame() {
    GenericMenuViewComponent::OnFirstFrame();
    m_picker.ReadTable();
    const KeshStageGameComponent* stage = KeshStageGameComponent::Instance;
    const bool canBeChosen = stage && stage->isSucceed;
    if (!canBeChosen) GivePendingGift();  // the program was closed before the player could choose
}

void KeshGiftComponent::GivePendingGift() {
    const PlayerData& player = PlayerData::Instance();
    if (player.i_owedGift == 0) return;
    _curStage = player.i_owedGift;
    m_picker.PickGifts(false, _curStage, player.i_owedGiftAttempts);
    GiveAll(player.i_owedGiftAttempts);
}

void KeshGiftComponent::GiveAll(int times) {
    const PlayerData::SaveBatch together;
    PlayerData::Instance().i_owedGift = 0;
    for (const Result& goods : m_picker._Result) {
        if (goods.selected) Give(goods, times);
    }
    PlayerData::SaveAndWrite();
}

void KeshGiftComponent::Leave() {
    AudioSet::playGenericSFX();
    UIController::Instance->RemoveAllViews(UIView::Kesh_Gift);
    KeshStageGameComponent::Instance->CloseStage();
}

// Works like the "Back" button, but only once a button is visible: before that, a notice about tickets may follow.
void KeshGiftComponent::OnBack() {
    if (btn_nextstage->Object().IsActiveInHierarchy() || btn_gift_back->Object().IsActiveInHierarchy()) Leave();
}

void KeshGiftComponent::OnEnter() {
    for (const auto& button : {btn_nextstage, btn_gift_back}) {
        if (button->Object().IsActiveInHierarchy()) return button->clicked();
    }
}

// Shows the final counter values if the player doesn't wait for the animation.
void KeshGiftComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    Timelines::Kill(this);
}

void KeshGiftComponent::Open(int curStage, int maxStage, bool isReward, int times, bool isNormalGift, bool leadsBack) {
    b_leadsBack = leadsBack;
    Init(curStage, maxStage, isReward, times, isNormalGift);
    PopupManager::Instance->PushPopup(UIView::Kesh_Gift);
}

void KeshGiftComponent::Init(int curStage, int maxStage, bool isReward, int times, bool /*isNormalGift*/) {
    _curStage = curStage;
    _maxStage = maxStage;
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->On();  // of the stage's theme
    go_Gift->SetActive(!isReward);
    go_Gift_Reward->SetActive(isReward);
    m_picker.PickGifts(isReward, curStage, times);
    {
        const PlayerData::SaveBatch together;
        GiveAll(times);
        ++PlayerData::Instance().stageTimes;
        calculateTicketShow();
        PlayerData::Save();
    }
    AchievementController::Instance->Add(AchievementController::s_s_num, 1, true);
    calculatePosition();
    anim->Play("openGift");
    constexpr double SOUND_DELAY = 1;
    Sequence().SetTarget(this).AppendInterval(SOUND_DELAY).AppendCallback([] { AudioSet::playSFX("got_new_item"); });
    FlurryController::LogTimedEvent("stage_success", "success", isReward ? "ads" : "normal");
}

// --- rewards

KeshGiftComponent::Row* KeshGiftComponent::RowOf(std::string_view name) {
    return name == DIAMOND ? &diamond : name == TICKET ? &ticket : name == HEART ? &heart : nullptr;
}

void KeshGiftComponent::Give(const Result& goods, int times) const {
    PlayerDataController& player = *PlayerDataController::Instance;
    if (goods.name == DIAMOND) {
        Purse::Give({.i_gems = goods.number}, Purse::Saving::ByCaller);
        VantorController::ReportStageReward(_curStage, times, "1", goods.number);
    } else if (goods.name == TICKET) {
        Purse::Give({.i_tickets = goods.number}, Purse::Saving::ByCaller);
        VantorController::ReportStageReward(_curStage, times, "2", goods.number);
    } else if (goods.name == HEART) {
        player.GainHeart(goods.number, false);
        VantorController::ReportStageReward(_curStage, times, "3", goods.number);
    }
}

CounterKind KeshGiftComponent::CounterOf(std::string_view name) {
    return name == DIAMOND ? CounterKind::Gems : name == TICKET ? CounterKind::Tickets : CounterKind::Hearts;
}

// The rows are distributed evenly around the centre, the first one at the bottom.
void KeshGiftComponent::calculatePosition() {
    static constexpr std::array<std::array<float, 3>, 4> ROW_POSITIONS{{{}, {0}, {-100, 100}, {-150, 0, 150}}};
    for (const Row* row : {&diamond, &ticket, &heart}) row->go->SetActive(false);
    const auto& places = ROW_POSITIONS[static_cast<size_t>(m_picker.Count())];
    size_t next = 0;
    for (const Result& goods : m_picker._Result) {
        if (!goods.selected) continue;
        const float y = places[next++];
        if (Row* row = RowOf(goods.name)) AnimateRow(*row, goods, y);
    }
}

void KeshGiftComponent::AnimateRow(Row& row, const Result& goods, float y) {
    constexpr float ICON_X = -100, AMOUNT_X = 40;
    row.go->SetActive(true);
    row.sparks->SetActive(true);
    row.start->SetLocalPosition({ICON_X, y, 0});
    row.lbl->SetText("+ " + Format::Number(goods.number, "N0"));
    row.icon->from = row.label->from = {0, y, 0};
    row.icon->to = {ICON_X, y, 0};
    row.label->to = {AMOUNT_X, y, 0};
    const double delay = goods.name == DIAMOND ? 2.45 : goods.name == TICKET ? 2.2 : 1.95;
    Sequence().SetTarget(this).AppendInterval(delay).AppendCallback(
        [this, name = goods.name, held = Delivery(CounterOf(goods.name))] { Fly(name, held); });
}

void KeshGiftComponent::Fly(const std::string& name, const Delivery& goods) {
    const TopBarBaseController& strip = *TopBarBaseController::Instance;
    const Vec3 to = name == DIAMOND  ? strip.trans_diamond->Position()
                    : name == TICKET ? strip.trans_ticket->Position()
                                     : strip.GetHeartTrailPosition(strip.hearts->ShownNumber());
    const Row& row = *RowOf(name);
    row.trail->Play(row.start->Position(), to, [this, name, goods] {
        goods.Land();
        Land(name);
    });
}

void KeshGiftComponent::Land(const std::string& name) {
    RowOf(name)->sparks->SetActive(false);
    if (name != TICKET) return;
    constexpr double END_DELAY = 0.4;
    Sequence().SetTarget(this).AppendInterval(END_DELAY).AppendCallback([this] { playFinished(); });
}

// --- notices about tickets, then the buttons

void KeshGiftComponent::calculateTicketShow() {
    PlayerData& player = PlayerData::Instance();
    const bool hasTicket = m_picker.Has(TICKET);
    const bool isEnough = player.i_Ticket >= TicketPrice();
    isFirstShow = !player.b_showTicket && hasTicket;
    isBuyTicketShow = isFirstShow && isEnough;
    if (isFirstShow) {
        player.b_showTicket = true;
    } else if (!player.b_buyTicket && isEnough) {
        player.b_buyTicket = true;
        isBuyTicketShow = hasTicket;
    }
    if (!isFirstShow && !isBuyTicketShow) return showRewardPanel();
    for (const auto& button : {btn_gift_back, btn_nextstage}) button->Object().SetActive(false);
    go_morestage->SetActive(false);
}

void KeshGiftComponent::playFinished() {
    if (!isFirstShow && !isBuyTicketShow) return;
    if (!ThemeController::IsUnlockAllTheme()) {
        if (isFirstShow) {
            VantorController::ReportStageTicketShow("1");
            KeshTicketComponent::Instance->Init(true, false, TicketPrice());
        }
        if (isBuyTicketShow) {
            KeshTicketComponent::Instance->Init(false, true, TicketPrice());
            VantorController::ReportStageTicketShow("2");
        }
    }
    showRewardPanel();
}

void KeshGiftComponent::showRewardPanel() {
    const bool isLast = _curStage == _maxStage;
    btn_nextstage->Object().SetActive(!isLast && !b_leadsBack);
    btn_gift_back->Object().SetActive(isLast || b_leadsBack);
    go_morestage->SetActive(isLast);
}
