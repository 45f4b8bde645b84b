#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/Routine.h"

#include <functional>

class Component;

// Runs the routines and delayed calls of all components, in the order in which they were started.
namespace RoutineRunner {

// Runs at once up to the first wait. None when it ended there, or could not start.
Ref<Tracked> Start(Component& owner, Routine routine, const char* name);
// A routine that stops itself goes on to its next wait and is then dropped.
void Stop(Component& owner, const char* name);
void Stop(Component& owner, const Tracked* handle);
void StopAll(Component& owner);

void CallLater(Component& owner, const char* name, double seconds, double interval,
               std::function<void()> call);          // interval < 0: once
void StopCalls(Component& owner, const char* name);  // no name: all
bool IsCallPending(const Component& owner, const char* name);

// --- called by the frame
void RunCalls();
void RunRoutines();
void RunEndOfFrame();
void Clear();

}  // namespace RoutineRunner
