#include "engine/scene/Frame.h"

#include "engine/base/Clock.h"
#include "engine/scene/ComponentPasses.h"
#include "engine/scene/Guard.h"
#include "engine/scene/RoutineRunner.h"
#include "engine/scene/Scenes.h"

namespace Frame {
namespace {

Steps m_steps;
bool b_isPaused = false;
bool b_isFocused = true;

void Call(void (*step)()) {
    if (step) step();
}

template <class Hook>
void Report(const char* name, Hook hook) {
    for (const Ref<Component>& held : ComponentPasses::AllActive()) {
        Component* component = held.Get();
        if (component) RunGuarded(*component, name, [&] { hook(*component); });
    }
}

}  // namespace

Steps& GetSteps() { return m_steps; }

void Run() {
    if (b_isPaused) {  // no frame runs; the system may report the end of the pause
        Call(m_steps.m_pollInput);
        return;
    }
    // 1. The frame's times are fixed, input and the system's reports come in.
    Clock::BeginFrame();
    Call(m_steps.m_pollInput);
    if (b_isPaused) return;

    // 2. Answers from outside: finished requests and scene loads.
    Call(m_steps.m_takeAnswers);
    Scenes::FinishLoads();

    // 3.-5. What components do.
    ComponentPasses::RunFirstFrames();
    ComponentPasses::RunFrames();
    RoutineRunner::RunCalls();
    RoutineRunner::RunRoutines();

    // 6. Tweens.
    Call(m_steps.m_stepTimelines);

    // 7. After every object's frame: what depends on where the others ended up.
    ComponentPasses::RunLateFrames();

    // 8. Everything marked dies.
    Scenes::FreeDestroyed();

    // 9. The picture and the sound; none in a headless run.
    Call(m_steps.m_layout);
    Call(m_steps.m_draw);
    Call(m_steps.m_stepSounds);

    // 10. The end: show the picture, wait for the frame rate.
    RoutineRunner::RunEndOfFrame();
    Call(m_steps.m_present);
}

void ReportPause(bool paused) {
    if (b_isPaused == paused) return;
    b_isPaused = paused;
    Report("OnPause", [paused](Component& component) { component.OnPause(paused); });
    if (paused) OnPaused();
}

void ReportFocus(bool focused) {
    if (b_isFocused == focused) return;
    b_isFocused = focused;
    Report("OnFocus", [focused](Component& component) { component.OnFocus(focused); });
}

void ReportQuit() {
    ReportPause(true);
    Report("OnQuit", [](Component& component) { component.OnQuit(); });
    Scenes::Clear();
    b_isPaused = false;
}

bool IsPaused() { return b_isPaused; }

}  // namespace Frame
