#pragma once

#include "engine/widgets/Label.h"
#include "game/debug/labels/TestStatUINumField.h"

// Shows time, frame number, frame length, real time and heap size without allocating memory.
class TestStatUI : public Component {
public:
    Ref<TestStatUINumField> nf_time, nf_frame, nf_dt, nf_rt, nf_gc;
    Ref<Label> text;  // unused

    void d_debug();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    std::array<TestStatUINumField*, 5> Fields() const { return {nf_time, nf_frame, nf_dt, nf_rt, nf_gc}; }
    int UsedMemory();

    int i_memoryBytes = 0;           // in bytes, limited to the largest int
    double d_nextMemoryUpdate = -1;  // updated once a second, because the query is slow
};
