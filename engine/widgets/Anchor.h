#pragma once

#include "engine/base/Enums.h"
#include "engine/draw/Camera.h"

enum class ScreenSide { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Centre };
constexpr EnumNames<ScreenSide> NamesOf(ScreenSide) {
    return {"bottomLeft", "left", "topLeft", "top", "topRight", "right", "bottomRight", "bottom", "centre"};
}

template <class T>
class LayoutList;

// Keeps its object at a side or corner of a camera's view.
class Anchor : public Component {
public:
    // Null: the camera that handles touches.
    Camera* GetCamera() const { return m_camera.Get(); }
    void SetCamera(Camera* camera) { m_camera = camera; }

    ScreenSide Side() const { return m_side; }
    void SetSide(ScreenSide side) { m_side = side; }
    Vec2 Fraction() const { return v2_fraction; }
    void SetFraction(Vec2 ofScreen) { v2_fraction = ofScreen; }
    Vec2 Offset() const { return v2_offset; }
    void SetOffset(Vec2 units) { v2_offset = units; }  // in units of the parent, y points up
    void UpdateNow();

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    friend class LayoutList<Anchor>;
    void UpdateLayout() { UpdateNow(); }

    Ref<Camera> m_camera;
    ScreenSide m_side = ScreenSide::Centre;
    Vec2 v2_fraction, v2_offset;
    int i_layoutIndex = -1;
};
