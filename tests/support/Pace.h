#pragma once

// With the manual clock a second of game time passes instantly, while background threads take real time. Tests and
// tours wait for them, so that the results don't depend on how busy the machine is.
namespace Pace {

void WaitForThreads();   // until no other thread computes or waits for the disk
void Frames(int count);  // runs frames and calls WaitForThreads after each

}  // namespace Pace
