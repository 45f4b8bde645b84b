#pragma once

#include "engine/scene/VisibleInstance.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/Animator.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// The bar below the board: the next two milestones, a lamp for each milestone reached, and the box that opens the
// prizes. A reached milestone flies from its line to the next lamp; several follow one after another.
//
//   completedMission1   marks the line, the box appears      ->  it flies
//   activeStep3         the third lamp lights up             ->  newMission1: shows the next target
//
// The fifth lamp shows a golden ticket; then the box jumps for a moment and glows until it is opened.
class KeshAchimentBtn : public Component {
public:
    static inline VisibleInstance<KeshAchimentBtn> Instance;

    void Refresh(bool newStage, bool isAchiBuild);
    void Refresh() { Refresh(false, false); }
    void StopCard();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    struct Targets {
        int i_score = 0, i_level = 0;  // -1: no milestone left
    };
    static Targets Next();
    static Targets Last();
    void ShowTargets(Targets targets);
    void ShowBuilding(int level);
    void MarkEnd(bool& isMarked, bool isAtEnd, const char* mark, const char* unmark);

    void OnNewScore(int /*level*/) { FlyLamp(false); }
    void OnNewBuilding(int /*level*/) { FlyLamp(true); }
    void OnStageCount(int count);

    void FlyLamp(bool isAchiBuild);
    void PlayNewMissionForVFX(int curstage, Targets targets, bool newStage, bool isAchiBuild);
    void PlayOnFinishStage(int num, bool isAchiBuild, Targets targets);
    void SetFinishStageUI(int num);
    void OpenDialogAuto();
    void UpdateBox();
    void LetBoxHop(bool hops);

    void Press();
    void PressCard();
    bool ShouldGiveWay() const;
    void GiveWay(bool isAside);
    static bool IsRuleInTheWay();
    void UpdateRule();
    void HideRule();
    void SuppressRule(bool isHushed);
    void ShowCard(bool shows);

    Ref<UITweenerAnimation> uiAnim;
    Ref<GenericMenuViewBtn> btn, card;
    Ref<SceneObject> go_rule;  // explains the lamps
    Ref<Label> mission1Tip, mission2Tip, mission1VXTip, mission2VXTip;
    Ref<Sprite2DWidget> mission2Building;  // picture of the building to reach
    Ref<SceneObject> trans_Misson1, trans_Misson2;
    std::vector<Ref<SceneObject>> trans_steps;
    Ref<Animator> boxAnimator;
    Ref<SpriteWidget> boxSprite;
    Ref<SceneObject> readyVFX;
    std::vector<Ref<SceneObject>> l_inFront;                 // objects that sometimes use the same place
    bool b_hasAllScores = false, b_hasAllBuildings = false;  // no target left: the last one stays, with its tick
    bool b_isAside = false;
    bool b_isRuleSuppressed = false;  // while it is in the way, and at its end
    float f_ruleSeconds = 0;          // how long it has been visible
    bool b_isCardShown = false;
    bool b_hasLampLanded = false;  // for a short time
    float f_glowSeconds = 0;       // how long the box has been glowing
};
