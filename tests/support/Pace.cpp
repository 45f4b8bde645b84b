#include "tests/support/Pace.h"

#include "engine/scene/Frame.h"
#include "tests/support/BusyThreads.h"

#include <unistd.h>

namespace Pace {

void WaitForThreads() {
    WaitWhile([] { return HasBusyThread(getpid(), gettid()); });
}

void Frames(int count) {
    for (int i = 0; i < count; ++i) {
        Frame::Run();
        WaitForThreads();
    }
}

}  // namespace Pace
