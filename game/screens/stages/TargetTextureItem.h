#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/rules/LevelConfigData.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>

class Hint;

// One goal of a stage: a number of buildings of one level, or of one kind to be freed from the ice. Display only:
// KeshLevelAimsController does the counting. A star flies here from the board, and the number changes when it lands.
class TargetTextureItem : public Component {
public:
    // Sprite names of the star for each kind of goal.
    static constexpr const char *DONE_ICON = "icon_mission_state_done", *NOT_DONE_ICON = "icon_mission_state_notdone";

    Ref<Hint> GuideFinger;

    void Init(int buildCount, int level, const std::string& mapID);
    void InitBlock(const TileProperty& cell, int totalCount, const std::string& mapID);  // for cells like this one

    void SetMissing(int missing, Vec3 worldFrom);  // if fewer are missing than before, a star flies first
    bool IsBuilding(int level) const { return !isIceBlock && localBuildLv == level; }
    bool IsSameIce(const TileProperty& cell) const;
    void ShowSucceedUI();  // shows it as completed, without animation
    bool IsFinish() const;

    bool IsIce() const { return isIceBlock; }
    int Total() const { return localSucceedCount; }
    int Level() const { return localBuildLv; }

    // Scales a building, of which "seen" is the visible part, to the given size. "ground" is the height of its cell.
    static void Fit(Sprite2DWidget& picture, const Sprite& seen, Vec2 size, float ground);

    void Bind(Binder& binder) override;

private:
    void Show(int level, int count, const std::string& mapID);
    void FitParts(const Sprite& seen);
    void ShowCount();
    void ShowStar(bool isDone);
    void PlayVFX();
    void Land();

    Ref<Sprite2DWidget> spriteRender, iceBlock;
    Ref<SceneObject> frost;  // blue ground, on which ice is clearly visible
    Ref<Label> lbl_bottomRight;
    Ref<SpriteWidget> starSprite;
    Ref<UITweenerAnimation> anim;  // "star", "jump"
    Ref<SceneObject> vfxPos;       // target of the flying stars

    std::shared_ptr<const Sprite> lockSprite;
    bool isIceBlock = false;
    int localBuildLv = 0, localStrength = 0;
    int localBuildCount = 0, localSucceedCount = 0;  // still missing, and total
    Vec3 localFrom;
};
