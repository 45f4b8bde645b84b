#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

// Colours a pressable object according to its state: several widgets, each with its own colours. Without entries it
// colours all widgets of the object and its children. Needs a Collider.
//
// State::Disabled is the same as SetPressable(false). It stays until it is changed, even while the screen is hidden.
class ButtonColorsBase : public Component, public TouchListener {
public:
    enum class State { Normal, Pressed, Disabled };

    struct Target {
        Ref<SceneObject> go;
        bool b_includeChildren = true;
        void Bind(Binder& binder);
    };
    struct Entry {
        std::vector<Target> l_targets;
        Colour normal_color, normal_lbcolor, normal_blend{1, 1, 1, 0};
        float normal_gamma = 1;
        Colour pressed_color, pressed_lbcolor, pressed_blend{1, 1, 1, 32 / 255.0f};
        float pressed_gamma = 1.064f;
        Colour disabled_color{0.5f, 0.5f, 0.5f}, disabled_lbcolor{0.5f, 0.5f, 0.5f}, disabled_blend{0, 0, 0, 0.5f};
        float disabled_gamma = 1;
        bool b_tweenColor = false, b_tweenBlend = true, b_tweenGamma = true;
        void Bind(Binder& binder);
    };

    float duration_pressed = 0.02f, duration_released = 0.2f, duration_disabled = 0;
    AuthoredEvent onClick, onPress, onRelease;
    std::vector<Entry> l_entries;

    State state() const { return mState; }
    virtual void SetState(State state, bool instant = false);
    void SetCallback(std::function<void()> action) { onClick.Set(std::move(action)); }
    void SetOnPress(std::function<void()> action) { onPress.Set(std::move(action)); }
    void SetOnRelease(std::function<void()> action) { onRelease.Set(std::move(action)); }

    void OnFirstFrame() override { InitIfNeeded(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void OnPress(bool down) override;
    void OnDragOver() override;
    void OnDragOut() override;
    void OnClick() override;
    void OnPressable(bool pressable) override;
    void Bind(Binder& binder) override;

protected:
    struct Look {
        Colour m_colour, m_labelColour, m_blendColour;
        float f_gamma;
    };
    // Sets defaults for what the scene doesn't specify: the targets and the normal colours.
    virtual void OnInit();
    virtual void ReadNormalColours(Entry& entry) = 0;
    virtual void Apply(const Entry& entry, const Look& look, const std::vector<Widget*>& widgets, bool instant) = 0;
    virtual Ref<ButtonColorsBase>& Current() = 0;  // the instance whose click callbacks are running, per class

    void ApplyTo(Widget& widget, const Entry& entry, const Look& look, Colour colour, bool instant);

private:
    void InitIfNeeded();
    void HandlePress(bool down);
    void UpdateColor(bool instant);
    float Duration() const;
    Look LookOf(const Entry& entry) const;

    bool mInitDone = false;
    State mState = State::Normal;
};

// The same colours for all widgets.
class UIButtonColors : public ButtonColorsBase {
public:
    static inline Ref<ButtonColorsBase> current;

protected:
    void ReadNormalColours(Entry& entry) override;
    void Apply(const Entry& entry, const Look& look, const std::vector<Widget*>& widgets, bool instant) override;
    Ref<ButtonColorsBase>& Current() override { return current; }
};

// For buttons with text: separate colours for sprites and labels.
class UIButtonColors2 : public ButtonColorsBase {
public:
    static inline Ref<ButtonColorsBase> current;

protected:
    void ReadNormalColours(Entry& entry) override;
    void Apply(const Entry& entry, const Look& look, const std::vector<Widget*>& widgets, bool instant) override;
    Ref<ButtonColorsBase>& Current() override { return current; }
};
