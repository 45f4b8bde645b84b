#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/rules/LevelConfigData.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>

// One aim of a stage as it is seen: so many buildings of a level, or so many of one kind to be freed from
// the ice. What counts is KeshLevelAimsController's; here a star flies from the board, and when it lands
// the number changes.
class TargetTextureItem : public Component {
public:
    // Sprites of the star at each aim.
    static constexpr const char *DONE = "icon_mission_state_done", *NOT_DONE = "icon_mission_state_notdone";

    Ref<SceneObject> GuideFinger;

    void Init(int buildCount, int level, const std::string& mapID);
    void InitBlock(const TileProperty& cell, int totalCount, const std::string& mapID);  // of cells like this one

    void SetMissing(int missing, Vec3 worldFrom);  // fewer: a star flies first
    bool IsBuilding(int level) const { return !isIceBlock && localBuildLv == level; }
    bool IsSameIce(const TileProperty& cell) const;
    void ShowSucceedUI();  // done, without motion
    bool IsFinish() const;

    bool IsIce() const { return isIceBlock; }
    int Total() const { return localSucceedCount; }
    int Level() const { return localBuildLv; }

    void Bind(Binder& binder) override;

private:
    void Show(int level, int count, const std::string& mapID);
    void Fit(const Sprite& seen);
    void ShowCount();
    void ShowStar(bool isDone);
    void PlayVFX();
    void Land();

    Ref<Sprite2DWidget> spriteRender, iceBlock;
    Ref<Label> lbl_bottomRight;
    Ref<SpriteWidget> starSprite;
    Ref<UITweenerAnimation> anim;  // "star", "jump"
    Ref<SceneObject> vfxPos;       // where stars land

    std::shared_ptr<const Sprite> lockSprite;
    bool isIceBlock = false;
    int localBuildLv = 0, localStrength = 0;
    int localBuildCount = 0, localSucceedCount = 0;  // still missing, of so many
    Vec3 localFrom;
};
