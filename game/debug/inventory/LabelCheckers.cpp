/*
 * Shows which labels use a font, and changes the font of chosen labels. LabelChecker groups the
 * labels found for each root by the name from LabelFont::Of, and ChangeFont compares the same
 * names to decide which labels to change.
 */
#include "game/debug/inventory/LabelCheckers.h"

#include "engine/data/Binder.h"
#include "game/debug/inventory/LabelFont.h"
#include "game/debug/inventory/SceneSearch.h"

REGISTER_COMPONENT(LabelChecker);
REGISTER_COMPONENT(ChangeFont);

void LabelUsingSet::Bind(Binder& binder) {
    FIELD(font);
    FIELD(list_go);
}

void LabelChecker::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(list_font);
    binder.Method("searchUIButtonOffset", this, &LabelChecker::searchUIButtonOffset);
    binder.Method("clearUp", this, &LabelChecker::clearUp);
}

void LabelChecker::searchUIButtonOffset() {
    // Starts afresh, since AddTo would otherwise append to the groups of the last search.
    list_font.clear();
    for (const auto& root : go_root) {
        for (const auto* label : SceneSearch::FindActive<Label>(root.Get()))
            SceneSearch::AddTo(list_font, &LabelUsingSet::font, LabelFont::Of(*label), label->Object());
    }
}

void ChangeFont::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbls);
    FIELD(from);
    FIELD(to);
    binder.Method("d_debug", this, &ChangeFont::d_debug);
}

void ChangeFont::d_debug() {
    for (const auto& label : lbls) {
        // Set refuses a name that is not "Manrope " and three digits; the label then keeps its
        // font.
        if (label && LabelFont::Of(*label) == from) LabelFont::Set(*label, to);
    }
}
