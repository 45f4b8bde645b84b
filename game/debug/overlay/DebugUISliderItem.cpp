/*
 * Keeps a slider, three text fields and a setting in step. Input from the slider and the text
 * fields ends in UpdateExactValue, which widens the limits, drops changes too small to display and
 * calls the setter. Drag only moves the slider. Init must run first, because it sets the limits,
 * the number format and the handlers.
 */
#include "game/debug/overlay/DebugUISliderItem.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/shell/Utils.h"

REGISTER_COMPONENT(DebugUISliderItem);

namespace {

// Accepts digit groups as shown; rejects "nan" and "inf".
std::optional<float> Read(const Ref<TextField>& input) {
    if (!input) return {};
    std::string text = input->Text();
    std::erase(text, ',');
    const std::optional<float> value = Parse::Float(text);
    // An empty result makes the submit methods return without changing the setting.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

}  // namespace

void DebugUISliderItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_name);
    FIELD(input_exact);
    FIELD(input_from);
    FIELD(input_to);
    FIELD(dragger);
    FIELD(slider);
    FIELD(trigger);
    FIELD(f_dragDelta);
    FIELD(f_exact, {.readOnly = true});
    FIELD(f_from, {.readOnly = true});
    FIELD(f_to, {.readOnly = true});
    FIELD(i_decimalPlaces, {.readOnly = true});
    binder.Method("UpdateExactValue", this, &DebugUISliderItem::UpdateExactValue);
    binder.Method("Submit_Exact", this, &DebugUISliderItem::Submit_Exact);
    binder.Method("d_debug", this, &DebugUISliderItem::d_debug);
}

void DebugUISliderItem::Init(const std::string& name, Getter get, Setter set, float from, float to, int decimalPlaces) {
    // Init can run again for another setting. Without clearing, each handler would be added twice,
    // and moving the slider below could reach the old setter.
    slider->onChange.Clear();
    trigger->onDrag.Clear();
    for (const Ref<TextField>& input : {input_from, input_to, input_exact}) input->onSubmit.Clear();

    lbl_name->SetText(name);
    f_exact = get();
    i_decimalPlaces = decimalPlaces;
    f_from = from;
    f_to = to;
    // Two decimal places give "0.##".
    s_format = decimalPlaces < 1 ? "N0" : "0." + std::string(size_t(decimalPlaces), '#');
    Write(input_exact, f_exact);
    // The value equals f_exact, so this only widens the limits if necessary and writes them; the
    // setter isn't called.
    UpdateExactValue(f_exact, true);
    UpdateSlider();

    slider->onChange.Add(this, &DebugUISliderItem::UpdateExactValue_Slider);
    trigger->onDrag.Add(this, &DebugUISliderItem::Drag);
    input_from->onSubmit.Add(this, &DebugUISliderItem::Submit_From);
    input_to->onSubmit.Add(this, &DebugUISliderItem::Submit_To);
    input_exact->onSubmit.Add(this, &DebugUISliderItem::Submit_Exact);
    getter = std::move(get);
    setter = std::move(set);
}

int DebugUISliderItem::DisplayedValue(float value) const {
    // With two decimal places, 1.23 and 1.234 both give 123 and count as equal, while 1.24 gives
    // 124.
    return Tarvik::Utils::RoundToInt(value * std::pow(10.0f, float(i_decimalPlaces)));
}

// With notify, the setter is called and the slider is left to the caller, so a value that came
// from the slider isn't written back to it. Without notify, the slider is moved and the setter
// isn't called.
void DebugUISliderItem::UpdateExactValue(float value, bool notify) {
    // The limits are widened before the slider is updated, which keeps its fraction between 0 and
    // 1.
    f_from = std::min(f_from, value);
    f_to = std::max(f_to, value);
    WriteBounds();
    if (value == f_exact || DisplayedValue(value) == DisplayedValue(f_exact)) return;
    f_exact = value;
    Write(input_exact, f_exact);
    if (!notify) return UpdateSlider();
    if (setter) setter(f_exact);
}

// With limits of 0 and 100, a value of 25 gives 0.25. Equal limits give 0 instead of a division by
// zero.
void DebugUISliderItem::UpdateSlider() { slider->SetValue(f_to > f_from ? (f_exact - f_from) / (f_to - f_from) : 0); }

void DebugUISliderItem::UpdateExactValue_Slider() {
    // The reverse of UpdateSlider: with limits of 10 and 50, a slider at 0.25 gives 20.
    UpdateExactValue(f_from + (f_to - f_from) * slider->Value(), true);
}

void DebugUISliderItem::Submit_Exact() {
    const std::optional<float> value = Read(input_exact);
    if (!value) return;
    UpdateExactValue(*value, true);
    Write(input_exact, f_exact);  // changes too small to count aren't shown either
    UpdateSlider();
}

void DebugUISliderItem::SubmitBound(const Ref<TextField>& input, float& bound) {
    const std::optional<float> value = Read(input);
    if (!value) return;
    bound = *value;
    // Passing the unchanged value corrects a limit on the wrong side of it: if the value is 20 and
    // the lower limit is set to 30, the limit returns to 20. The setter isn't called.
    UpdateExactValue(f_exact, true);
    UpdateSlider();
}

void DebugUISliderItem::Drag() {
    const UiTouch* touch = UiCamera::CurrentTouch();
    // The width is converted to pixels to match the movement of the touch. With 200 pixels and a
    // f_dragDelta of 0.5, moving by 20 pixels changes the slider by 0.05.
    const float width = float(dragger->Width()) * Widgets::PixelsPerUnit(dragger->Object());
    if (touch && width > 0) slider->SetValue(slider->Value() + f_dragDelta * touch->v2_delta.x / width);
}

void DebugUISliderItem::Write(const Ref<TextField>& input, float value) const {
    input->SetText(Format::Number(value, s_format));
}

void DebugUISliderItem::WriteBounds() const {
    Write(input_from, f_from);
    Write(input_to, f_to);
}

void DebugUISliderItem::d_debug() {
    Init(
        "Test", [this] { return _f_d; },
        [this](float value) {
            _f_d = value;
            Log::Error("slider row: {}", value);
        },
        0, 100, 2);
}
