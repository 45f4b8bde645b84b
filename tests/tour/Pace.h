#pragma once

// Under the manual clock a second of the game passes in an instant, while a thread takes as long as the machine needs.
// The tour's frames wait for it, so that a busy machine sees what an idle one sees.
namespace Pace {

// After each, until no other thread computes or waits for the disk.
void Frames(int count);

}  // namespace Pace
