#pragma once

#include <any>
#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

class GenericMenuViewComponent;
class GenericMenuViewController;

// A button of a screen: plays its sound, sends its typed click to the controller of its screen and
// runs its own action. Needs a Collider on the same object and nothing else.
//
// Only buttons of the top view click. While a change of view is played the last press is held until
// its end. The action runs even when the click is refused.
class GenericMenuViewBtn : public Component, public TouchListener {
public:
    Event<std::string> OnSFX;
    Event<> OnGenericSFX;

    Ref<GenericMenuViewController> menuViewController;
    std::string menuViewBtnType;  // a name of UIBtn, or what its listeners understand
    std::string belongMenuView;   // clicks only while this view is on top; empty: any
    std::any menuViewBtnArg;
    Ref<GenericMenuViewComponent> comp_belong;  // none: the nearest one above
    bool b_dontPlayGenericSfx = false;
    std::string s_sfx;
    std::function<void()> a_callback;

    void SetCallback(std::function<void()> callback) { a_callback = std::move(callback); }
    // For a button made while the game runs.
    void InitAfterInstantiate(GenericMenuViewController* controller, std::string type, std::any arg = {});
    GenericMenuViewController* menuViewController_runtime() const;

    void OnClick() override;  // a press: sound and click
    void clicked();           // the click alone

    void OnFirstFrame() override;
    void Bind(Binder& binder) override;
};

// Clicks on Escape too, which is also the back key of phones.
class GenericMenuViewBackBtn : public GenericMenuViewBtn {
public:
    void OnFrame() override;
};
