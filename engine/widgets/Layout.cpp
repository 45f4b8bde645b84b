#include "engine/widgets/Layout.h"

#include "engine/scene/Frame.h"

#include <vector>

namespace {

std::vector<Layout::Element*>& MarkedElements() {
    static auto* marked = new std::vector<Layout::Element*>();
    return *marked;
}

}  // namespace

void Layout::Run() {
    ++i_runCount;
    OnLabels();
    LayOutMarked();
    OnAnchors();
    OnRects();
    OnPanels();
}

// Laying out a list may mark the table around it, which is then processed in the same run.
void Layout::LayOutMarked() {
    constexpr size_t MAX_ELEMENTS = 10000;  // two elements that keep marking each other must not hang the game
    std::vector<Element*>& marked = MarkedElements();
    for (size_t i = 0; i < marked.size() && i < MAX_ELEMENTS; ++i) {
        Element* element = marked[i];
        if (!element) continue;
        marked[i] = nullptr;
        element->b_isMarked = false;
        element->Reposition();
    }
    marked.clear();
}

void Layout::Element::Mark() {
    if (b_isMarked) return;
    b_isMarked = true;
    MarkedElements().push_back(this);
}

void Layout::Element::Unmark() {
    if (!b_isMarked) return;
    b_isMarked = false;
    for (Element*& element : MarkedElements()) {
        if (element == this) element = nullptr;
    }
}

Layout::Element::~Element() { Unmark(); }

namespace {

[[maybe_unused]] const bool b_isInFrame = (Frame::GetSteps().m_layout = Layout::Run, true);

}  // namespace
