#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

class Camera;
class Collider;

// Added to a Camera, makes the objects in its view touchable. The camera may also draw to a texture that fills the
// screen. If the views of several cameras overlap, the camera drawn last comes first.
class UiCamera : public Component {
public:
    Camera* GetCamera() const;

    // The one that handles events: the enabled one drawn last, or null.
    static UiCamera* Current();

    // The frontmost object at a pixel, with the origin at the bottom left. Buttons that can't be seen there yet are
    // skipped (Collider::IsAppearing).
    static Collider* ColliderAt(Vec2 pixel);
    // Touches that hit nothing can become swipes on the board.
    static bool HitsAnything(Vec2 pixel) { return ColliderAt(pixel) != nullptr; }

    // The touch whose listener is being called; null otherwise.
    static UiTouch* CurrentTouch();
    // The touch that is pressing this object.
    static UiTouch* TouchPressing(const SceneObject& object);
    static const std::vector<UiTouch>& Touches();
    // The press that is being handled: that of a listener's touch, or Enter in this frame.
    static UiPress CurrentPress();

    // The object that gets keys and typed text. Null removes the focus.
    static SceneObject* Focused();
    static void SetFocused(SceneObject* object);

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
};
