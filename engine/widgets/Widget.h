#pragma once

#include "engine/base/Enums.h"
#include "engine/draw/Drawable.h"
#include "engine/widgets/WidgetRect.h"

// How a widget keeps its aspect ratio: ByWidth calculates the height from the width, ByHeight the reverse.
enum class AspectRule { Free, ByWidth, ByHeight };
constexpr EnumNames<AspectRule> NamesOf(AspectRule) { return {"free", "byWidth", "byHeight"}; }

// Base of everything drawn within a width and a height, such as pictures and labels. A plain Widget draws nothing and
// only reserves space. Colour, gamma, alpha and order come from Drawable.
class Widget : public Drawable, public WidgetRect {
public:
    int Width() const { return i_width; }
    int Height() const { return i_height; }
    void SetWidth(int width) { SetSize(width, i_height); }
    void SetHeight(int height) { SetSize(i_width, height); }
    void SetSize(int width, int height);  // at least 0; the aspect rule may change the other value

    // The drawing order, on the same scale as sprites, particles and trails.
    int Depth() const { return Order(); }
    void SetDepth(int depth) { SetOrder(depth); }

    // The object's position within the area: {0, 0} is the bottom left, {1, 1} the top right. The area doesn't move.
    Vec2 Pivot() const { return v2_pivot; }
    void SetPivot(Vec2 pivot);

    void SetAspectRule(AspectRule rule);

    // All widgets below fade with this one's alpha, such as a button's label with the button.
    void SetFadesChildren(bool fades);

    Rect Area() const override;
    void SetAreaInParent(const Rect& areaInParent) override;
    Component& RectComponent() const override { return const_cast<Widget&>(*this); }
    using Drawable::Slot;
    Rect LocalBounds() override { return Area(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    float ExtraAlpha() const override;
    virtual void OnSizeChanged() {}

private:
    static void MarkChildrenChanged(const SceneObject& object);

    int i_width = 100, i_height = 100;
    Vec2 v2_pivot{0.5f, 0.5f};
    AspectRule m_aspectRule = AspectRule::Free;
    float f_aspectRatio = 1;
    bool b_fadesChildren = false;
    float f_filledAlpha = 1;
};

namespace Widgets {

// The bounds of an object's widgets, including those below it, in units of another object (by default its own). Empty
// without widgets.
Rect BoundsBelow(const SceneObject& object, const SceneObject* seenFrom = nullptr, bool inactiveToo = false);
// The size of one unit of the object on the screen, in pixels.
float PixelsPerUnit(const SceneObject& object);

}  // namespace Widgets
