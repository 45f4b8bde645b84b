#pragma once

// Under the manual clock a second of the game passes in an instant, while a thread takes as long as the machine needs.
// Tests and tours wait for it, so that a busy machine sees what an idle one sees.
namespace Pace {

void AwaitThreads();     // until no other one computes or waits for the disk
void Frames(int count);  // that, after each

}  // namespace Pace
