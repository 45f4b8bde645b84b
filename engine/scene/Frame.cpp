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
Ref<Cover> m_nextCover;  // shown from the next frame on
Ref<Cover> m_cover;
bool b_isCovered = false;  // stays true if the cover is destroyed

bool IsInCover(const Component& component) { return m_cover && component.Object().IsInTreeOf(m_cover->Object()); }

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
    CallIfSet(m_steps.m_keep);
}

void BeginCover() {
    m_cover = std::exchange(m_nextCover, nullptr);
    b_isCovered = true;
    ReportPauseTo(false, true);
}

// Notifies everything that depends on the time of day, as after a pause.
void ReportTimeJump() {
    ReportPause(true);
    ReportPause(false);
}

void RunCover() {
    Clock::BeginPausedFrame();
    CallIfSet(m_steps.m_pollInput);
    if (b_isPaused) return;
    Cover* cover = m_cover.Get();
    if (cover) RunGuarded(*cover, "OnCoverFrame", [cover] { cover->OnCoverFrame(); });
    if (!m_cover) SetCover(nullptr);
    Scenes::FreeDestroyed();
    if (!b_isCovered) return;  // the game is drawn again
    CallIfSet(m_steps.m_layout);
    CallIfSet(m_steps.m_draw);
    CallIfSet(m_steps.m_stepSounds);
    CallIfSet(m_steps.m_present);
}

}  // namespace

Steps& GetSteps() { return m_steps; }

void Run() {
    if (b_isPaused) {
        CallIfSet(m_steps.m_pollInput);  // may end the pause
        if (b_isPaused) OnPausedFrame();
        return;
    }
    if (m_nextCover) BeginCover();
    if (b_isCovered) return RunCover();
    // 1. Set the time of the frame, read input and system events.
    Clock::BeginFrame();
    CallIfSet(m_steps.m_pollInput);
    if (b_isPaused) return;
    if (Clock::DetectJump()) ReportTimeJump();

    // 2. Deliver finished requests and loaded scenes.
    CallIfSet(m_steps.m_takeAnswers);
    Scenes::FinishLoads();

    // 3.-5. Run components and routines.
    ComponentPasses::RunFirstFrames();
    ComponentPasses::RunFrames();
    RoutineRunner::RunCalls();
    RoutineRunner::RunRoutines();

    // 6. Advance timelines.
    CallIfSet(m_steps.m_stepTimelines);

    // 7. Late hooks, for what depends on the final positions of other objects.
    ComponentPasses::RunLateFrames();

    // 8. Destroy marked objects.
    Scenes::FreeDestroyed();

    // 9. Draw and play sound, unless headless.
    CallIfSet(m_steps.m_layout);
    CallIfSet(m_steps.m_draw);
    CallIfSet(m_steps.m_stepSounds);

    // 10. Show the picture and wait for the frame rate.
    RoutineRunner::RunEndOfFrame();
    CallIfSet(m_steps.m_present);
}

void ReportPause(bool paused) {
    if (b_isPaused == paused) return;
    b_isPaused = paused;
    if (!paused) {
        Clock::EndPause();
        Clock::DetectJump();  // the components are notified of the jump now
    }
    ReportPauseTo(b_isCovered, paused);
}

void SetCover(Cover* cover) {
    if (cover && IsCovered()) return;
    m_nextCover = cover;
    if (cover || !b_isCovered) return;
    b_isCovered = false;
    if (!b_isPaused) ReportPauseTo(false, false);
    m_cover = nullptr;
}

bool IsCovered() { return b_isCovered || m_nextCover; }

void ReportFocus(bool focused) {
    if (b_isFocused == focused) return;
    b_isFocused = focused;
    Report("OnFocus", [focused](Component& component) { component.OnFocus(focused); });
}

void Shutdown() {
    if (Cover* cover = m_cover.Get()) {
        b_isPaused = false;  // report both, so that the game saves what the cover has earned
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
