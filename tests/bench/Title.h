#pragma once

#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/ui/screens/root/UIController.h"

#include <chrono>
#include <filesystem>

// The game on its title, with a picture that a benchmark may leave undrawn.
class Title {
public:
    Title() {
        std::filesystem::remove_all(m_folder);
        b_isThere = Platform::Start({720, 1280});
        Preferences::Open(m_folder);
        Clock::UseManual(1'700'000'000);
        Scenes::Load("first");
        Run(250);
    }
    ~Title() {
        Platform::Stop();
        Preferences::Open({});
        std::filesystem::remove_all(m_folder);
    }
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }
    static void Open(UIView view) {
        UIController::Instance->AddViewOnTop(view);
        Run(90);
    }
    // Seconds of the dearest frame while a screen opens; it closes again.
    template <class Open>
    static double BusiestFrame(Open open) {
        double longest = 0;
        open();
        for (int i = 0; i < 60; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Run();
            const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
            longest = std::max(longest, time.count());
        }
        UIController::Instance->Back();
        Run(60);
        return longest;
    }
    bool b_isThere = false;

private:
    std::filesystem::path m_folder = std::filesystem::temp_directory_path() / "veldaria_bench_title";
};
