#include "game/ui/TweenActive.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenActive);

TweenActive& TweenActive::Begin(float wait, float seconds, bool end, bool start) {
    from = start;
    to = end;
    Restart(wait, seconds);
    return *this;
}

void TweenActive::Collect() {
    b_inited = true;
    l_widgets.clear();
    l_sprites.clear();
    if (b_childrenOnly) return;
    for (Widget* widget : Object().GetAll<Widget>()) l_widgets.push_back(widget);
    for (SpriteRenderer* sprite : Object().GetAll<SpriteRenderer>()) l_sprites.push_back(sprite);
}

bool TweenActive::value() {
    if (!b_inited) Collect();
    if (b_includeChildren && Object().ChildCount() > 0) return Object().Child(0)->IsActiveSelf();
    if (!l_sprites.empty() && l_sprites[0]) return l_sprites[0]->IsEnabled();
    if (!l_widgets.empty() && l_widgets[0]) return l_widgets[0]->IsEnabled();
    return Object().IsActiveSelf();
}

void TweenActive::SetValue(bool shown) {
    if (!b_inited) Collect();
    if (!b_childrenOnly) {
        for (const Ref<Widget>& widget : l_widgets) {
            if (widget) widget->SetEnabled(shown);
        }
        for (const Ref<SpriteRenderer>& sprite : l_sprites) {
            if (sprite) sprite->SetEnabled(shown);
        }
    }
    if (!b_includeChildren && !b_childrenOnly) return;
    for (int i = 0; i < Object().ChildCount(); ++i) Object().Child(i)->SetActive(shown);
}

void TweenActive::OnUpdate(float factor, bool /*isFinished*/) {
    if (factor >= 1) return SetValue(to);
    if (factor <= 0) SetValue(from);
}

void TweenActive::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(b_includeChildren);
    FIELD(b_childrenOnly);
}
