#pragma once

#include "engine/draw/Drawable.h"
#include "engine/widgets/WidgetRect.h"

// Keeps width and height in proportion.
enum class AspectRule { Free, ByWidth, ByHeight };
constexpr std::array<std::string_view, 3> NamesOf(AspectRule) { return {"free", "byWidth", "byHeight"}; }

// Base of everything that draws within a width and a height: pictures, labels. Plain, it draws nothing
// and only holds a place. Colour, blend colour, gamma, alpha and order are those of every drawable.
class Widget : public Drawable, public WidgetRect {
public:
    int Width() const { return i_width; }
    int Height() const { return i_height; }
    void SetWidth(int width) { SetSize(width, i_height); }
    void SetHeight(int height) { SetSize(i_width, height); }
    void SetSize(int width, int height);  // at least 0; the aspect rule may change the other one

    // One scale with the order of sprites, particles and trails.
    int Depth() const { return Order(); }
    void SetDepth(int depth) { SetOrder(depth); }

    // Where the object's place lies in the area: {0, 0} bottom left, {1, 1} top right. The area stays.
    Vec2 Pivot() const { return v2_pivot; }
    void SetPivot(Vec2 pivot);

    void SetAspectRule(AspectRule rule);

    // Whatever is drawn by widgets below it fades with this one's alpha: a button with its label.
    void SetFadesChildren(bool fades);

    Rect Area() const override;
    void PlaceIn(const Rect& areaInParent) override;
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
    static void MarkChildren(const SceneObject& object);

    int i_width = 100, i_height = 100;
    Vec2 v2_pivot{0.5f, 0.5f};
    AspectRule m_aspectRule = AspectRule::Free;
    float f_aspectRatio = 1;
    bool b_fadesChildren = false;
    float f_filledAlpha = 1;
};

namespace Widgets {

// All that widgets below the object cover, itself too, in units of another object (or its own).
// Empty without any.
Rect BoundsBelow(const SceneObject& object, const SceneObject* seenFrom = nullptr, bool inactiveToo = false);
// In the picture of the camera that sees it.
float PixelsPerUnit(const SceneObject& object);

}  // namespace Widgets
