#pragma once

#include "game/ui/screens/KeshVFXPool.h"

// Entry and result of a stage. There are no stages yet, so it never shows; but the flying rewards of the
// whole game are kept here.
class KeshStageGameComponent : public Component {
public:
    static inline Ref<KeshStageGameComponent> Instance;

    Ref<KeshVFXPool> vfxPool;
    bool isSucceed = false;  // the stage was completed
    bool b_isShowing = false;

    bool isShowing() const { return b_isShowing; }
    void HideTargetUI() {}
    void TitleDeActive() {}
    void TitleActive() {}
    void ReplayGotoStateAni() {}
    void OnPauseGame() {}  // its clock
    void OnResumeGame() {}
    void ActiveStagePanel(bool /*isNotLevelMode*/) {}
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;
};
