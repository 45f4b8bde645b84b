#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/effects/AutoRecycleVfx.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

// No move is left in a classic game: all buildings may line up by size, and the game goes on. It is paid by a
// new player's free continue, by a video, or by an owned continue; who has none is led to the shop. Whoever
// declines is asked what the end of the game asks.
class ReorderBuildingComponent : public GenericMenuViewComponent {
public:
    static inline Ref<ReorderBuildingComponent> Instance;

    void ShowVfx();  // the board stands in its new order

    void addListeners() override;
    void OnBeginShow() override;
    void OnBack() override { Close(); }
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void RefleshUI();
    void UpdateADBtn();
    void InitCallbacks();
    void Close();

    void UseReorderBuildingFree();
    void UseReorderBuildingOwned();
    void WatchAD();
    void JumpToStore();
    void ReorderBuilding();

    Ref<GenericMenuViewBtn> ad_free_Btn, iap_use_Btn, close_Btn;
    Ref<Label> iap_use_Label, hasReorderNumbers_label;
    Ref<SceneObject> ad_free_Label, adSprite;
    Ref<AutoRecycleVfx> reorderVfx;
    bool hasFreeTimes = false, ownReorder = false;
    int hasReorderNumbers = 0;  // owned continues
};
