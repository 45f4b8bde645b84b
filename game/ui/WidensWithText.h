#pragma once

#include "engine/scene/Component.h"

class Label;

// Widens its picture for a text that is longer than usual, such as a badge for a number with three digits. The label
// must be wide enough for the longest one.
class WidensWithText : public Component {
public:
    Ref<Label> label;
    void OnEnable() override { UpdateWidth(); }
    void OnLateFrame() override { UpdateWidth(); }
    void Bind(Binder& binder) override;

private:
    void UpdateWidth();

    int i_minWidth = 0;  // the width for short texts, as in the template
};
