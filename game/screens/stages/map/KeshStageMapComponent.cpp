/*
 * Runs the stage map from opening to leaving. OnBeginShow resets the view, wires the buttons and
 * scrolls to a stage; after that, OnFrame counts the visible time and OnLateFrame keeps the
 * objects in sight active. A trip to the globe doesn't close the map: it is faded out, and faded
 * in again when the globe's camera reports the distant view. The stage of the last visit is kept
 * in the preferences, and comparing it with the current one decides where to scroll. Hiding,
 * pausing and quitting report the visible time and restart the count.
 */
#include "game/screens/stages/map/KeshStageMapComponent.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/widgets/Panel.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/ui/MyAnimationCurvePreset.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(KeshStageMapComponent);

namespace {

constexpr const char* LAST_INDEX_KEY = "StageMapLastIndex";  // preference

// Events also arrive while another view covers the map; handlers that must not react then ask here
// first.
bool IsOnTop() { return UIController::Instance && UIController::Instance->currentView() == "Kesh_StageMap"; }

}  // namespace

void KeshStageMapComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(prefab_StageItem);
    FIELD(parent_stageitem);
    FIELD(lineParent);
    FIELD(parent_scenery);
    FIELD(go_stage);
    FIELD(btn_back);
    FIELD(btn_earth);
    FIELD(go_earth_lock);
    FIELD(go_earth_notify);
    FIELD(go_earth_upgrateNotify);
    FIELD(tweener_earth_upgrade);
    FIELD(congratulation);
    FIELD(go_congratulation);
    FIELD(congTweenTransOpen);
    FIELD(congTweenTransClose);
    FIELD(showingCongratulation, {.readOnly = true});
    FIELD(lastSelectIndex, {.readOnly = true});
}

int KeshStageMapComponent::GetCurIndex() {
    // The result is a valid stage from 1 to the stage count, so index - 1 can be used on the full
    // list of items. An id of 0 gives stage 1, and an id past the end gives the last stage.
    return std::clamp(GameController::Instance->GetLastLevelId(), 1, GetStageCount());
}
int KeshStageMapComponent::LastCurIndex() { return Preferences::Int(LAST_INDEX_KEY, 1); }
int KeshStageMapComponent::GetStageCount() { return LevelModeProcess::LevelMaxCount; }

// --- lifetime

void KeshStageMapComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    if (congratulation) {
        onInitGlobalUI.Add(congratulation.Get(), &KeshStageMapCongratulation::OnInitGlobalUI);
        congratulation->OnGo = [this](const std::string& country) { FlyTo(country); };
    }
    if (!go_stage) return;
    stageTweenPos = go_stage->Get<TweenPosition>();
    scroll = go_stage->Get<ScrollView>();
    // A touch stops the automatic scrolling.
    if (scroll && stageTweenPos) scroll->onDragStarted.Add([this] { stageTweenPos->SetEnabled(false); });
}

void KeshStageMapComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    GeoCamController::OnGeoCamSwitchDistantView.Add(this, &KeshStageMapComponent::OnGeoCamSwitchDistantView);
    Listen(UIController::OnBeginShowEarth, &KeshStageMapComponent::OnBeginShowEarth);
    Listen(UIViews::OnFinishedHideView, &KeshStageMapComponent::OnFinishedHideView);
}

void KeshStageMapComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) duration += Clock::FrameTime();
}

void KeshStageMapComponent::OnLateFrame() {
    // Checked continually, since both the tween and the player's dragging move the road.
    if (isShowing()) ShowPiecesInSight();
}

// --- opening

void KeshStageMapComponent::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    anim->Reset("congratulation", false);
    go_congratulation->SetActive(false);
    if (TopComponent::Instance) TopComponent::Instance->FitPositionOfRightTopUI();
    UpdateUI();
    if (Ensure(btn_back, "KeshStageComponent.btn_back is null"))
        btn_back->SetCallback([] { UIController::Instance->Back_StageMap(); });
    if (Ensure(btn_earth, "btn_earth is null"))
        btn_earth->SetCallback([] { UIController::Instance->StageMap2Earth(""); });
    UpdateNewStageAnim();
    UpdateEarthLock();
    FillKeyboardMenu();
}

void KeshStageMapComponent::FillKeyboardMenu() {
    // The menu depends on the flag at the time of the call and has to be filled again when the
    // flag changes.
    if (showingCongratulation)
        m_keys.Refill({congratulation->btn_go, congratulation->btn_close}, KeyboardMatrix::Both());
    else
        m_keys.Refill({btn_back, btn_earth}, KeyboardMatrix::Vertical());
}

// The road covers the whole screen, so the landscape behind it isn't rendered.
void KeshStageMapComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->Off();
}

void KeshStageMapComponent::UpdateEarthLock() {
    const bool isOpen = UIController::Instance->CanShowEarth();
    if (go_earth_lock) go_earth_lock->SetActive(!isOpen);
    if (isOpen) VantorController::ReportWorldEnterShow("3");
}

// Scrolls along the road to the player's stage.
void KeshStageMapComponent::UpdateNewStageAnim() {
    constexpr float targetDistance = 1300, FIRST_ROW_Y = 300, ROW_HEIGHT = 230;
    constexpr int STAGES_PER_ROW = 3, MIN_STAGE = 4, MAX_STAGE = 207;
    const int last = LastCurIndex(), cur = GetCurIndex();
    // A changed stage takes precedence. Otherwise the map returns to the stage whose card was
    // opened last, or, if there is none in this session, to the stored one.
    if (last != cur)
        lastSelectIndex = cur;
    else if (lastSelectIndex == -1)
        lastSelectIndex = last;
    // Whole division: stage 10 gives row 3 and d = 690, so the tween runs from y = 910 to y =
    // -390. The limits make stages 1 to 5 share row 1 and stop the scrolling at row 69.
    const int row = std::clamp(lastSelectIndex, MIN_STAGE, MAX_STAGE) / STAGES_PER_ROW;
    const float d = static_cast<float>(row) * ROW_HEIGHT;

    // Leftover momentum from a drag would work against the tween.
    if (scroll) scroll->StopMoving();
    stageTweenPos->from = {0, FIRST_ROW_Y + targetDistance - d, 0};
    stageTweenPos->to = {0, FIRST_ROW_Y - d, 0};
    stageTweenPos->animationCurve = MyAnimationTool::MyAnimationCurvePreset::Get("ease out");
    Tarvik::Utils::ResetAndPlay(*stageTweenPos, true);  // not part of the animation "open", which ends earlier
    // The clip offset is the negative of the tween's end, 390 for stage 10, so that the clipped
    // window matches the road where it comes to rest.
    if (auto* panel = go_stage->Get<Panel>()) panel->SetClipOffset({panel->ClipOffset().x, d - FIRST_ROW_Y});
    for (const Ref<UIStageItem>& item : items) item->SetTweenStageMapTime(last != cur);
    // Written after the comparisons above; stored earlier, the new stage would be lost for the
    // next opening or seem already visited.
    Preferences::SetInt(LAST_INDEX_KEY, cur);
    ShowPiecesInSight();
}

// --- leaving

void KeshStageMapComponent::OnBack() {
    // While the congratulation is open, Back closes it and leaves the map open.
    if (showingCongratulation) return congratulation->DoClose();
    UIController::Instance->Back_StageMap();
}

// If no button is selected, Enter opens the current stage.
void KeshStageMapComponent::OnEnter() {
    if (showingCongratulation || m_keys.i_selected >= 0) return m_keys.PressMain();
    // Stages count from 1, items from 0. The list is empty until the stages have been built.
    if (!items.empty()) items[static_cast<size_t>(GetCurIndex()) - 1]->OnClick();
}

void KeshStageMapComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    ReportModeDuration();
}

void KeshStageMapComponent::OpenStage(int stage) {
    if (!IsOnTop()) return;
    AudioSet::playGenericSFX();
    StageDirector::Instance->NextStage(stage, GetCurIndex());
    // Remembered so that the next opening scrolls back to this stage, unless the current stage has
    // changed by then.
    lastSelectIndex = stage;
}

// Flies to the new building on the world map. The congratulation is hidden now and closed when the player returns.
void KeshStageMapComponent::FlyTo(const std::string& country) {
    UIController::Instance->StageMap2Earth(country);
    // If the globe is still locked, the player stays on the map and the congratulation must remain
    // visible.
    if (UIController::Instance->CanShowEarth()) FadeOut();
}

void KeshStageMapComponent::OnBeginShowEarth() {
    if (IsOnTop()) FadeOut();
}

// The object is switched off when the fade ends, but showingCongratulation stays set.
// OnGeoCamSwitchDistantView needs it to know that the congratulation still has to be closed.
void KeshStageMapComponent::FadeOut() {
    anim->Stop("fadein");
    anim->Play("fadeout", true, [this] { go_congratulation->SetActive(false); });
}

// Handles the return from the globe. The congratulation was already faded out, so it is closed
// without animation; with none pending, the map is just updated.
void KeshStageMapComponent::OnGeoCamSwitchDistantView(bool isDistant) {
    if (!isDistant || !isShowing()) return;
    if (showingCongratulation)
        CloseCongratulation(false);
    else
        UpdateUI();
    anim->Stop("fadeout");
    anim->Play("fadein");
}

void KeshStageMapComponent::OnFinishedHideView(UIView view) {
    if (view != UIView::Kesh_WorldMapPanel || !IsOnTop()) return;
    // The map is in front again without a new OnBeginShow, so the visible entrance to the world is
    // reported here too.
    if (UIController::Instance->CanShowEarth()) VantorController::ReportWorldEnterShow("3");
}

// --- analytics

void KeshStageMapComponent::OnPause(bool /*paused*/) { ReportModeDuration(); }

void KeshStageMapComponent::ReportModeDuration() {
    // A second or less isn't reported, and fractions are dropped: 12.7 is sent as 12. Clearing the
    // count afterwards keeps a pause followed by hiding from reporting the same time twice.
    if (duration > 1) VantorController::Report_mode_duration("2", "3", static_cast<int>(duration));
    duration = 0;
}
