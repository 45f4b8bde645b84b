#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/effects/AutoRecycleVfx.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

// Offered when no move is possible in a classic game: sorts all buildings by level, and the game continues. It costs a
// new player's free continue, a video, or an owned continue; without any of these it opens the shop. If the player
// declines, the usual question at the end of a game follows.
class ReorderBuildingComponent : public GenericMenuViewComponent {
public:
    static inline Ref<ReorderBuildingComponent> Instance;

    void ShowVfx();  // animates the sorted board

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
    void PlaceButtons();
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
    int hasReorderNumbers = 0;  // number of owned continues
};
