#include "game/screens/stages/StageInfoDesc.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/session/GameController.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"
#include "game/ui/UIButtonColors.h"

REGISTER_COMPONENT(StageInfoDescBtn);
REGISTER_COMPONENT(StageInfoDescController);

// --- the flying goal

void StageInfoDescBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(type);
}

void StageInfoDescBtn::OnCreate() {
    if (auto* button = Object().Get<ButtonColorsBase>()) {
        button->SetCallback([this] {
            if (StageInfoDescController::Instance) StageInfoDescController::Instance->clicked(*this);
        });
    }
}

// Changes its depth: above the dark background, and back.
void StageInfoDescBtn::ChangeDepth(int by) {
    for (Widget* widget : Object().GetAllInChildren<Widget>(true)) widget->SetDepth(widget->Depth() + by);
}

void StageInfoDescBtn::toDialog(Vec3 place, float scale) {
    constexpr float SECONDS = 0.25f;
    if (std::exchange(b_isInDialog, true)) return;
    ChangeDepth(160);
    v3_home = Object().LocalPosition();
    TweenPosition::Begin(Object(), SECONDS, Object().Parent()->PointToLocal(place));
    TweenScale::Begin(Object(), SECONDS, Vec3{scale, scale, 1});
}

void StageInfoDescBtn::RepositionInDialog(Vec3 place, float scale) {
    const auto* flight = Object().Get<TweenPosition>();
    if (!b_isInDialog || (flight && flight->IsActiveAndEnabled())) return;
    Object().SetPosition(place);
    Object().SetLocalScale(scale);
}

void StageInfoDescBtn::toInfo() {
    constexpr float SECONDS = 0.2f;
    if (!std::exchange(b_isInDialog, false)) return;
    ChangeDepth(-160);
    TweenPosition::Begin(Object(), SECONDS, v3_home);
    TweenScale::Begin(Object(), SECONDS, Vec3{1, 1, 1});
}

// --- the description

void StageInfoDescController::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_desc);
    FIELD(t_buildingTarget);
    FIELD(btn_close);
}

void StageInfoDescController::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    btn_close->SetCallback([this] { clickedClose(); });
}

// Allowed during the game and on the card, but not on the result or during animations.
bool StageInfoDescController::CanOpen() const {
    const KeshStageGameComponent* stage = KeshStageGameComponent::Instance;
    if (!stage || !UIController::Instance || !GameController::Instance) return false;  // a theme change is in progress
    const UIView view = UIController::Instance->currentViewEnum();
    const bool isRead =
        (stage->ShowInfoPanel && view == UIView::Kesh_Stage) || (stage->isEnterStage && view == UIView::Game);
    return isRead && !isShowing() && !isTweening() && !GameController::Instance->MaskAllUIEvent();
}

void StageInfoDescController::clicked(StageInfoDescBtn& btn) {
    if (!UiCamera::CurrentPress().CanMean(d_changed, false)) return;  // of a burst that has opened or closed it
    if (isShowing()) return btn_close->OnClick();                     // the described goal is in front of it
    if (!CanOpen()) return;
    d_changed = Clock::UnscaledGameTime();
    AudioSet::playGenericSFX();
    KeshStageGameComponent::Instance->OperateOnceAny();  // this touch is what the guiding finger asks for
    VantorController::ReportEnterStageClick("4", KeshStageGameComponent::Instance->GetEnterStageSourceType());
    OnStageInfoDescShow();
    _currentStageInfoBtn = &btn;
    const auto* item = btn.Object().Get<TargetTextureItem>();
    btn.toDialog(t_buildingTarget->Position(), DialogScale(btn));
    lbl_desc->SetText(
        item ? BuildingConfig(*item)
             : Texts::Get(btn.type == StageInfoDescType::Time ? "stage_info_timelimit" : "stage_info_score"));
    FadeAnimation();
    UIController::Instance->AddViewOnTop(UIView::Kesh_Describe);
}

float StageInfoDescController::DialogScale(const StageInfoDescBtn& btn) {
    const KeshStagePanelUI& panel = *KeshStageGameComponent::Instance->stagePanelUI;
    const float shrunk = panel.ItemScale() * panel.Object().Parent()->LocalScale().x;
    return btn.Object().Get<TargetTextureItem>() ? 1.7f / shrunk : 1;
}

void StageInfoDescController::OnLateFrame() {
    GenericMenuViewComponent::OnLateFrame();
    if (isShowing() && _currentStageInfoBtn)
        _currentStageInfoBtn->RepositionInDialog(t_buildingTarget->Position(), DialogScale(*_currentStageInfoBtn));
}

void StageInfoDescController::clickedClose() {
    if (!isShowing() || isTweening()) return;
    d_changed = Clock::UnscaledGameTime();
    OnStageInfoDescClose();
    if (_currentStageInfoBtn) _currentStageInfoBtn->toInfo();
    OpenAnimation();
    UIController::Instance->RemoveAllViews(UIView::Kesh_Describe);
}

void StageInfoDescController::FadeAnimation() {
    if (TopComponent::Instance) TopComponent::Instance->PlayFadeCloseAnim();
    if (GameComponent::Instance) GameComponent::Instance->PlayCloseFadeAnim();
}

void StageInfoDescController::OpenAnimation() {
    if (TopComponent::Instance) TopComponent::Instance->PlayOpenAnim();
    if (GameComponent::Instance) GameComponent::Instance->PlayOpenAnim();
}

// --- its text

std::string StageInfoDescController::BuildingConfig(const TargetTextureItem& item) {
    if (!item.IsIce() && item.Total() == 1) return Format::Text(Texts::Get("stage_info_merge"), item.Level());
    const char* key = item.IsIce() ? "stage_info_fozen_x" : "stage_info_merge_x";
    return SpecificOperationByLanguage(Format::Text(Texts::Get(key), item.Total(), item.Level()), Texts::Language());
}

std::string StageInfoDescController::SpecificOperationByLanguage(std::string text, std::string_view language) {
    if (language == "korean" || language == "japanese") std::erase(text, ' ');
    if (!language.ends_with("chinese")) return text;
    constexpr std::string_view MEASURE = "座";
    const size_t measure = text.find(MEASURE);
    if (measure != text.npos) text.insert(measure + MEASURE.size(), 1, '\n');
    return text;
}
