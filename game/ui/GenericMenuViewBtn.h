#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

class GenericMenuViewComponent;
class GenericMenuViewController;
class Label;

// A button of a screen: plays its sound, sends its typed click to the screen manager and runs its own action. Needs
// only a Collider on the same object.
//
// Only buttons of the top view send clicks. During a view change, the last press is kept until the change has finished.
// The action runs even if the click is refused.
//
// Hasty taps were meant for what lay there before (see UiPress). Every button ignores the rest of a burst during which
// it appeared, was uncovered or moved under the finger, unless it is marked by b_canRepeat, like "Back" and arrows.
//
// A button that pays, destroys, leaves, chooses something or starts a game is marked by b_ignoresSecondTap. It also
// ignores the rest of a burst during which it was pressed or its words changed, and any press within 1 cm of the
// previous one until 1 s after such a change.
class GenericMenuViewBtn : public Component, public TouchListener {
public:
    Event<std::string> OnSFX;
    Event<> OnGenericSFX;

    Ref<GenericMenuViewController> menuViewController;
    std::string menuViewBtnType;  // a name of UIBtn, or any name that listeners know
    std::string belongMenuView;   // sends clicks only while this view is on top; empty: any view
    std::any menuViewBtnArg;
    Ref<GenericMenuViewComponent> comp_belong;  // default: the nearest one among the parents
    bool b_dontPlayGenericSfx = false;
    bool b_ignoresSecondTap = false;
    bool b_canRepeat = false;  // several quick presses are meant; with the mark above, once it has appeared: "Undo"
    std::string s_sfx;
    std::function<void()> a_callback;

    void SetCallback(std::function<void()> callback) { a_callback = std::move(callback); }
    // Sets up a button created at runtime.
    void InitAfterInstantiate(GenericMenuViewController* controller, std::string type, std::any arg = {});
    GenericMenuViewController* menuViewController_runtime() const;

    void OnClick() override;  // handles a press: sound, click and action
    void clicked();           // sends the click only
    void PressByKey();        // Enter key: runs the action only
    // Returns false for a hasty press, which the button ignores. Call it once per press where OnClick isn't used.
    bool TakesPress();

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool IsOnTop() const;
    size_t HashWords() const;

    double d_unchangedSince = 0;  // unscaled game time: a long frame, in which nobody saw it, counts little
    size_t u_words = 0;
    std::vector<Ref<Label>> l_labels;
};

// Also clicks on Escape, which is also the back key of phones.
class GenericMenuViewBackBtn : public GenericMenuViewBtn {
public:
    GenericMenuViewBackBtn() { b_canRepeat = true; }
    void OnFrame() override;
};
