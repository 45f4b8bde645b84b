#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Widget.h"
#include "game/ui/UITweener.h"

#include <vector>

// Shows or hides the object's widgets and children at the ends of a run, and changes nothing in between.
class TweenActive : public UITweener {
public:
    bool from = false, to = false;
    bool b_includeChildren = true;
    bool b_childrenOnly = false;

    TweenActive& Begin(float delay, float duration, bool to, bool from);
    TweenActive& Begin(float wait, float seconds, bool end) {  // from the current state
        return Begin(wait, seconds, end, value());
    }
    TweenActive& Begin(float seconds, bool end) { return Begin(0, seconds, end); }

    bool value();
    void SetValue(bool shown);

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void d_debug() { Collect(); }

    void OnCreate() override { Collect(); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void Collect();

    std::vector<Ref<Widget>> l_widgets;
    std::vector<Ref<SpriteRenderer>> l_sprites;
    bool b_inited = false;
};
