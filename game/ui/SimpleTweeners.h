#pragma once

#include "engine/draw/Camera.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweener.h"

// Tweeners that each change one property of a component on the same object. Without that component they run without
// effect.
template <class T>
class PropertyTweener : public UITweener {
public:
    T from{}, to{};

    virtual T value() const = 0;
    virtual void SetValue(T value) = 0;

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool) override { SetValue(from * (1 - factor) + to * factor); }

    // The component, looked up once.
    template <class Target>
    Target* Find(Ref<Target>& found) const {
        if (!found) found = Object().template Get<Target>();
        return found.Get();
    }
};

// Works with a panel or any drawable.
class TweenAlpha : public PropertyTweener<float> {
public:
    TweenAlpha() { from = to = 1; }
    static TweenAlpha* Begin(SceneObject& object, float duration, float alpha);
    float value() const override;
    void SetValue(float alpha) override;

private:
    mutable Ref<Panel> m_panel;
    mutable Ref<Drawable> m_drawable;
};

// Angles in degrees, not normalised: 0 to 720 makes two turns.
class TweenRotation : public PropertyTweener<Vec3> {
public:
    Vec3 value() const override { return Object().LocalEuler(); }
    void SetValue(Vec3 degrees) override { Object().SetLocalEuler(degrees); }
};

class TweenWidth : public PropertyTweener<float> {
public:
    TweenWidth() { from = to = 100; }
    float value() const override;
    void SetValue(float width) override;

private:
    mutable Ref<Widget> m_widget;
};

class TweenHeight : public PropertyTweener<float> {
public:
    TweenHeight() { from = to = 100; }
    float value() const override;
    void SetValue(float height) override;

private:
    mutable Ref<Widget> m_widget;
};

// Tweens the fill amount of a picture.
class TweenFillAmount : public PropertyTweener<float> {
public:
    TweenFillAmount() { from = to = 1; }
    float value() const override;
    void SetValue(float amount) override;

private:
    mutable Ref<PictureWidget> m_picture;
};

class TweenFieldOfView : public PropertyTweener<float> {
public:
    TweenFieldOfView() { from = to = 45; }
    float value() const override;
    void SetValue(float degrees) override;

private:
    mutable Ref<Camera> m_camera;
};

class TweenOrthographicSize : public PropertyTweener<float> {
public:
    TweenOrthographicSize() { from = to = 1; }
    float value() const override;
    void SetValue(float halfHeight) override;

private:
    mutable Ref<Camera> m_camera;
};

class TweenVolume : public PropertyTweener<float> {
public:
    TweenVolume() { from = to = 1; }
    float value() const override;
    void SetValue(float volume) override;

private:
    mutable Ref<SoundSource> m_source;
};
