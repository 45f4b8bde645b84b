#include "engine/widgets/Layout.h"

#include "engine/scene/Frame.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"

namespace {

std::vector<Layout::Marked*>& MarkedOnes() {
    static auto* marked = new std::vector<Layout::Marked*>();
    return *marked;
}

}  // namespace

// Those that leave make a hole: somebody may be walking the list.
template <class T>
struct Layout::List {
    std::vector<T*> l_items;
    bool b_hasHoles = false;

    static List& Get() {
        static auto* list = new List();
        return *list;
    }
    template <class Step>
    void Walk(Step step) {
        for (size_t i = 0; i < l_items.size(); ++i) {
            if (T* one = l_items[i]) step(*one);
        }
        if (!b_hasHoles) return;
        std::erase(l_items, nullptr);
        for (size_t i = 0; i < l_items.size(); ++i) l_items[i]->i_layoutIndex = static_cast<int>(i);
        b_hasHoles = false;
    }
};

template <class T>
void Layout::Add(T& one) {
    if (one.i_layoutIndex >= 0) return;
    auto& list = List<T>::Get();
    one.i_layoutIndex = static_cast<int>(list.l_items.size());
    list.l_items.push_back(&one);
}

template <class T>
void Layout::Remove(T& one) {
    if (one.i_layoutIndex < 0) return;
    auto& list = List<T>::Get();
    list.l_items[static_cast<size_t>(one.i_layoutIndex)] = nullptr;
    list.b_hasHoles = true;
    one.i_layoutIndex = -1;
}

template void Layout::Add(Anchor&);
template void Layout::Add(Label&);
template void Layout::Add(Panel&);
template void Layout::Add(WidgetRect&);
template void Layout::Remove(Anchor&);
template void Layout::Remove(Label&);
template void Layout::Remove(Panel&);
template void Layout::Remove(WidgetRect&);

void Layout::Run() {
    ++i_run;
    List<Label>::Get().Walk([](Label& label) { label.Follow(); });
    LayOutMarked();
    List<Anchor>::Get().Walk([](Anchor& anchor) { anchor.UpdateNow(); });
    List<WidgetRect>::Get().Walk([](WidgetRect& rect) { rect.Follow(); });
    List<Panel>::Get().Walk([](Panel& panel) { panel.Follow(); });
}

// A list that was laid out may change the table around it: that one is marked then and has its turn too.
void Layout::LayOutMarked() {
    constexpr size_t MOST = 10000;  // two that mark each other must not stop the game
    std::vector<Marked*>& marked = MarkedOnes();
    for (size_t i = 0; i < marked.size() && i < MOST; ++i) {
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

[[maybe_unused]] const bool b_isInFrame = [] {
    Frame::GetSteps().m_layout = Layout::Run;
    Layout::OnScreenResized.Add(Layout::UpdateRestingAnchors);
    return true;
}();

}  // namespace

void Layout::UpdateRestingAnchors() {
    List<WidgetRect>::Get().Walk([](WidgetRect& rect) {
        if (rect.GetAnchorUpdate() == AnchorUpdate::WhenEnabled) rect.UpdateAnchors();
    });
}
