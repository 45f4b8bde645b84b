#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/BuildingInfo.h"
#include "game/model/world/BuildingRef.h"
#include "game/screens/world/map/PriceSide.h"
#include "game/screens/world/map/Star.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/TweenTransform.h"

#include <functional>
#include <string>
#include <vector>

// Details of a building on the world map: what it produces, what the next star and the next level would change, and
// their prices. It is animated out of the tapped building and back into it.
//
// The dialog checks and pays; the rules are in the building's record. Sources: BuildingDetailDialog.cpp (display),
// ...Upgrade (upgrades).
class BuildingDetailDialog : public GenericMenuViewComponent {
public:
    static inline Ref<BuildingDetailDialog> Instance;

    Ref<SceneObject> go_tip;
    Ref<GenericMenuViewBtn> blackBg, closeBuildInfoBtn, upgradeStarBtn, upgradeLevelBtn;
    std::vector<Ref<GenericMenuViewBtn>> tipBtn;
    Ref<TweenTransform> tweenTransformOpen, tweenTransformClose;
    Ref<PriceSide> priceSide;

    // --- the building
    Ref<Sprite2DWidget> usp_building, usp_ground;
    Ref<Label> lbl_buildingname;
    std::vector<Ref<Star>> starsShownUp;
    Ref<SpriteWidget> rewardType;
    Ref<Label> lbl_genNum, lbl_storeLimit, lbl_genTime;

    // --- the next star
    std::vector<Ref<Star>> compare_curstars, compare_nextstars;
    Ref<Label> lbl_curGenNum, lbl_nextGenNum;
    Ref<Label> lbl_starCombinProcess, lbl_priceUPStar;
    Ref<TweenLabel> tweener_merges;
    Ref<SpriteWidget> sp_Combinprocess;
    Ref<TweenFillAmount> tweener_mergeBar;
    Ref<Sprite2DWidget> spr_tile;  // the building to be merged
    Ref<SceneObject> trans_upgrade_top;

    // --- the next level
    Ref<SpriteWidget> sp_curChange2, sp_nextChange2;
    Ref<Label> lbl_curChange2, lbl_nextChange2, lbl_nextCollectTime, lbl_priceUPNormal;
    Ref<SceneObject> trans_upgrade_bottom;

    // --- shown until the highest star or level, and instead of them afterwards
    std::vector<Ref<SceneObject>> l_untilMaxStar, l_untilMaxLevel;
    Ref<Label> lbl_MaxStar, lbl_MaxNormalLv;
    Ref<SpriteWidget> lbl_upgradeStarBG, lbl_upgradeNormalBG;
    Ref<SpriteWidget> lbl_mergeBgProcessBG, lbl_upgradeStarProcessBG, lbl_upgradeStarProcessBar, lbl_tip;
    Ref<Label> lbl_need;  // says how to get the missing merges

    Curve lbl_curve;

    void Init(BuildingInfo* data);
    void UpdateUI();
    void UpdateMaxLevelUI();
    void UpgradeStarLevel();
    void UpgradeBuildLevel();
    void OpenTipUI();
    void CloseTipUI();
    void Btn_Close();
    void Test_AddMerge();  // for developers
    void Test_AddMergeMax();

    void OnBack() override;
    void OnEnter() override;
    void addListeners() override;
    void OnBeginShow() override;
    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowBuilding(const std::string& country);
    void ShowStars();
    void ShowNextLevel(const std::string& country, int index);
    bool NextLevelAddsStorage(int nextSeconds) const;
    void ShowPrices();
    std::string NeedText() const;
    void ShowMerges();
    void Hide();
    void FillKeyboardMenu();

    bool RefuseIfTooExpensive(int price) const;
    void AskToMergeMore();
    void Pay(int price) const;
    void DoUpgradeVFX(SceneObject* from, SceneObject* to);
    void DoJumpAnim(SceneObject& label);
    void UpdateLocalPos();
    void Report(const char* kind, int before) const;

    BuildingRef _data;
    bool tipShowing = false;
    Vec3 v3_timeRest;  // default position of lbl_nextCollectTime
};
