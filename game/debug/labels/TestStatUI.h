#pragma once

#include "engine/widgets/Label.h"
#include "game/debug/labels/TestStatUINumField.h"

// Time, frames, length of the last frame, real time and heap, without a byte of memory in any frame.
class TestStatUI : public Component {
public:
    Ref<TestStatUINumField> nf_time, nf_frame, nf_dt, nf_rt, nf_gc;
    Ref<Label> text;  // left alone

    void d_debug();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    std::array<TestStatUINumField*, 5> Fields() const { return {nf_time, nf_frame, nf_dt, nf_rt, nf_gc}; }
    int UsedMemory();

    int i_memory = 0;          // bytes, at most what a number of ten digits tells
    double d_nextMemory = -1;  // asking takes time: once a second
};
