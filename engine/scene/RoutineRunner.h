#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/Routine.h"

#include <functional>

class Component;

// Runs the routines and delayed calls of all components in the order in which they were started.
namespace RoutineRunner {

// Runs the routine up to its first wait. Returns nothing if it ended there or couldn't start.
Ref<Tracked> Start(Component& owner, Routine routine, const char* name);
// A routine that stops itself continues to its next wait and is then destroyed.
void Stop(Component& owner, const char* name);
void Stop(Component& owner, const Tracked* handle);
void StopAll(Component& owner);

void CallLater(Component& owner, const char* name, double seconds, double interval,
               std::function<void()> call);          // interval < 0: call once
void StopCalls(Component& owner, const char* name);  // no name: stops all
bool IsCallPending(const Component& owner, const char* name);

// --- called by Frame
void RunCalls();
void RunRoutines();
void RunEndOfFrame();
void Clear();

}  // namespace RoutineRunner
