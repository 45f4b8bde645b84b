/*
 * Sorts labels into one entry per font and edits whole entries at once. _FindAll and _FindParent
 * hand their labels to Process, which rebuilds l_entries; UpdateTargetDepth and _ConvertFont then
 * work on these entries, so a search has to come first. Both edits report to SceneChanges, the
 * font change through LabelFont::Set.
 */
#include "game/debug/inventory/FontTool.h"

#include "engine/data/Binder.h"
#include "game/debug/inventory/LabelFont.h"
#include "game/debug/inventory/SceneSearch.h"

REGISTER_COMPONENT(FontTool);

void FontTool::FontEntry::Bind(Binder& binder) {
    FIELD(font);
    FIELD(depth);
    FIELD(targetDepth);
    FIELD(l_labels);
}
void FontTool::RightClickToFindInParent::Bind(Binder& binder) { FIELD(trans); }
void FontTool::RightClickToConvertFont::Bind(Binder& binder) {
    FIELD(from);
    FIELD(to);
}

void FontTool::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_entries);
    FIELD(RClickToFindInParent);
    FIELD(RClickToConvertFont);
    binder.Method("_FindAll", this, &FontTool::_FindAll);
    binder.Method("_FindParent", this, &FontTool::_FindParent);
    binder.Method("UpdateTargetDepth", this, &FontTool::UpdateTargetDepth);
    binder.Method("_ConvertFont", this, &FontTool::_ConvertFont);
    binder.Method("_ConvertBitmapFont", this, &FontTool::_ConvertBitmapFont);
}

void FontTool::_FindAll() { Process(SceneSearch::FindInCurrentScene<Label>()); }

void FontTool::_FindParent() {
    if (RClickToFindInParent.trans) Process(RClickToFindInParent.trans->GetAllInChildren<Label>(true));
}

std::vector<FontTool::FontEntry>::iterator FontTool::Find(const std::string& font) {
    return std::ranges::find(l_entries, font, &FontEntry::font);
}

void FontTool::Process(const std::vector<Label*>& labels) {
    l_entries.clear();
    for (Label* label : labels) {
        const std::string font = LabelFont::Of(*label);
        const int depth = label->Depth();
        auto entry = Find(font);
        if (entry == l_entries.end()) {
            // The range starts as the label's own depth, so min and max below work from the first
            // label: depths 5, 3 and 8 give 3 to 8.
            l_entries.push_back({.font = font, .bitmapFont = {}, .depth = {depth, depth}, .l_labels = {}});
            // push_back can move the entries, which invalidates the old iterator.
            entry = std::prev(l_entries.end());
        }
        entry->l_labels.push_back(label);
        entry->depth.from = std::min(entry->depth.from, depth);
        entry->depth.to = std::max(entry->depth.to, depth);
        // The lowest depth is the default target, so UpdateTargetDepth moves the whole group to it
        // unless another value is entered.
        entry->targetDepth = entry->depth.from;
    }
}

void FontTool::UpdateTargetDepth() {
    for (FontEntry& entry : l_entries) {
        for (const auto& label : entry.l_labels) {
            if (!label) continue;
            SceneChanges::Add(label->Object(), "Label.order", std::to_string(label->Depth()),
                              std::to_string(entry.targetDepth));
            label->SetDepth(entry.targetDepth);
        }
        entry.depth.from = entry.depth.to = entry.targetDepth;
    }
}

void FontTool::_ConvertFont() {
    const auto& [from, to] = RClickToConvertFont;
    const auto source = Find(from);
    // Equal fonts must stop here: source and target would be the same entry, and push_back would
    // grow the list that the loop runs over.
    if (source == l_entries.end() || from == to) return;
    const auto target = Find(to);
    for (const auto& label : source->l_labels) {
        // Set is tested before target, so labels are converted even if no entry has the new font
        // yet.
        if (!label || !LabelFont::Set(*label, to) || target == l_entries.end()) continue;
        target->l_labels.push_back(label);
        target->depth.from = std::min(target->depth.from, label->Depth());
        target->depth.to = std::max(target->depth.to, label->Depth());
    }
    l_entries.erase(source);
}

// Bitmap fonts aren't used, so there is nothing to find.
void FontTool::_ConvertBitmapFont() {}
