#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/BuildingInfo.h"
#include "game/model/world/BuildingRef.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// One building on the map of its country: how full its store is, when it yields again, what it would take to
// raise it. A touch opens its dialog.
//
// The bar follows the store live, but for two motions: it fills up when the camera has arrived, and when the
// store has grown a light flies to it from the clock. Of a locked building one sees the outline and the stage
// that unlocks it. It is unveiled once, before the eyes of the player.
//
// Sources: WorldMapBuilding.cpp (what it shows), ...Motions.
class WorldMapBuilding : public Component {
public:
    // --- the two looks
    Ref<SceneObject> go_locked, go_unlocked;
    Ref<Label> lbl_stage, lbl_stageConst, lbl_comingsoon;
    std::vector<Ref<SceneObject>> gos_stars;
    Ref<SceneObject> trans_stars;                                          // over the roof
    Ref<Sprite2DWidget> spr_shore, spr_ground, spr_building, spr_outline;  // of the country's atlas, while shown

    // --- the plate
    Ref<Label> lbl_time, lbl_progress;
    Ref<SpriteWidget> sp_rewardIcon, sp_iconProgress, sp_barProgress;
    Ref<TweenFillAmount> tweener_bar;
    Ref<SceneObject> trans_progress;  // where the light lands on the bar
    Ref<SceneObject> go_upgrade;      // could be raised
    Ref<UITweener> tweener_upgrade;   // and paid

    Ref<GenericMenuViewBtn> btn_building, btn_ui, btn_upgrade, btn_locked;
    Ref<SceneObject> detailOpenTransform, detailCloseTransform;  // the dialog grows out of here and shrinks back
    Ref<UITweenerAnimation> anim;
    Ref<UITweener> twn_pop;
    float delayTime = 0.5f;  // before it is unveiled

    void Init(BuildingInfo* data);
    void ConfigStageText(int lvl);  // what unlocks it
    void AddCamCallBack();          // the bar is empty when the camera comes near
    void Reset();
    void ResetFillProgress();
    void TweenProgressBar();  // the camera has arrived
    void Btn_OnClick();
    void PopUp(float delay);

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void CheckReferences() const;
    void ShowLook();
    void TellCondition() const;
    void ShowPictures(bool on);
    void PlaceStars(const Sprite& building);
    void ShowStars();
    void ShowStore(int count, int remain);
    void ShowRing(int remain);
    void ShowTime(int remain);
    void ShowUpgrade();
    void CopyValueFromCurrent();
    void PlayUnlockBuildingTween();
    void StopUnveiling();
    void PlayCollectVFX();
    void FillBar(float from, std::function<void()> then);
    void ShowStore(int count);
    float Filled(int count) const;

    BuildingRef _data;
    int lastCollectNum = 0, i_stage = 0;  // the stage that unlocks it
    bool playedFillTween = false;         // the bar follows the store
    bool saveFlag = true;                 // the next full ring is saved
};
