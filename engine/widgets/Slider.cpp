/*
 * Shows a value from 0 to 1 through a foreground and a thumb, and lets touch and arrow keys change
 * it. Both kinds of input pass through SetSteppedValue() to SetValue(), which clamps, updates the
 * display and then runs onChange.
 */
#include "engine/widgets/Slider.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(ProgressBar);
REGISTER_COMPONENT(Slider);

void ProgressBar::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("value", f_value);
    binder.Field("foreground", m_foreground);
    binder.Field("thumb", m_thumb);
    onChange.Bind("onChange", binder);
}

void ProgressBar::OnFieldsChanged() {
    f_value = Maths::Clamp01(f_value);
    onChange.AddAuthored(*this);
    if (IsActiveAndEnabled()) Show();
}

void ProgressBar::SetValue(float value) {
    value = Maths::Clamp01(value);
    // Also ends the recursion when a listener of onChange sets the same value again.
    if (f_value == value) return;
    f_value = value;
    Show();
    onChange.Run();
}

Rect ProgressBar::Track() const {
    const auto* widget = Object().Get<Widget>();
    // Without a widget, the track is 100 units wide and centred on the object: 0.25 puts the thumb
    // at -25.
    return widget ? widget->Area() : Rect{-50, 0, 100, 0};
}

void ProgressBar::Show() {
    const Rect track = Track();
    if (SceneObject* foreground = m_foreground.Get()) {
        auto* picture = foreground->Get<PictureWidget>();
        // A filled picture keeps its area and shows less of itself; other widgets change their
        // length.
        if (picture && picture->Style() == SpriteStyle::Filled) {
            picture->SetFillAmount(f_value);
        } else if (auto* widget = foreground->Get<Widget>()) {
            // Not shorter than the rounded ends; hidden at 0.
            const float length = std::max(track.width * f_value, std::min(track.height, track.width));
            widget->SetAreaInParent({track.x, widget->AreaInParent().y, length, widget->AreaInParent().height});
            widget->SetEnabled(f_value > 0);
        }
    }
    if (SceneObject* thumb = m_thumb.Get()) {
        const Vec3 place = thumb->LocalPosition();
        thumb->SetLocalPosition({track.x + track.width * f_value, place.y, place.z});
    }
}

// --- touch

void Slider::Bind(Binder& binder) {
    ProgressBar::Bind(binder);
    binder.Field("steps", i_steps);
}

void Slider::OnPress(bool down) {
    if (down) FollowTouch();
}

// Ignores the distance moved and reads the touch position again, so the value can't drift away
// from the finger.
void Slider::OnDrag(Vec2) { FollowTouch(); }

void Slider::FollowTouch() {
    const UiTouch* touch = UiCamera::CurrentTouch();
    const UiCamera* seeing = UiCamera::Current();
    const Camera* camera = seeing ? seeing->GetCamera() : nullptr;
    const Rect track = Track();
    if (!touch || !camera || !IsActiveAndEnabled() || track.width <= 0) return;
    // Track() is in the object's local units, so the touch has to be converted to them before the
    // division.
    const Vec2 place = Object().PointToLocal(camera->ScreenToWorld(touch->v2_position));
    SetSteppedValue((place.x - track.x) / track.width);
}

void Slider::SetSteppedValue(float value) {
    const auto last = static_cast<float>(i_steps - 1);
    // With 5 steps, last is 4: 0.6 becomes 2.4, rounds to 2 and gives 0.5. Up to one step, the
    // value stays free, which also avoids dividing by zero.
    SetValue(i_steps > 1 ? std::round(Maths::Clamp01(value) * last) / last : value);
}

void Slider::OnFrame() {
    if (UiCamera::Focused() != &Object()) return;
    constexpr float FREE_STEP = 0.05f;
    // The distance between neighbouring steps, 0.25 with 5 steps, so that each key press reaches
    // the next one.
    const float step = i_steps > 1 ? 1 / static_cast<float>(i_steps - 1) : FREE_STEP;
    if (Input::WentDown(Key::Left)) SetSteppedValue(Value() - step);
    if (Input::WentDown(Key::Right)) SetSteppedValue(Value() + step);
}
