#pragma once

#include "engine/draw/Drawable.h"
#include "game/ui/UITweener.h"

// Tweens the three colour properties of a widget: colour, blend colour and gamma. Other drawables only have the first.
class TweenColor : public UITweener {
public:
    bool b_tweenBase = true;
    bool b_tweenBlend = false;
    Colour from_blend, to_blend;
    bool b_tweenGamma = false;
    float from_gamma = 1, to_gamma = 1;
    Colour from, to;

    static TweenColor* Begin(SceneObject& object, float duration, Colour colour);
    static TweenColor* Begin(SceneObject& object, float duration, bool b_tweenBase, Colour col_base, bool b_tweenBlend,
                             Colour col_blend, bool b_tweenGamma, float f_gamma);

    Colour value() const;
    void SetValue(Colour colour);

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Drawable* Target() const;  // the widget if there is one, else another drawable
    mutable Ref<Drawable> m_target;
    mutable bool b_isWidget = false;
};
