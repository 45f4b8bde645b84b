#include "game/ui/GenericMenuViewBtn.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/sound/AudioSet.h"
#include "game/ui/GenericMenuViewComponent.h"

REGISTER_COMPONENT(GenericMenuViewBtn);
REGISTER_COMPONENT(GenericMenuViewBackBtn);

void GenericMenuViewBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(menuViewBtnType);
    FIELD(belongMenuView);
    FIELD(comp_belong);
    FIELD(b_dontPlayGenericSfx);
    FIELD(b_ignoresSecondTap);
    FIELD(b_isHarmless);
    FIELD(b_canRepeat);
    FIELD(s_sfx);
    binder.Method("OnClick", this, &GenericMenuViewBtn::OnClick);
    binder.Method("clicked", this, &GenericMenuViewBtn::clicked);
}

void GenericMenuViewBtn::OnEnable() { d_unchangedSince = UiPress::TimeOfChange(); }

void GenericMenuViewBtn::OnFirstFrame() {
    if (!comp_belong) comp_belong = Object().GetInParents<GenericMenuViewComponent>();
    if (!comp_belong) Log::Error("cannot find parent comp {}{}", menuViewBtnType, Object().Name());
    if (!b_ignoresSecondTap || b_canRepeat) return;
    for (Label* label : Object().GetAllInChildren<Label>(true)) l_labels.push_back(label);
}

void GenericMenuViewBtn::OnFrame() {
    if (!b_ignoresSecondTap) return;
    const size_t words = HashWords();  // may change because the button was pressed
    if (std::exchange(u_textHash, words) != words || !IsOnTop())
        d_unchangedSince = std::max(d_unchangedSince, UiPress::TimeOfChange());
}

void GenericMenuViewBtn::InitAfterInstantiate(GenericMenuViewController* controller, std::string type, std::any arg) {
    menuViewController = controller;
    menuViewBtnType = std::move(type);
    menuViewBtnArg = std::move(arg);
}

GenericMenuViewController* GenericMenuViewBtn::menuViewController_runtime() const {
    return comp_belong ? comp_belong->menuViewController.Get() : nullptr;
}

// --- hasty taps

bool GenericMenuViewBtn::IsOnTop() const {
    const GenericMenuViewController* controller = menuViewController_runtime();
    return controller && controller->IsOnTop(comp_belong->menuViewComponentType);
}

size_t GenericMenuViewBtn::HashWords() const {
    size_t words = 0;
    for (const Ref<Label>& label : l_labels) {
        if (label && label->IsActiveAndEnabled()) words = words * 31 + std::hash<std::string>()(label->Text());
    }
    return words;
}

bool GenericMenuViewBtn::AcceptsPress() {
    if (b_canRepeat && !b_ignoresSecondTap) return true;
    const UiPress press = UiCamera::CurrentPress();
    if (press.b_activatesWindow && b_ignoresSecondTap && !b_isHarmless) return false;
    if (!press.CanMean(d_unchangedSince, b_ignoresSecondTap)) return false;
    if (b_ignoresSecondTap && !b_canRepeat) d_unchangedSince = Clock::UnscaledGameTime();
    return true;
}

// --- presses

void GenericMenuViewBtn::PressByKey() {
    if (!IsPressable() || !a_callback || !AcceptsPress()) return;
    const std::function<void()> action = a_callback;  // a copy: the action may set another one
    action();
}

void GenericMenuViewBtn::OnClick() {
    if (!IsActiveAndEnabled() || !IsPressable() || !AcceptsPress()) return;
    if (!s_sfx.empty()) {
        OnSFX(s_sfx);
        AudioSet::playSFX(s_sfx);
    } else if (!b_dontPlayGenericSfx) {
        OnGenericSFX();
        AudioSet::playGenericSFX();
    }
    clicked();
}

void GenericMenuViewBtn::clicked() {
    GenericMenuViewController* controller = menuViewController_runtime();
    if (!controller || !IsPressable()) return;
    if (!belongMenuView.empty() && belongMenuView != controller->currentGameView()) return;
    if (!IsOnTop()) return;

    if (controller->IsTweening()) {
        controller->BufferClick(comp_belong->menuViewComponentType, menuViewBtnType, menuViewBtnArg, a_callback);
        return;
    }
    // Copies: a listener may close and destroy this screen.
    const std::function<void()> callback = a_callback;
    const std::string type = menuViewBtnType;
    const std::any arg = menuViewBtnArg;
    if (arg.has_value())
        controller->ClickedArg(type, arg);
    else
        controller->Clicked(type);
    if (callback) callback();
}

void GenericMenuViewBackBtn::OnFrame() {
    GenericMenuViewBtn::OnFrame();
    if (Input::WentDown(Key::Escape) && !Input::IsTyping()) clicked();
}
