/*
 * Turns touches and state changes into colours. SetState is the centre: it stores the state,
 * colours the widgets and keeps the pressable flag in step. UpdateColor collects the widgets of
 * each entry, LookOf picks the colours for the state, and the subclass's Apply decides which
 * colour a widget gets before it is tweened or set. Initialisation must come before the first
 * change, because missing normal colours are read from the widgets as they stand.
 */
#include "game/ui/UIButtonColors.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/UiCamera.h"
#include "game/ui/TweenColor.h"

REGISTER_COMPONENT(UIButtonColors);
REGISTER_COMPONENT(UIButtonColors2);

void ButtonColorsBase::Target::Bind(Binder& binder) {
    FIELD(go);
    FIELD(b_includeChildren);
}

void ButtonColorsBase::Entry::Bind(Binder& binder) {
    FIELD(l_targets);
    FIELD(normal_color);
    FIELD(normal_lbcolor);
    FIELD(normal_blend);
    FIELD(normal_gamma);
    FIELD(pressed_color);
    FIELD(pressed_lbcolor);
    FIELD(pressed_blend);
    FIELD(pressed_gamma);
    FIELD(disabled_color);
    FIELD(disabled_lbcolor);
    FIELD(disabled_blend);
    FIELD(disabled_gamma);
    FIELD(b_tweenColor);
    FIELD(b_tweenBlend);
    FIELD(b_tweenGamma);
}

void ButtonColorsBase::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(duration_pressed);
    FIELD(duration_released);
    FIELD(duration_disabled);
    onClick.Bind("onClick", binder);
    onPress.Bind("onPress", binder);
    onRelease.Bind("onRelease", binder);
    FIELD(l_entries);
    binder.Method("SetState", this, &ButtonColorsBase::SetState);
}

void ButtonColorsBase::OnFieldsChanged() {
    onClick.AddAuthored(*this);
    onPress.AddAuthored(*this);
    onRelease.AddAuthored(*this);
}

void ButtonColorsBase::InitIfNeeded() {
    if (!std::exchange(mInitDone, true)) OnInit();
}

void ButtonColorsBase::OnInit() {
    if (l_entries.empty()) l_entries.emplace_back();
    for (Entry& entry : l_entries) {
        // An entry with targets keeps its stored colours. One without covers this object and its
        // children and takes its normal colours from them.
        if (!entry.l_targets.empty()) continue;
        entry.l_targets.push_back({&Object(), true});
        ReadNormalColours(entry);
    }
}

// --- touches

void ButtonColorsBase::OnEnable() {
    // A touch that is already down when the object appears counts as a press.
    if (UiCamera::TouchPressing(Object())) HandlePress(true);
}

void ButtonColorsBase::OnDisable() {
    // Before initialisation the normal colours may not have been read yet, and painting them would
    // spoil the widgets.
    if (!mInitDone) return;
    // OnPress ignores a release that arrives while the component is disabled, so the press ends
    // here. Disabled is kept.
    if (mState == State::Pressed) mState = State::Normal;
    UpdateColor(true);
}

void ButtonColorsBase::OnPress(bool down) {
    if (IsActiveAndEnabled() && UiCamera::CurrentTouch()) HandlePress(down);
}

void ButtonColorsBase::HandlePress(bool down) {
    if (IsPressable()) SetState(down ? State::Pressed : State::Normal);  // its own action may have disabled it
    (down ? onPress : onRelease).Run();
}

void ButtonColorsBase::OnDragOver() {
    if (IsActiveAndEnabled()) SetState(State::Pressed);
}

void ButtonColorsBase::OnDragOut() {
    // Without the IsPressable check, leaving a disabled button would set it to Normal and make it
    // pressable again.
    if (IsActiveAndEnabled() && IsPressable()) SetState(State::Normal);
}

void ButtonColorsBase::OnClick() {
    Ref<ButtonColorsBase>& running = Current();
    // The variable is shared by the buttons of a class, so a click during another one's callbacks
    // is dropped.
    if (running || !IsActiveAndEnabled() || !IsPressable()) return;
    // Always cleared, even if a click closes its own screen or throws: otherwise no other button would react.
    struct Clearing {
        // Refers to the static variable, not to a member of this button, which onClick may
        // destroy.
        Ref<ButtonColorsBase>& m_running;
        ~Clearing() { m_running = nullptr; }
    } clearing{running};
    running = this;
    onClick.Run();
}

// --- colours

void ButtonColorsBase::SetState(State state, bool instant) {
    // Comes before the state changes, so that the normal colours are read from widgets this class
    // hasn't coloured yet.
    InitIfNeeded();
    if (state == mState) return;
    mState = state;
    UpdateColor(instant);
    // mState is already up to date, so an OnPressable call that results from this finds nothing to
    // change.
    SetPressable(state != State::Disabled);
}

void ButtonColorsBase::OnPressable(bool pressable) {
    // Acts only if the two disagree: false in Normal gives Disabled, true in Disabled gives
    // Normal, and true in Pressed changes nothing.
    if (pressable == (mState == State::Disabled)) SetState(pressable ? State::Normal : State::Disabled, true);
}

float ButtonColorsBase::Duration() const {
    // mState is already the new state, so a press takes duration_pressed and the way back
    // duration_released.
    switch (mState) {
        case State::Normal: return duration_released;
        case State::Pressed: return duration_pressed;
        case State::Disabled: return duration_disabled;
    }
    return 0;
}

ButtonColorsBase::Look ButtonColorsBase::LookOf(const Entry& e) const {
    switch (mState) {
        case State::Pressed: return {e.pressed_color, e.pressed_lbcolor, e.pressed_blend, e.pressed_gamma};
        case State::Disabled: return {e.disabled_color, e.disabled_lbcolor, e.disabled_blend, e.disabled_gamma};
        default: return {e.normal_color, e.normal_lbcolor, e.normal_blend, e.normal_gamma};
    }
}

// Includes inactive widgets, so that they reappear with the right colours.
void ButtonColorsBase::UpdateColor(bool instant) {
    for (const Entry& entry : l_entries) {
        // Collected anew each time, so widgets added later are coloured too.
        std::vector<Widget*> widgets;
        for (const Target& target : entry.l_targets) {
            if (!target.go) continue;
            const auto found =
                target.b_includeChildren ? target.go->GetAllInChildren<Widget>(true) : target.go->GetAll<Widget>();
            widgets.insert(widgets.end(), found.begin(), found.end());
        }
        Apply(entry, LookOf(entry), widgets, instant);
    }
}

void ButtonColorsBase::ApplyTo(Widget& widget, const Entry& entry, const Look& look, Colour colour, bool instant) {
    if (!instant) {
        TweenColor::Begin(widget.Object(), Duration(), entry.b_tweenColor, colour, entry.b_tweenBlend,
                          look.m_blendColour, entry.b_tweenGamma, look.f_gamma);
        return;
    }
    // A tween still running would overwrite the values set below. Those in groups other than 0 are
    // left running.
    for (TweenColor* running : widget.Object().GetAll<TweenColor>()) {
        if (running->tweenGroup == 0) running->SetEnabled(false);
    }
    if (entry.b_tweenColor) widget.SetColour(colour);
    if (entry.b_tweenBlend) widget.SetBlendColour(look.m_blendColour);
    if (entry.b_tweenGamma) widget.SetGamma(look.f_gamma);
}

namespace {

void ReadFrom(const Widget* widget, ButtonColorsBase::Entry& entry) {
    if (!widget) return;
    // The pressed colour starts equal to the normal one, so by default a press shows only through
    // blend and gamma.
    entry.normal_color = entry.pressed_color = widget->GetColour();
    entry.normal_blend = widget->BlendColour();
    entry.normal_gamma = widget->Gamma();
}

}  // namespace

void UIButtonColors::ReadNormalColours(Entry& entry) { ReadFrom(Object().GetInChildren<Widget>(true), entry); }

void UIButtonColors::Apply(const Entry& entry, const Look& look, const std::vector<Widget*>& widgets, bool instant) {
    for (Widget* widget : widgets) ApplyTo(*widget, entry, look, look.m_colour, instant);
}

void UIButtonColors2::ReadNormalColours(Entry& entry) {
    ReadFrom(Object().GetInChildren<PictureWidget>(true), entry);
    if (const Label* label = Object().GetInChildren<Label>(true)) entry.normal_lbcolor = label->GetColour();
}

void UIButtonColors2::Apply(const Entry& entry, const Look& look, const std::vector<Widget*>& widgets, bool instant) {
    for (Widget* widget : widgets) {
        // Widgets that are neither labels nor pictures are left alone.
        if (!dynamic_cast<Label*>(widget)) {
            if (dynamic_cast<PictureWidget*>(widget)) ApplyTo(*widget, entry, look, look.m_colour, instant);
        } else if (!instant) {
            ApplyTo(*widget, entry, look, look.m_labelColour, false);
        } else if (entry.b_tweenColor) {  // set at once; labels only take the colour
            widget->SetColour(look.m_labelColour);
        }
    }
}
