#include "game/screens/TopBarBaseController.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/StartOffer.h"

REGISTER_COMPONENT(TopBarBaseController);

namespace {

void ShowBar(const Ref<SceneObject>& object, bool on) {
    constexpr float FADE_SECONDS = 0.25f;
    if (!object || object->IsActiveSelf() == on) return;
    object->SetActive(on);
    if (!on) return;
    TweenAlpha::Begin(*object, 0, 0);
    TweenAlpha::Begin(*object, FADE_SECONDS, 1);
}

}  // namespace

void TopBarBaseController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_flightTicket);
    FIELD(lbl_diamonds);
    FIELD(lbl_multiHeart);
    FIELD(hearts);
    FIELD(gems);
    FIELD(tickets);
    FIELD(lbl_HeartTime);
    FIELD(parent_Topbar);
    FIELD(lbl_curve);
    FIELD(heartRight);
    FIELD(heartGrid);
    FIELD(btn_addDiamond);
    FIELD(btn_addHeart);
    FIELD(twn_sharedTopBar);
    FIELD(trans_diamond);
    FIELD(trans_ticket);
    FIELD(trans_heartMulti);
    FIELD(view_canGotoShop);
    binder.Method("UpdateDiamonds", this, &TopBarBaseController::UpdateDiamonds);
    binder.Method("UpdateTicket", this, &TopBarBaseController::UpdateTicket);
    binder.Method("RefreshTopUIData", this, &TopBarBaseController::RefreshTopUIData);
}

void TopBarBaseController::OnFirstFrame() {
    Listen(UIViews::OnAddedView, &TopBarBaseController::OnViewChange);
    Listen(UIViews::OnRemovedView, &TopBarBaseController::OnViewChange);
    PlayerDataController::OnHeartsChanged.Add(this, [this] { UpdateHeart(false); });
    for (const Ref<Counter>& counter : {gems, tickets})
        counter->OnLanded.Add(this, [this, label = counter->Object().Get<Label>()] { PlayJumpAnim(*label); });
    if (btn_addDiamond) btn_addDiamond->SetCallback([this] { ViewToDiamondShop(); });
    if (btn_addHeart) btn_addHeart->SetCallback([this] { ViewToHeartShop(); });
}

void TopBarBaseController::OnFrame() {
    for (const auto& button : {btn_addDiamond, btn_addHeart}) {
        if (button) button->SetPressable(canGoToShop() && !ShopTarget::b_isOpen);
    }
    const PlayerDataController* player = PlayerDataController::Instance;
    const bool isOverdue = player && player->GetNextHeartInterval() < 0;  // the computer slept: a heart follows at once
    if (!player || !lbl_HeartTime || isOverdue) return;
    if (!player->isHeartFull())
        lbl_HeartTime->SetText(player->GetNextHeartIntervalFormat());
    else if (!hearts->IsMoving())  // new hearts have arrived
        lbl_HeartTime->SetText("--:--");
}

// --- counters

void TopBarBaseController::RefreshTopUIData() {
    for (const Ref<Counter>& counter : {hearts, gems, tickets}) counter->ShowNow();
}

void TopBarBaseController::UpdateHeart(bool /*playAnim*/) { hearts->ShowNow(); }

void TopBarBaseController::UpdateDiamonds(bool playAnim) {
    if (gems->ShowNow() && playAnim) PlayJumpAnim(*lbl_diamonds);
}

void TopBarBaseController::UpdateTicket(bool playAnim) {
    tickets->ShowNow();
    if (playAnim) PlayJumpAnim(*lbl_flightTicket);
}

// Finishes a running animation first, because the label would otherwise keep its intermediate size.
void TopBarBaseController::PlayJumpAnim(Label& label) {
    constexpr float JUMP_HEIGHT = 20;
    constexpr double JUMP_SECONDS = 0.3;
    Timelines::Complete(&label);
    SceneObject& object = label.Object();
    const Vec3 rest = object.LocalPosition();
    const auto rise = [&object, rest](float height) { object.SetLocalPosition(rest + Vec3{0, height, 0}); };
    Sequence()
        .Append(Tween::Float(0, JUMP_HEIGHT, JUMP_SECONDS, rise).SetEase(lbl_curve))
        .AppendCallback([&object, rest] { object.SetLocalPosition(rest); })
        .SetTarget(&label);
}

Vec3 TopBarBaseController::GetHeartTrailPosition(int index) const {
    const SceneObject* place =
        heartGrid && index < heartGrid->Object().ChildCount() ? heartGrid->Item(index) : trans_heartMulti.Get();
    return place ? place->Position() : Object().Position();
}

// --- views

void TopBarBaseController::HideTopBar() { ShowBar(parent_Topbar, false); }

void TopBarBaseController::ShowTopBar() { ShowBar(parent_Topbar, true); }

void TopBarBaseController::ConfigFromView() {
    UIController* director = UIController::Instance;
    if (!director || director->currentView().empty()) return;
    const UIView view = director->currentViewEnum();
    const UIView place = IsGamePlayed(view) ? UIView::Game : view;
    _canGoShop = std::ranges::find(view_canGotoShop, place) != view_canGotoShop.end();

    GameController* session = GameController::Instance;
    if (!session) return;
    const std::string_view name = NamesOf(view)[view];
    if (view == UIView::Start && !session->IsLevelMode()) session->SetGameMode(GameMode::Normal);
    if (name.starts_with("MP") || name.starts_with("Surv")) session->SetGameMode(GameMode::Survival);

    const bool isShop = director->viewController->ContainsView("IAP");  // even below its questions
    const bool isHidden = session->m_mode == GameMode::Survival && !isShop;
    ShowBar(parent_Topbar, !isHidden);
}

// --- opening the shop

bool TopBarBaseController::canGoToShop() const {
    if (WorldMapState::yieldOpening) return false;
    return _canGoShop || OnMayOpenShop();
}

std::string TopBarBaseController::GetTopViewSourceType() const {
    const std::string view = UIController::Instance ? UIController::Instance->currentView() : "";
    return view == "Kesh_StageMap" ? "1" : view == "Game" ? "2" : view == "Kesh_Gift" ? "3" : "";
}

void TopBarBaseController::OpenShop(ShopTarget::EnumScroll page) {
    AudioSet::playGenericSFX();
    if (!canGoToShop() || WorldMapState::IsGeoTweening()) return;
    const GameController* session = GameController::Instance;
    if (session && session->MaskAllUIEvent()) return;
    UIController& director = *UIController::Instance;

    const std::string source = GetTopViewSourceType();
    if (session && session->IsLevelMode()) {
        VantorController::ReportStageTopClick(page == ShopTarget::EnumScroll::heart ? "2" : "1", source);
    }
    if (source == "1") VantorController::SetCurtBuyHeartSource("2");
    if (source == "2") VantorController::SetCurtBuyHeartSource("3");
    director.OpenShop(page);
}

// --- times

std::string TopBarBaseController::GetTime(int64_t seconds) {
    const auto twoDigits = [](int64_t number) { return (number <= 9 ? "0" : "") + Format::Number(number); };
    return twoDigits(std::max<int64_t>(seconds / 60, 0)) + ":" + twoDigits(seconds % 60);
}

std::string TopBarBaseController::GetConfigTime() const {
    const PlayerDataController* player = PlayerDataController::Instance;
    return GetTime(player ? player->GetConfigTimeForOneHeart() : PlayerDataController::ReadHeartSeconds());
}
