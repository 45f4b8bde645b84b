#pragma once

#include "game/board/effects/AutoRecycleVfx.h"
#include "game/screens/TitleTown.h"
#include "game/screens/themes/ThemeSelector.h"

#include <string>
#include <vector>

struct InAppPurchaseInfo;

// The theme selection. The first choice of a new player is free and can't be skipped.
//
//   ThemeComponent2::Instance->Init("FR");
//   UIController::Instance->AddViewOnTop(UIView::Theme, HIDE_PREVIOUS);
//
// It belongs to the root of the interface and survives scene changes.
//
// Sources: ThemeComponent2.cpp (opening, upgrades, keys), ...Boards (board sizes). The row of cards is in the base
// class.
class ThemeComponent2 : public ThemeSelector {
public:
    static inline Ref<ThemeComponent2> Instance;

    void Init();
    void Init(const std::string& theme);
    void InitAsFree();
    void BoughtTheme() override;
    void PlayUpgradeThemeVfx();
    void CloseThemeSelect();
    void ActiveNearestItem();  // activates only the centre card and its neighbours

    // --- board sizes (ThemeComponent2Boards.cpp)
    void SetExpandBtnState();
    void UseExpandBoard4_4() { UseBoard(4); }
    void UseExpandBoard5_5() { UseBoard(5); }
    void UseExpandBoard6_6() { UseBoard(6); }

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginShowStartTweens() override;
    void OnBack() override;
    void HandleKeys(bool back, bool enter) override;
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

protected:
    void InitButtons(const std::string& theme) override;
    bool HasDescription(const std::string& theme) const override { return Exists(theme); }
    void UpdateBtnSet() override;
    void PlaceCards() override;

private:
    void Choose(const std::string& theme) {
        if (theme.empty())
            Init();
        else
            Init(theme);
    }
    void FitWindow();
    void ShowTown();
    void OnLevelPaid();
    void StopEffects();

    void UseBoard(int side);
    static void OfferBoards();
    void TakePurchase(const InAppPurchaseInfo& pack);

    Ref<Grid> grid_buildings;
    Ref<SceneObject> trans_free, trans_not_free;  // positions of the buttons for a free choice, and otherwise
    Ref<SceneObject> ps_unlock, vfx_upgrade_theme, vfx_upgrade_theme_parent;
    std::vector<Ref<AutoRecycleVfx>> upgrade_theme_vfx_pool;

    Ref<SceneObject> go_town;
    std::vector<Ref<TitleTown>> l_towns;
    Ref<SceneObject> go_expandboard;
    Ref<GenericMenuViewBtn> btn_expand6_6, btn_expand5_5, btn_expand4_4;
    Ref<SceneObject> go_lock6_6, go_lock5_5, go_lock4_4;
    Ref<SceneObject> go_icon_6_6_light, go_icon_5_5_light, go_icon_4_4_light;
    Ref<SceneObject> go_icon_6_6_dark, go_icon_5_5_dark, go_icon_4_4_dark;
};
