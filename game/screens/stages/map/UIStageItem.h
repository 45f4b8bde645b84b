#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/UITweener.h"

#include <functional>
#include <string>

class BuildingInfo;

// A stage on the map: closed, open or won, and whether it brings a building to the world map. Presses count once the
// road has come to rest.
class UIStageItem : public Component, public TouchListener {
public:
    static constexpr const char* lockedSpName = "icon_stage_locked";
    static constexpr const char* unlockedSpName = "icon_stage_unlocked";
    static constexpr const char* finishSpName = "icon_stage_finish";

    Ref<SpriteWidget> sp_icon;
    Ref<Label> lbl_name;
    Ref<SceneObject> go_earth;
    Ref<SceneObject> tr_congBegin;            // the congratulation flies out of here
    Ref<UITweener> twn_unlock, twn_tip;       // it pops open; it asks to be pressed
    int myIndex = 1, curIndex = 1, maxCount;  // its stage, the one that it takes for the present one, and the last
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
    void SetTweenStageMapTime(bool isNextStage);  // the road begins to move

    void OnClick() override;
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    const char* Look() const;
    void Refuse();  // it is still closed

    double stageTime = 0;  // when the map opened
    bool nextStage = false;
};
