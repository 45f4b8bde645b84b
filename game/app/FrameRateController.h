#pragma once

#include "engine/scene/Component.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

class TileViewController;
class UfoController;

// Lowers the frame rate while nothing moves and there is no input. After 5 seconds at rest, it saves a changed game.
//
// Each theme's scene has one. Missing references count as inactive.
class FrameRateController : public Component {
public:
    Ref<UIViews> uiController;
    Ref<TileViewController> viewController;  // the player's own board
    Ref<UfoController> ufoController;
    float idleSaveInterval = 5;  // seconds
#ifdef BUILD_DEVELOPMENT
    // Returns unused memory to the system in every 30th frame of a game.
    static inline bool d_frequentGCroutine = false;
#endif

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool NeedsFullRate() const;
    void UpdateIdle();

    float idleSaveTimer = 0;
    bool idleSaved = false;  // already saved during this rest
};
