#include "game/ui/TweenColor.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(TweenColor);

TweenColor* TweenColor::Begin(SceneObject& object, float duration, Colour colour) {
    return Begin(object, duration, true, colour, false, {0, 0, 0, 0}, false, 1);
}

TweenColor* TweenColor::Begin(SceneObject& object, float duration, bool tweenBase, Colour col_base, bool tweenBlend,
                              Colour col_blend, bool tweenGamma, float f_gamma) {
    auto* tweener = UITweener::Begin<TweenColor>(object, duration);
    if (!tweener) return nullptr;
    const Drawable* target = tweener->Target();
    const bool isWidget = tweener->b_isWidget;
    tweener->b_tweenBase = tweenBase;
    tweener->from = tweener->value();
    tweener->to = col_base;
    tweener->b_tweenBlend = isWidget && tweenBlend;
    tweener->b_tweenGamma = isWidget && tweenGamma;
    if (isWidget) {
        tweener->from_blend = target->BlendColour();
        tweener->to_blend = col_blend;
        tweener->from_gamma = target->Gamma();
        tweener->to_gamma = f_gamma;
    }
    tweener->FinishIfInstant(duration);
    return tweener;
}

Drawable* TweenColor::Target() const {
    if (m_target) return m_target.Get();
    Widget* widget = Object().Get<Widget>();
    b_isWidget = widget;
    m_target = widget ? widget : Object().Get<Drawable>();
    return m_target.Get();
}

Colour TweenColor::value() const {
    const Drawable* target = Target();
    return target ? target->GetColour() : Colour{};
}

void TweenColor::SetValue(Colour colour) {
    if (Drawable* target = Target()) target->SetColour(colour);
}

void TweenColor::OnUpdate(float factor, bool /*isFinished*/) {
    Drawable* target = Target();
    if (!target) return;
    if (b_tweenBase) target->SetColour(Maths::Lerp(from, to, factor));
    if (!b_isWidget) return;
    if (b_tweenBlend) target->SetBlendColour(Maths::Lerp(from_blend, to_blend, factor));
    if (b_tweenGamma) target->SetGamma(Maths::Lerp(from_gamma, to_gamma, factor));
}

void TweenColor::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(b_tweenBase);
    FIELD(b_tweenBlend);
    FIELD(from_blend);
    FIELD(to_blend);
    FIELD(b_tweenGamma);
    FIELD(from_gamma);
    FIELD(to_gamma);
    FIELD(from);
    FIELD(to);
}
