#pragma once

#include "engine/scene/Component.h"
#include "game/screens/stages/StagePreview.h"

class Camera;
class SpriteWidget;
class TextureWidget;

// The way from the card into the stage: the card's window grows until it fills the screen. It shows the picture of a
// camera in front of the real board, moved and scaled so that this board starts in the place of the one on the card.
class StageOpening : public Component {
public:
    void Begin(const StagePreview& card);  // the board must be complete
    bool IsOpen() const;                   // false: nothing is shown

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Follow(float share);  // 0: on the card, 1: fills the screen
    void MakeTarget();
    void End();

    Ref<Camera> camera;  // sees only the board and its place
    Ref<TextureWidget> picture;
    Ref<SpriteWidget> frame;

    Rect m_cardWindow;
    BoardPose m_boardOnCard;
    float f_seconds = 0;
};
