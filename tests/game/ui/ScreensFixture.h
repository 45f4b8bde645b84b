/*
 * Builds small menus for tests and records what their controller reports as lines of text. A test
 * makes a controller, then its screens and buttons, and triggers something; Settle lets frames
 * pass until the controller is at rest, and TakeTrace hands over the lines since the last call.
 * Objects with settings are made inactive and switched on last, so their components find
 * everything in place when they start.
 */
#pragma once

#include "game/model/shell/MainThreadCall.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/TweenScale.h"
#include "tests/support/SceneFixture.h"

// A controller with the views "A", "B" and "C", each with one component of the same name. Records everything that the
// controller reports.
class ScreensFixture : public SceneFixture {
protected:
    using Definitions = std::vector<GenericMenuViewClass>;

    void SetUp() override {
        SceneFixture::SetUp();
        SceneObject::Make("Shell").Add<MainThreadCall>();
    }

    static GenericMenuViewClass View(std::string name, std::vector<std::string> components) {
        return {.menuView = std::move(name), .l_components = std::move(components)};
    }

    // The definitions are taken by value and moved into the controller, so a test can pass a
    // temporary list.
    GenericMenuViewController& MakeController(Definitions views = {View("A", {"A"}), View("B", {"B"}),
                                                                   View("C", {"C"})}) {
        SceneObject& object = SceneObject::Make("Root", nullptr, false);
        auto& controller = object.Add<GenericMenuViewController>();
        controller.l_menuViewClasses = std::move(views);
        // Listening starts while the object is still inactive, so that reports made during
        // activation are recorded too.
        Listen(controller);
        object.SetActive(true);
        return controller;
    }

    // With `seconds` > 0 the screen opens and closes with animations of that length.
    static GenericMenuViewComponent& MakeScreen(GenericMenuViewController& controller, const char* key,
                                                float seconds = 0) {
        // `key` names the object and is also the component type by which the controller's
        // definitions refer to this screen.
        SceneObject& object = SceneObject::Make(key, nullptr, false);
        auto& screen = object.Add<GenericMenuViewComponent>();
        // The visible part is a child of its own. It carries the tweeners and buttons, apart from
        // the object with the screen component.
        SceneObject& root = SceneObject::Make("Root", &object);
        screen.menuViewController = &controller;
        screen.menuViewComponentType = key;
        screen.go_root = &root;
        // Opening and closing get separate tweeners on the same root. Without a length both lists
        // stay empty, which gives a screen without animations.
        for (auto* list : {&screen.twn_open, &screen.twn_close}) {
            if (seconds <= 0) continue;
            auto& tweener = root.Add<TweenScale>();
            // Left enabled, it would start by itself instead of waiting for the screen to open or
            // close.
            tweener.SetEnabled(false);
            tweener.duration = seconds;
            list->push_back(&tweener);
        }
        object.SetActive(true);
        return screen;
    }

    static GenericMenuViewBtn& MakeButton(GenericMenuViewComponent& screen, const char* type) {
        auto& button = SceneObject::Make("Button", screen.go_root).Add<GenericMenuViewBtn>();
        button.menuViewBtnType = type;
        return button;
    }

    // One frame passes before the first check, so that a change requested just now can begin.
    // There is no limit on the frames, so the controller must be able to come to rest.
    static void Settle(const GenericMenuViewController& controller) {
        do Frames(1);
        while (controller.IsTweening() || controller.b_updatedViews());
    }

    // Empties the list as well, so the next call returns just what was reported in between.
    std::vector<std::string> TakeTrace() { return std::exchange(l_trace, {}); }
    // Lines in the order of the reports, such as "begin show A". Reports without a key are a plain
    // text, such as "background".
    std::vector<std::string> l_trace;

private:
    void Listen(GenericMenuViewController& c) {
        const auto add = [this](auto& event, const char* name) {
            // `name` is kept as a pointer, which is fine for the literals below but not for a
            // temporary string.
            event.Add(this, [this, name](std::string key) { l_trace.push_back(std::string(name) + ' ' + key); });
        };
        add(c.OnAddedView, "added");
        add(c.OnRemovedView, "removed");
        add(c.OnUpdatedView, "updated");
        add(c.OnBeginShowView, "begin show");
        add(c.OnFinishedShowView, "finished show");
        add(c.OnBeginHideView, "begin hide");
        add(c.OnFinishedHideView, "finished hide");
        add(c.OnClicked, "clicked");
        add(c.OnBeginShowComponent, "begin show component");
        // The finished component reports have wording of their own, unlike those of the views.
        // Tests compare the exact text.
        add(c.OnFinishedShowComponent, "shown component");
        add(c.OnBeginHideComponent, "begin hide component");
        add(c.OnFinishedHideComponent, "hidden component");
        // These two events carry no key, so `add` can't take them.
        c.OnBGChange.Add(this, [this](const GenericMenuTweenHelper*) { l_trace.push_back("background"); });
        c.OnFinishedTweening.Add(this, [this] { l_trace.push_back("finished tweening"); });
    }
};
