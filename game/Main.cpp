#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Platform.h"
#include "engine/platform/RunOptions.h"
#include "engine/scene/Scenes.h"

#include <cstdio>

namespace {

constexpr const char* FIRST_SCENE = "first";

bool Start(const RunOptions& options) {
    Preferences::Open(options.m_dataFolder);
    Settings::Load({Resources::FindFile("config/settings.json").value_or(""), options.m_dataFolder / "settings.json"});

    Window::Options window{options.i_width, options.i_height};
    if (window.i_width == 0) {
        window.i_width = static_cast<int>(Settings::Number("window.width"));
        window.i_height = static_cast<int>(Settings::Number("window.height"));
    }
    if (!Platform::Start(window)) return false;
    if (Window::IsOffscreen() && !options.b_isDriven) {
        std::fputs("There is no display to show the game on.\n", stderr);
        return false;
    }
    Window::SetFullScreen(Settings::Flag("window.fullScreen"));
    Scenes::Load(options.s_scene.empty() ? FIRST_SCENE : options.s_scene);
    return true;
}

void Run([[maybe_unused]] const RunOptions& options) {
#ifdef BUILD_DEVELOPMENT
    if (options.b_isDriven) {
        Window::SetKeepsPicture(true);
        return Driver::Run(options.b_isStartedAgain);
    }
#endif
    while (!Platform::IsEnding()) Platform::RunFrame();
}

}  // namespace

int main(int count, char** words) {
    int exitCode = 0;
    std::optional<RunOptions> options = RunOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;

    options->Apply();
    const bool hasStarted = Start(*options);
    if (hasStarted) Run(*options);
    Platform::Stop();
    if (Platform::IsRestarting()) options->StartAgain();
    options->CleanUp();
    return hasStarted && !Platform::IsRestarting() ? 0 : 1;
}
