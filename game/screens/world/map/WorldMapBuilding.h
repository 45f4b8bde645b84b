#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/BuildingInfo.h"
#include "game/model/world/BuildingRef.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// A building on a country's map: how full its storage is, when it produces next, and what an upgrade needs. A tap opens
// its dialog.
//
// The bar shows the storage, with two animations: it fills when the camera has arrived, and a light flies to it from
// the clock when something was produced. A locked building shows its outline and the stage that unlocks it. Unlocking
// is animated once, when the player sees it.
//
// Sources: WorldMapBuilding.cpp (display), ...Motions (animations).
class WorldMapBuilding : public Component {
public:
    // --- the two looks
    Ref<SceneObject> go_locked, go_unlocked;
    Ref<Label> lbl_stage, lbl_stageConst, lbl_comingsoon;
    std::vector<Ref<SceneObject>> gos_stars;
    Ref<SceneObject> trans_stars;  // above the roof
    // From the country's atlas, which is loaded while shown.
    Ref<Sprite2DWidget> spr_shore, spr_ground, spr_building, spr_outline, spr_rim;

    // --- the label below it
    Ref<Label> lbl_time, lbl_progress;
    Ref<SpriteWidget> sp_rewardIcon, sp_iconProgress, sp_barProgress;
    Ref<TweenFillAmount> tweener_bar;
    Ref<SceneObject> trans_progress;  // target of the light on the bar
    Ref<SceneObject> go_upgrade;      // shown if an upgrade is possible
    Ref<UITweener> tweener_upgrade;   // played if the player can also pay for it

    Ref<GenericMenuViewBtn> btn_building, btn_ui, btn_upgrade, btn_locked;
    Ref<SceneObject> detailOpenTransform, detailCloseTransform;  // start and end of the dialog's animation
    Ref<UITweenerAnimation> anim;
    Ref<UITweener> twn_pop;
    float delayTime = 0.5f;  // seconds before the unlock animation

    void Init(BuildingInfo* data);
    void ConfigStageText(int lvl);  // the stage that unlocks it
    void AddCamCallBack();          // empties the bar when the camera approaches
    void Reset();
    void ResetFillProgress();
    void TweenProgressBar();  // called when the camera has arrived
    void Btn_OnClick();
    std::vector<Rect> TouchAreas() const;  // touch areas that open its dialog, in world space
    void PopIn(float delay);

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void CheckReferences() const;
    void ShowLockState();
    void ShowUnlockCondition() const;
    void ShowPictures(bool on);
    void PlaceStars(const Sprite& building);
    void ShowStars();
    void ShowStorage(int count, int remain);
    void ShowRing(int remain);
    void ShowTime(int remain);
    void ShowUpgrade();
    void CopyValueFromCurrent();
    void PlayUnlockBuildingTween();
    void StopUnveiling();
    void PlayCollectVFX();
    void FillBar(float from, std::function<void()> then);
    void ShowStorage(int count);
    float FillFraction(int count) const;

    BuildingRef _data;
    int lastCollectNum = 0, i_stage = 0;  // i_stage: the stage that unlocks it
    bool playedFillTween = false;         // the bar shows the storage
    bool saveFlag = true;                 // the next time the ring is full, the game is saved
};
