#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/screens/root/UIController.h"
#include "tests/bench/BenchWindow.h"

#include <chrono>

// The game on its title screen. Rendering is optional.
class TitleScreen : public BenchWindow {
public:
    TitleScreen() {
        Clock::UseManual(1'700'000'000);
        Scenes::Load("first");
        RunFrames(250);
    }
    static void RunFrames(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }
    static void Open(UIView view) {
        UIController::Instance->AddViewOnTop(view);
        RunFrames(90);
    }
    // Opens and closes a screen. Returns the duration of the slowest frame while it opens, in seconds.
    template <class Open>
    static double SlowestFrame(Open open) {
        double longest = 0;
        open();
        for (int i = 0; i < 60; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Run();
            const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
            longest = std::max(longest, time.count());
        }
        UIController::Instance->Back();
        RunFrames(60);
        return longest;
    }
};
