#pragma once

#include "game/ui/EndStateTweener.h"

class Table;

// Tweens the object's local scale.
class TweenScale : public EndStateTweener {
public:
    Vec3 from{1, 1, 1}, to{1, 1, 1};
    bool updateTable = false;  // updates the layout of the table around it

    // From the current scale.
    static TweenScale* Begin(SceneObject& object, float duration, Vec3 scale);

    Vec3 value() const { return Object().LocalScale(); }
    void SetValue(Vec3 scale) { Object().SetLocalScale(scale); }

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<Table> m_table;  // the nearest one among the parents
};
