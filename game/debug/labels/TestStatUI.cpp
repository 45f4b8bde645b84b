/*
 * Passes clock values and the heap size to five number fields on each frame. OnCreate must
 * initialise the fields first, because they can't display digits before that.
 */
#include "game/debug/labels/TestStatUI.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

#include <malloc.h>

#include <limits>

REGISTER_COMPONENT(TestStatUI);

namespace {

// The limit is applied as a double, because converting a double outside the range of int is
// undefined. 1.5 seconds give 1500; after almost 25 days the result stays at the largest int.
int Milliseconds(double seconds) { return int(std::min(seconds * 1000, double(std::numeric_limits<int>::max()))); }

}  // namespace

void TestStatUI::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(nf_time);
    FIELD(nf_frame);
    FIELD(nf_dt);
    FIELD(nf_rt);
    FIELD(nf_gc);
    FIELD(text);
    binder.Method("d_debug", this, &TestStatUI::d_debug);
}

void TestStatUI::OnCreate() {
    for (TestStatUINumField* field : Fields()) field->Init();
}

void TestStatUI::OnFrame() {
    nf_time->Display(Milliseconds(Clock::GameTime()));
    nf_frame->Display(Clock::FrameCount());
    nf_dt->Display(Milliseconds(double(Clock::FrameTime())));
    nf_rt->Display(Milliseconds(Clock::RealTime()));
    nf_gc->Display(UsedMemory());
}

int TestStatUI::UsedMemory() {
    if (Clock::RealTime() < d_nextMemoryUpdate) return i_memoryBytes;
    d_nextMemoryUpdate = Clock::RealTime() + 1;
    const struct mallinfo2 heap = mallinfo2();
    // Large blocks are mapped separately and are missing from uordblks, so hblkhd is added.
    i_memoryBytes = int(std::min(heap.uordblks + heap.hblkhd, size_t(std::numeric_limits<int>::max())));
    return i_memoryBytes;
}

void TestStatUI::d_debug() {
    for (TestStatUINumField* field : Fields()) field->d_d();
}
