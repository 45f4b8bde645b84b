#include "engine/widgets/Layout.h"

#include "engine/scene/Frame.h"

#include <vector>

namespace {

std::vector<Layout::Marked*>& MarkedOnes() {
    static auto* marked = new std::vector<Layout::Marked*>();
    return *marked;
}

}  // namespace

void Layout::Run() {
    ++i_run;
    OnLabels();
    LayOutMarked();
    OnAnchors();
    OnRects();
    OnPanels();
}

// Laying out a list may mark the table around it, which is then processed in the same run.
void Layout::LayOutMarked() {
    constexpr size_t MAXIMUM = 10000;  // two elements that keep marking each other must not hang the game
    std::vector<Marked*>& marked = MarkedOnes();
    for (size_t i = 0; i < marked.size() && i < MAXIMUM; ++i) {
        Marked* one = marked[i];
        if (!one) continue;
        marked[i] = nullptr;
        one->b_isMarked = false;
        one->Reposition();
    }
    marked.clear();
}

void Layout::Marked::Mark() {
    if (b_isMarked) return;
    b_isMarked = true;
    MarkedOnes().push_back(this);
}

void Layout::Marked::Unmark() {
    if (!b_isMarked) return;
    b_isMarked = false;
    for (Marked*& one : MarkedOnes()) {
        if (one == this) one = nullptr;
    }
}

Layout::Marked::~Marked() { Unmark(); }

namespace {

[[maybe_unused]] const bool b_isInFrame = (Frame::GetSteps().m_layout = Layout::Run, true);

}  // namespace
