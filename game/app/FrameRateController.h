#pragma once

#include "engine/scene/Component.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

class TileViewController;
class UfoController;

// A board that waits for the next swipe doesn't need 60 pictures a second. As soon as nothing moves and
// nobody touches anything the frame rate falls, and 5 seconds later a game that changed is saved.
//
// One in each theme's scene. What the scene lacks counts as resting.
class FrameRateController : public Component {
public:
    Ref<UIViews> uiController;
    Ref<TileViewController> viewController;  // the player's own board
    Ref<UfoController> ufoController;
    float idleSaveInterval = 5;  // seconds
#ifdef BUILD_DEVELOPMENT
    // While playing, memory that nobody needs goes back to the system in every 30th frame.
    static inline bool d_frequentGCroutine = false;
#endif

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool IsActive() const;
    void Rest();

    float idleSaveTimer = 0;
    bool idleSaved = false;  // once in each rest
};
