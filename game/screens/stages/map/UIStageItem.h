#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/UITweener.h"

#include <functional>
#include <string>

class BuildingInfo;

// A stage on the map: locked, open or won, and whether it unlocks a building of the world map. Presses are ignored
// until the road has stopped moving.
class UIStageItem : public Component, public TouchListener {
public:
    static constexpr const char* lockedSpName = "icon_stage_locked";
    static constexpr const char* unlockedSpName = "icon_stage_unlocked";
    static constexpr const char* finishSpName = "icon_stage_finish";

    Ref<SpriteWidget> sp_icon;
    Ref<Label> lbl_name;
    Ref<SceneObject> go_earth;
    Ref<SceneObject> tr_congBegin;            // start of the congratulation's animation
    Ref<UITweener> twn_unlock, twn_tip;       // the unlock animation, and one that invites the player to press
    int myIndex = 1, curIndex = 1, maxCount;  // its own stage, the current one when it was updated, and the last one
    std::function<void(int)> onClickStageItem;

    void UpdateUI();
    bool HasWorldBuilding() const;
    void GetWorldBuildingInfo(std::string& buildname, std::string& iconpath) const;
    BuildingInfo* GetWorldBuildingInfo() const;
    int GetBuildIndex() const;
    std::string GetBuildingCountryName() const;

    void PlayUnlockAnim(float delay);
    void PlayTipAnim(float delay);
    void StopAnim();
    void SetTweenStageMapTime(bool isNextStage);  // called when the road starts to move

    void OnClick() override;
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    const char* SpriteName() const;
    void Refuse();  // animation of a locked stage

    double stageTime = 0;  // when the map opened
    bool nextStage = false;
};
