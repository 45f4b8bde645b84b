/*
 * Keeps a global map from scene objects to their panel states and finds the state that applies to
 * an object by walking up its parents. Attach and Detach maintain the map, which owns neither
 * side, and raise the tree version.
 */
#include "engine/draw/PanelState.h"

#include "engine/draw/DrawOrder.h"
#include "engine/scene/SceneObject.h"

#include <unordered_map>

namespace {

std::unordered_map<const SceneObject*, PanelState*>& Panels() {
    // Never destroyed, so states that are destroyed at program exit can still call Detach.
    static auto* panels = new std::unordered_map<const SceneObject*, PanelState*>();
    return *panels;
}
uint32_t i_treeVersion = 1;

}  // namespace

void PanelState::Attach(SceneObject& object) {
    if (m_object == &object) return;
    Detach();
    m_object = &object;
    Panels()[&object] = this;
    ++i_treeVersion;
}

void PanelState::Detach() {
    if (!m_object) return;
    const auto found = Panels().find(m_object);
    // Another state may have attached itself to the same object since; its entry must stay.
    if (found != Panels().end() && found->second == this) Panels().erase(found);
    m_object = nullptr;
    ++i_treeVersion;
}

void PanelState::SetSortingOrder(int order) {
    if (i_sortingOrder == order) return;
    i_sortingOrder = order;
    DrawOrder::MarkUnsorted();
}

void PanelState::SetDepth(int depth) {
    if (i_depth == depth) return;
    i_depth = depth;
    DrawOrder::MarkUnsorted();
}

void PanelState::SetAlpha(float alpha) {
    if (f_alpha == alpha) return;
    f_alpha = alpha;
    ++i_alphaVersion;
}

void PanelState::SetClip(const ClipArea& clip) {
    b_clips = true;
    m_clip = clip;
}

PanelState& PanelState::Of(const SceneObject& object) {
    const auto& panels = Panels();
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto found = panels.find(above);
        if (found != panels.end()) return *found->second;
    }
    return Default();
}

PanelState& PanelState::Default() {
    // Shared by all objects without a panel, so a change to it affects them all.
    static PanelState plain;
    return plain;
}

uint32_t PanelState::TreeVersion() { return i_treeVersion; }
