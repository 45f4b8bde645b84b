#include "game/ui/GenericMenuViewBtn.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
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
    FIELD(s_sfx);
    binder.Method("OnClick", this, &GenericMenuViewBtn::OnClick);
    binder.Method("clicked", this, &GenericMenuViewBtn::clicked);
}

void GenericMenuViewBtn::OnFirstFrame() {
    if (!comp_belong) comp_belong = Object().GetInParents<GenericMenuViewComponent>();
    if (!comp_belong) Log::Error("cannot find parent comp {}{}", menuViewBtnType, Object().Name());
}

void GenericMenuViewBtn::InitAfterInstantiate(GenericMenuViewController* controller, std::string type, std::any arg) {
    menuViewController = controller;
    menuViewBtnType = std::move(type);
    menuViewBtnArg = std::move(arg);
}

GenericMenuViewController* GenericMenuViewBtn::menuViewController_runtime() const {
    return comp_belong ? comp_belong->menuViewController.Get() : nullptr;
}

void GenericMenuViewBtn::OnClick() {
    if (!IsActiveAndEnabled() || !IsPressable()) return;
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
    const std::string& component = comp_belong->menuViewComponentType;
    const std::vector<std::string> onTop = controller->getExistingShowingComponentsOfCurrentView();
    if (std::find(onTop.begin(), onTop.end(), component) == onTop.end()) return;

    if (controller->IsTweening()) {
        controller->BufferClick(component, menuViewBtnType, menuViewBtnArg, a_callback);
        return;
    }
    // Copies: whoever hears the click may close and destroy this screen.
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
    if (Input::WentDown(Key::Escape)) clicked();
}
