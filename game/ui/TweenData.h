#pragma once

#include "engine/data/Field.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenColor.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/TweenValue.h"

// Parameters of a tween, as screens store them, and functions that apply them to a tweener.
template <class T>
struct TweenDataOf {
    T from{}, to{};
    float delay = 0;
    float duration = 0;
    Curve curve;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(from);
        FIELD(to);
        FIELD(delay);
        FIELD(duration);
        FIELD(curve);
    }
};
using TweenData_float = TweenDataOf<float>;
using TweenData_Vector3 = TweenDataOf<Vec3>;
using TweenData_Color = TweenDataOf<Colour>;
using TweenData_Transform = TweenDataOf<Ref<SceneObject>>;

// Unless stated otherwise, the tweener then shows its start value. None of these functions plays it. With "destroy",
// the tweener (not its object) is destroyed after its next run.
class TweenData {
public:
    static TweenPosition& SetTweenData(TweenPosition& tweener, const TweenData_Vector3& data, bool destroy);
    static TweenScale& SetTweenData(TweenScale& tweener, const TweenData_Vector3& data, bool destroy);
    static TweenAlpha& SetTweenData(TweenAlpha& tweener, const TweenData_float& data, bool destroy);
    static TweenColor& SetTweenData(TweenColor& tweener, const TweenData_Color& data, bool destroy, bool reverseFromTo,
                                    bool reset);
    static TweenColor& SetTweenData(TweenColor& tweener, const TweenData_Color& data, Colour from, Colour to,
                                    bool destroy);
    // Fields without a value are not changed.
    static TweenColor& SetTweenData(TweenColor& tweener, float delay, float duration, const Curve& curve,
                                    const TweenData_Color* data, const TweenData_Color* blend,
                                    const TweenData_float* gamma, bool destroy);
    static TweenValue& SetTweenData(TweenValue& tweener, const TweenData_float& data);
    static TweenValue& SetTweenData(TweenValue& tweener, const TweenData_float& data, float from, float to);
    static TweenTransform& SetTweenData(TweenTransform& tweener, SceneObject* from, SceneObject* to,
                                        const TweenData_Vector3& data);
    static TweenTransform& SetTweenData(TweenTransform& tweener, const TweenData_Vector3& data);

    // --- from one tweener to another of the same class
    static UITweener& SetUITweener(UITweener& from, UITweener& to);  // shows the start value
    static TweenColor& SetTweenColor(const TweenColor& from, TweenColor& to);
    static TweenTransform& SetTweenTransform(const TweenTransform& from, TweenTransform& to);
};
