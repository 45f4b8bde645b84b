/*
 * Collects the times of start-up steps and writes them to labels. Event handlers registered during
 * static initialisation store times in m_moments, so a step can be recorded while no StartupTest
 * exists yet. OnFrame copies these times to the component's fields and labels, but just while the
 * label of the current time is visible. The component takes its own creation time and the time of
 * the scene "Game" directly.
 */
#include "game/debug/labels/StartupTest.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/app/InitializationController.h"
#include "game/model/player/DraveloData.h"

REGISTER_COMPONENT(StartupTest);

namespace {

float Now() { return float(Clock::RealTime()); }

// Seven significant digits are kept, so 12.345678 is shown as 12.34568. A label that isn't set is
// skipped.
void Write(const Ref<Label>& label, const char* caption, float seconds) {
    if (label) label->SetText(fmt::format("{}{:.7g}", caption, seconds));
}

// Records times before the labels exist.
struct Moments {
    float f_startTime = 0, f_configTime = 0, f_loadedTime = 0;
} m_moments;

// The constant exists for its initialiser, which adds the handlers once; nothing reads its value.
// The handlers capture nothing and so don't depend on the lifetime of a component.
const bool b_areTimesRecorded = [] {
    Scenes::OnLoaded.Add([](std::string scene, LoadMode) {
        if (scene == "first") m_moments.f_startTime = Now();
    });
    DraveloData::OnFetchFinish.Add([] { m_moments.f_configTime = Now(); });
    InitializationController::OnFinishedLoading.Add([] { m_moments.f_loadedTime = Now(); });
    return true;
}();

}  // namespace

void StartupTest::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_time_awake);
    FIELD(lbl_time_start);
    FIELD(lbl_time_GetAppConfig);
    FIELD(lbl_time_FinishGetAppConfig);
    FIELD(lbl_time_current);
    FIELD(f_time_atStartup, {.readOnly = true});
    FIELD(f_time_atStartup_Start, {.readOnly = true});
    FIELD(f_time_atStartup_Custom, {.readOnly = true});
    FIELD(f_time_atStartup_GetAppConfig, {.readOnly = true});
    FIELD(f_time_atStartup_FinishGetAppConfig, {.readOnly = true});
    FIELD(f_time_atGame, {.readOnly = true});
}

void StartupTest::OnCreate() {
    Instance = this;
    f_time_atStartup = Now();
    Write(lbl_time_awake, "Awake: ", Now());
    ShowNow();
    Scenes::OnLoaded.Add(this, &StartupTest::OnSceneLoaded);
}

void StartupTest::OnFirstFrame() { ShowNow(); }

void StartupTest::OnFrame() {
    if (!lbl_time_current || !lbl_time_current->Object().IsActiveInHierarchy()) return;  // not visible
    // A step that hasn't happened yet still has the time 0, and its label shows 0 until the
    // handler has run.
    f_time_atStartup_Start = m_moments.f_startTime;
    f_time_atStartup_GetAppConfig = m_moments.f_configTime;
    f_time_atStartup_FinishGetAppConfig = m_moments.f_loadedTime;
    ShowNow();
    Write(lbl_time_start, "Start: ", f_time_atStartup_Start);
    Write(lbl_time_GetAppConfig, "Get Config: ", f_time_atStartup_GetAppConfig);
    Write(lbl_time_FinishGetAppConfig, "Load Scene: ", f_time_atStartup_FinishGetAppConfig);
}

void StartupTest::ShowNow() const { Write(lbl_time_current, "", Now()); }

void StartupTest::OnSceneLoaded(std::string scene, LoadMode) {
    if (scene == "Game") f_time_atGame = Now();
}
