#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenLabel.h"

// The player's gems and match coins, shown above the multiplayer screens.
class MPComponent_Top : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Top> Instance;

    Ref<Label> lbl_mpCoin;

    void ReportModeDuration();

    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    void OnBack() override {}  // handled by the screen below
    void Bind(Binder& binder) override;

private:
    void HandlePlusKey();

    Ref<SceneObject> go_strip;
    Ref<SpriteWidget> spr_coin;
    Ref<Label> lbl_coin;
    Ref<TweenLabel> twn_coins, twn_mpCoins;
    Ref<GenericMenuViewBtn> btn_coins;
    float duration = 0;
};
