#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/TweenScale.h"
#include "game/ui/UIView.h"

namespace {

// All 75 views, each with a screen that opens and closes with an animation.
GenericMenuViewController& MakeAllScreens() {
    Scenes::Clear();
    Clock::UseManual(0);
    SceneObject& root = SceneObject::Make("Root", nullptr, false);
    auto& controller = root.Add<GenericMenuViewController>();
    for (const std::string_view view : NamesOf(UIView{})) {
        controller.l_menuViewClasses.push_back({.menuView = std::string(view), .l_components = {std::string(view)}});
    }
    root.SetActive(true);
    for (const std::string_view view : NamesOf(UIView{})) {
        SceneObject& object = SceneObject::Make(std::string(view), nullptr, false);
        auto& screen = object.Add<GenericMenuViewComponent>();
        screen.menuViewController = &controller;
        screen.menuViewComponentType = view;
        screen.go_root = &SceneObject::Make("Root", &object);
        auto& tweener = screen.go_root->Add<TweenScale>();
        tweener.SetEnabled(false);
        tweener.duration = 0.05f;
        screen.twn_both.push_back(&tweener);
        object.SetActive(true);
    }
    controller.AddViewOnTop("Start");
    for (int i = 0; i < 30; ++i) Frame::Run();
    return controller;
}

void IdleScreens(benchmark::State& state) {
    MakeAllScreens();
    for (auto _ : state) Frame::Run();
    Scenes::Clear();
}
BENCHMARK(IdleScreens)->Name("Screens: idle frame with 75 of them")->Unit(benchmark::kMicrosecond);

// The slowest frame while a view opens and closes.
void SlowestFrameOfChange(benchmark::State& state) {
    GenericMenuViewController& controller = MakeAllScreens();
    for (auto _ : state) {
        double longest = 0;
        for (const bool opens : {true, false}) {
            if (opens)
                controller.AddViewOnTop("Settings", HIDE_PREVIOUS);
            else
                controller.RemoveViewOnTop(true);
            do {
                const auto begin = std::chrono::steady_clock::now();
                Frame::Run();
                const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
                longest = std::max(longest, taken.count());
            } while (controller.IsTweening());
            if (controller.FindComponent("Settings")->isShowing() != opens)
                state.SkipWithError("the view didn't change");
        }
        state.SetIterationTime(longest);
    }
    Scenes::Clear();
}
BENCHMARK(SlowestFrameOfChange)
    ->Name("Screens: slowest frame of a change of view")
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

}  // namespace
