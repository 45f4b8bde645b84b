#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "game/board/effects/AutoRecycleVfx.h"
#include "game/ui/framework/GenericMenuViewComponent.h"
#include "game/ui/screens/themes/ThemeComponent_Btn.h"

#include <string>
#include <vector>

struct InAppPurchaseInfo;

// Where a country is chosen: they stand side by side as cards, and what is below belongs to the one in the
// middle. The first choice of a new player is a present, and can't be left without taking one.
//
//   UIController_Global::Instance->comp_theme->Init("FR");
//   UIController::Instance->AddViewOnTop(UIView::Theme, true, false);
//
// It belongs to the interface's root and outlives every change of place.
//
// Sources: ThemeComponent2.cpp (opening, the card in the middle), ...Row (the row under a finger), ...Boards
// (sizes of the board).
class ThemeComponent2 : public GenericMenuViewComponent {
public:
    // In the order of the cards. One that the game doesn't know is announced only.
    const std::vector<std::string> l_themes{"US", "RU", "UK", "HK", "FR", "CN", "JP"};
    int i_index = 0;  // the card in the middle
    bool b_free = false;
    Ref<ThemeComponent_Btn> btnset;

    void Init();
    void Init(const std::string& theme);
    void InitAsFree();
    void BoughtTheme();
    void PlayUpgradeThemeVfx();
    void CloseThemeSelect();

    // --- the row (ThemeComponent2Row.cpp)
    void Next() { Step(1); }
    void Prev() { Step(-1); }
    void Animate(int i, bool immediate);
    void ActiveNearestItem();

    // --- sizes of the board (ThemeComponent2Boards.cpp)
    void SetExpandBtnState();
    void UseExpandBoard4_4() { UseBoard(4); }
    void UseExpandBoard5_5() { UseBoard(5); }
    void UseExpandBoard6_6() { UseBoard(6); }

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShow() override;
    void OnBeginShowStartTweens() override;
    void OnBeginHide() override;
    void OnBack() override;
    void TakeKeys(bool back, bool enter) override;
    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Open(bool free, int index);
    void UpdateBtnSet();
    void ShowName(const std::string& theme);
    void OfferWhatFits(const std::string& theme);
    void UpdateBotParent();
    void RefreshTopBar();
    void OnLevelPaid();
    void StopEffects();

    void Step(int way);
    void StepAnimated();
    void CentreCard(bool immediate);
    void CenterNearestItem();
    void BeginDrag();
    void EndDrag();
    int NearestTo(float place) const;
    float Middle() const;  // of what is seen of the row
    void PlaceCards();

    void UseBoard(int side);
    void RedrawBoards(const InAppPurchaseInfo& /*pack*/) { SetExpandBtnState(); }

    Ref<Panel> panel;
    Ref<ScrollView> scroll;
    Ref<Grid> grid, grid_buildings;
    Ref<Label> lbl_title;
    Ref<SceneObject> trans_free, trans_not_free;  // where the buttons stand
    Ref<SceneObject> go_free;
    Ref<SceneObject> trans_parent_bot, pos_parent_bot, pos_parent_bot_bought_all;
    Ref<SceneObject> trans_buildings, pos_buildings, pos_buildings_bought_all;
    Ref<SceneObject> ps_unlock, vfx_upgrade_theme, vfx_upgrade_theme_parent;
    std::vector<Ref<AutoRecycleVfx>> upgrade_theme_vfx_pool;

    Ref<SceneObject> go_expandboard;
    Ref<GenericMenuViewBtn> btn_expand6_6, btn_expand5_5, btn_expand4_4;
    Ref<SceneObject> go_lock6_6, go_lock5_5, go_lock4_4;
    Ref<SceneObject> go_icon_6_6_light, go_icon_5_5_light, go_icon_4_4_light;
    Ref<SceneObject> go_icon_6_6_dark, go_icon_5_5_dark, go_icon_4_4_dark;

    float f_dragStart_offset = 0;
    double f_dragStart_time = 0;
    bool _b_shouldReset_foward = true;  // the next step fades from its beginning
};
