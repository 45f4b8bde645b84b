#pragma once

#include "engine/widgets/Label.h"
#include "game/older/screens/EliminationPatterns.h"
#include "game/ui/GenericMenuViewComponent.h"

// Shows the patterns one by one.
class PatternPage : public GenericMenuViewComponent {
public:
    Ref<PatternSelector> selector;
    Ref<Label> lbl_number;
    Ref<GenericMenuViewBtn> btn_previous, btn_next, btn_close;
    int i_pattern = 0;

    void Show(int pattern);  // wraps around after the last one

    void OnBeginShow() override;
    void OnBack() override;
    void Bind(Binder& binder) override;
};
