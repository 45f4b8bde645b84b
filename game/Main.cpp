#include "engine/base/CrashReport.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Driver.h"
#include "engine/platform/MessageWindow.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Reminders.h"
#include "engine/platform/RunOptions.h"
#include "engine/scene/Scenes.h"
#include "game/model/services/EventRecorder.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/LocalizationController.h"
#include "game/screens/ads/promotion/InviteService.h"

#include <malloc.h>

#include <cstdio>

namespace {

constexpr const char* FIRST_SCENE = "first";

// Checks one source file and one generated file.
bool HasAssets() { return Resources::FindFile("scenes/first.json") && Resources::FindFile("atlases/interface.png"); }

// Returns false, for Start.
bool Refuse(const RunOptions& options, const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    if (!options.b_isDriven) MessageWindow::Show(text, Texts::Get("OK"));
    return false;
}

bool Start(const RunOptions& options) {
    using Language = LocalizationController;
    Resources::KeepInstalled();
    if (!HasAssets()) {
        return Refuse(options,
                      "Veldaria can't start because its pictures and sounds are missing: please install it again.");
    }
    // The game would begin anew, and replace the files.
    if (Files::IsForbidden(options.m_dataFolder)) {
        const std::string command = fmt::format("sudo chown -R $USER \"{}\"", options.m_dataFolder.string());
        return Refuse(options, Language::GetStartupText("start_forbidden") + "\n\n" + command);
    }
    if (!Preferences::Open(options.m_dataFolder)) {
        return Refuse(options, Language::GetStartupText("already_running"));
    }
    EventRecorder::Open(Preferences::Folder());
    Settings::Load({Resources::FindFile("config/settings.json").value_or(""), options.m_dataFolder / "settings.json"});
    if (options.b_isDriven) GameServer::ShareWithDrivenGames();

    if (!Platform::Start({options.i_width, options.i_height})) {
        return Refuse(options, Language::GetStartupText("start_no_graphics"));
    }
    if (Window::IsOffscreen() && !options.b_isDriven) {
        std::fputs("There is no display to show the game on.\n", stderr);
        return false;
    }
    const bool isPlayed = !options.b_isDriven && !options.b_isClockManual;
    Reminders::UseDesktop(isPlayed);
    Desktop::AllowAccess(isPlayed);
    if (options.i_width == 0) Window::RestoreFullScreen();
    Scenes::Load(options.s_scene.empty() ? FIRST_SCENE : options.s_scene);
    return true;
}

// Pictures get memory of their own, which returns to the system when they are freed. The rest of the heap doesn't
// shrink by itself: the software renderer would enlarge it again in each frame. Screens trim it while they rest.
void SetUpHeap() {
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 26);
}

void Run([[maybe_unused]] const RunOptions& options) {
#ifdef BUILD_DEVELOPMENT
    if (options.b_isDriven) {
        Window::SetReadableAfterShow(true);
        return Driver::Run(options.b_isStartedAgain);
    }
#endif
    while (!Platform::IsEnding()) Platform::RunFrame();
}

}  // namespace

int main(int count, char** words) {
    CrashReport::Install();
    SetUpHeap();
    int exitCode = 0;
    std::optional<RunOptions> options = RunOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;

    if (options->b_isReminding) {
        Reminders::ShowDueAndSetTimer(options->m_dataFolder);
        return 0;
    }
    options->Apply();
    InviteService::SetStartLink(options->s_link);
    const bool hasStarted = Start(*options);
    if (hasStarted) Run(*options);
    Platform::Stop();
    EventRecorder::Close();  // includes events recorded during shutdown
    if (Platform::IsRestarting()) options->RestartProcess();
    options->CleanUp();
    return hasStarted && !Platform::IsRestarting() ? 0 : 1;
}
