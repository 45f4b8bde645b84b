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
// Players who tap quickly don't notice that another button has appeared under their finger. So a button ignores the
// rest of a burst (see UiPress) during which it appeared, was uncovered or moved there.
//
// Buttons that pay, destroy, leave, choose something or start a game set b_ignoresSecondTap. They also ignore the rest
// of a burst during which they were pressed or their text changed, and single presses that come too soon after such a
// change (see UiPress::CanMean). The click that gives the focus to the window doesn't press them either, unless they
// set b_isHarmless: a player who returns to the window must not buy, lose or decide anything by that.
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
    bool b_isHarmless = false;  // costs and changes nothing that the player could miss
    // Accepts every press of a burst, such as "Back" and arrows. With b_ignoresSecondTap, such as "Undo", the button
    // still ignores presses right after it has appeared.
    bool b_canRepeat = false;
    std::string s_sfx;
    std::function<void()> a_callback;

    void SetCallback(std::function<void()> callback) { a_callback = std::move(callback); }
    // Sets up a button created at runtime.
    void InitAfterInstantiate(GenericMenuViewController* controller, std::string type, std::any arg = {});
    GenericMenuViewController* menuViewController_runtime() const;

    void OnClick() override;                                  // handles a press: sound, click and action
    bool IgnoresHastyTaps() const override { return false; }  // see AcceptsPress
    void clicked();                                           // sends the click only
    void PressByKey();                                        // Enter key: runs the action only
    // Returns false for a hasty press, which the button ignores. Call it once per press where OnClick isn't used.
    bool AcceptsPress();

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool IsOnTop() const;
    size_t HashWords() const;

    // In unscaled game time, which counts at most 1/3 s per frame: players can't see a change during a long frame.
    double d_unchangedSince = 0;
    size_t u_textHash = 0;
    std::vector<Ref<Label>> l_labels;  // only filled if changes of the text matter
};

// Also clicks on Escape, which is also the back key of phones.
class GenericMenuViewBackBtn : public GenericMenuViewBtn {
public:
    GenericMenuViewBackBtn() { b_canRepeat = true; }
    void OnFrame() override;
};
