#include "engine/scene/Frame.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Clock.h"
#include "engine/scene/ComponentPasses.h"
#include "engine/scene/Cover.h"
#include "engine/scene/Guard.h"
#include "engine/scene/RoutineRunner.h"
#include "engine/scene/Scenes.h"

namespace Frame {
namespace {

Steps m_steps;
bool b_isPaused = false;
bool b_isFocused = true;
Ref<Cover> m_next;  // covers from the next frame on
Ref<Cover> m_cover;
bool b_isCovered = false;  // also when the cover was destroyed

bool IsInCover(const Component& component) { return m_cover && component.Object().IsBelow(m_cover->Object()); }

template <class Hook>
void Report(const char* name, Hook hook) {
    for (const Ref<Component>& held : ComponentPasses::AllActive()) {
        Component* component = held.Get();
        if (component) RunGuarded(*component, name, [&] { hook(*component); });
    }
}

void ReportPauseTo(bool inCover, bool paused) {
    Report("OnPause", [=](Component& component) {
        if (IsInCover(component) == inCover) component.OnPause(paused);
    });
    if (!paused) return;
    OnPaused();
    RunIfAny(m_steps.m_keep);
}

void BeginCover() {
    m_cover = std::exchange(m_next, nullptr);
    b_isCovered = true;
    ReportPauseTo(false, true);
}

// Whatever lives by the day's time hears what it hears after a pause.
void WakeAfterSleep() {
    ReportPause(true);
    ReportPause(false);
}

void RunCover() {
    Clock::PassFrame();
    RunIfAny(m_steps.m_pollInput);
    if (b_isPaused) return;
    Cover* cover = m_cover.Get();
    if (cover) RunGuarded(*cover, "OnCoverFrame", [cover] { cover->OnCoverFrame(); });
    if (!m_cover) SetCover(nullptr);
    Scenes::FreeDestroyed();
    if (!b_isCovered) return;  // the next picture is the game's
    RunIfAny(m_steps.m_layout);
    RunIfAny(m_steps.m_draw);
    RunIfAny(m_steps.m_stepSounds);
    RunIfAny(m_steps.m_present);
}

}  // namespace

Steps& GetSteps() { return m_steps; }

void Run() {
    if (b_isPaused) {  // no frame runs; the system may report the end of the pause
        RunIfAny(m_steps.m_pollInput);
        return;
    }
    if (m_next) BeginCover();
    if (b_isCovered) return RunCover();
    // 1. The frame's times are fixed, input and the system's reports come in.
    Clock::BeginFrame();
    RunIfAny(m_steps.m_pollInput);
    if (b_isPaused) return;
    if (Clock::TakeJump()) WakeAfterSleep();

    // 2. Answers from outside: finished requests and scene loads.
    RunIfAny(m_steps.m_takeAnswers);
    Scenes::FinishLoads();

    // 3.-5. What components do.
    ComponentPasses::RunFirstFrames();
    ComponentPasses::RunFrames();
    RoutineRunner::RunCalls();
    RoutineRunner::RunRoutines();

    // 6. Tweens.
    RunIfAny(m_steps.m_stepTimelines);

    // 7. After every object's frame: what depends on where the others ended up.
    ComponentPasses::RunLateFrames();

    // 8. Everything marked dies.
    Scenes::FreeDestroyed();

    // 9. The picture and the sound; none in a headless run.
    RunIfAny(m_steps.m_layout);
    RunIfAny(m_steps.m_draw);
    RunIfAny(m_steps.m_stepSounds);

    // 10. The end: show the picture, wait for the frame rate.
    RoutineRunner::RunEndOfFrame();
    RunIfAny(m_steps.m_present);
}

void ReportPause(bool paused) {
    if (b_isPaused == paused) return;
    b_isPaused = paused;
    if (!paused) Clock::TakeJump();  // they hear of it now
    ReportPauseTo(b_isCovered, paused);
}

void SetCover(Cover* cover) {
    if (cover && IsCovered()) return;
    m_next = cover;
    if (cover || !b_isCovered) return;
    b_isCovered = false;
    if (!b_isPaused) ReportPauseTo(false, false);
    m_cover = nullptr;
}

bool IsCovered() { return b_isCovered || m_next; }

void ReportFocus(bool focused) {
    if (b_isFocused == focused) return;
    b_isFocused = focused;
    Report("OnFocus", [focused](Component& component) { component.OnFocus(focused); });
}

void ReportQuit() {
    if (Cover* cover = m_cover.Get()) {
        b_isPaused = false;  // the game shall hear of both, so that it keeps what the cover leaves
        RunGuarded(*cover, "OnCoverQuit", [cover] { cover->OnCoverQuit(); });
    }
    SetCover(nullptr);
    ReportPause(true);
    Report("OnQuit", [](Component& component) { component.OnQuit(); });
    Scenes::Clear();
    b_isPaused = false;
}

bool IsPaused() { return b_isPaused; }

}  // namespace Frame
