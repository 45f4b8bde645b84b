#pragma once

#include <functional>

#include <sys/types.h>

// With the manual clock, a second of game time passes instantly, while threads take real time, above all on a busy
// machine. Trials wait for them, so that their results don't depend on it.

// Whether a thread of the process computes or waits for a disk. `except`: a thread that doesn't count.
bool HasBusyThread(pid_t process, pid_t except = 0);

// Waits for 10 s at most.
void WaitWhile(const std::function<bool()>& isBusy);
