#pragma once

#include "engine/scene/Component.h"
#include "game/screens/stages/StagePreview.h"

class Camera;
class SpriteWidget;
class TextureWidget;

// Shows the real place of a stage before it begins. While the card is open, the land lies behind its board, in the
// present light. On the way into the stage, the card's window grows until it fills the screen. Both show the picture of
// a camera, moved and scaled so that the real board appears in the place of the one on the card.
class StageOpening : public Component {
public:
    void ShowPlace(StagePreview& card);    // on a card that opens
    void HidePlace();                      // the card has closed
    void Begin(const StagePreview& card);  // the board must be complete
    bool IsOpen() const;                   // false: the window doesn't grow

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void FollowCard();
    void Follow(float share);  // 0: on the card, 1: fills the screen
    void Grow();
    void UseCamera(TextureWidget& shows);
    void End();
    void ReleaseCamera();

    Ref<Camera> camera;  // sees only the board and its place
    Ref<TextureWidget> picture;
    Ref<SpriteWidget> frame;

    Ref<StagePreview> m_card;  // while it shows the land
    Rect m_cardWindow;
    BoardPose m_boardOnCard;
    float f_seconds = 0;
};
