#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

class Camera;
class Collider;

// Beside a Camera: touches reach what that camera sees, also through a texture that fills the screen. Of
// several, the last drawn one is asked first.
class UiCamera : public Component {
public:
    Camera* GetCamera() const;

    // The one that handles events now: the last drawn one that is on. None without any.
    static UiCamera* Current();

    // What lies in front at a pixel of the picture, origin at the bottom left.
    static Collider* ColliderAt(Vec2 pixel);
    // Decides whether a press may become a swipe on the board.
    static bool HitsAnything(Vec2 pixel) { return ColliderAt(pixel) != nullptr; }

    // While a listener is called: whose touch it is. None otherwise.
    static UiTouch* CurrentTouch();
    // The touch that holds this object pressed.
    static UiTouch* TouchPressing(const SceneObject& object);
    static const std::vector<UiTouch>& Touches();
    // How far from the previous press the one began that is being handled: a listener's touch, or Enter in this
    // frame. Two presses of Enter are at the same place. Infinite without a press, and between a touch and Enter.
    static float CentimetresFromLastPress();

    // Keys and typed text go there. None ends it.
    static SceneObject* Focused();
    static void SetFocused(SceneObject* object);

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
};
