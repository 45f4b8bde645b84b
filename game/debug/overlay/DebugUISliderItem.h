#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextField.h"
#include "game/debug/overlay/DragStrip.h"

#include <functional>

// A setting in a row of the settings page: a name, a slider with editable limits, the exact value, and a strip for
// small changes.
//
// Changes smaller than the displayed precision are ignored. A value outside the limits extends them.
class DebugUISliderItem : public Component {
public:
    using Getter = std::function<float()>;
    using Setter = std::function<void(float)>;

    Ref<Label> lbl_name;
    Ref<TextField> input_exact, input_from, input_to;
    Ref<Widget> dragger;  // its width is half of the slider's length
    Ref<Slider> slider;
    Ref<DragStrip> trigger;
    float f_dragDelta = 0.5f;
    float f_exact = 0, f_from = 0, f_to = 0;
    int i_decimalPlaces = 2;
    Getter getter;
    Setter setter;
    std::string s_format;

    void Init(const std::string& name, Getter get, Setter set, float from, float to, int decimalPlaces);
    void UpdateExactValue(float value, bool notify);
    void UpdateSlider();
    void UpdateExactValue_Slider();
    void Submit_Exact();
    void Submit_From() { SubmitBound(input_from, f_from); }
    void Submit_To() { SubmitBound(input_to, f_to); }
    void Drag();
    void d_debug();  // binds the row to a test value from 0 to 100

    void Bind(Binder& binder) override;

private:
    void SubmitBound(const Ref<TextField>& input, float& bound);
    void Write(const Ref<TextField>& input, float value) const;
    void WriteBounds() const;
    int DisplayedValue(float value) const;  // the displayed value, for comparisons

    float _f_d = 0;
};
