#pragma once

#include "engine/scene/Shown.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/Animator.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// The string of lamps below the board: the next two milestones, a lamp for each that was reached, and the box
// that leads to the prizes. A milestone flies from its line to the next lamp; several go one after the other.
//
//   completedMission1   the line is done, the box hops out   ->  it flies
//   activeStep3         the third lamp flickers and burns    ->  newMission1: the next target comes in
//
// The fifth brings a golden ticket up for a moment; then the box glows until it is opened.
class KeshAchimentBtn : public Component {
public:
    static inline Shown<KeshAchimentBtn> Instance;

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
        int i_score = 0, i_level = 0;  // -1: none is left
    };
    static Targets Next();
    static Targets Last();
    void ShowTargets(Targets targets);

    void OnNewScore(int /*level*/) { Fly(false); }
    void OnNewBuilding(int /*level*/) { Fly(true); }
    void OnStageCount(int count);

    void Fly(bool isAchiBuild);
    void PlayNewMissionForVFX(int curstage, Targets targets, bool newStage, bool isAchiBuild);
    void PlayOnFinishStage(int num, bool isAchiBuild, Targets targets);
    void SetFinishStageUI(int num);
    void OpenDialogAuto();
    void ShowBox();
    void LetBoxHop(bool hops);

    void Press();
    void PressCard();
    bool IsAside() const;
    void GiveWay(bool isAside);
    void Explain();
    void ShowWord(bool shows);
    void ShowCard(bool shows);

    Ref<UITweenerAnimation> uiAnim;
    Ref<GenericMenuViewBtn> btn, card;
    Ref<Label> mission1Tip, mission2Tip, mission1VXTip, mission2VXTip;
    Ref<SceneObject> trans_Misson1, trans_Misson2;
    std::vector<Ref<SceneObject>> trans_steps;
    Ref<Animator> boxAnimator;
    Ref<SpriteWidget> boxSprite;
    Ref<SceneObject> readyVFX;
    std::vector<Ref<SceneObject>> l_inFront;  // what needs the same place now and then
    bool b_isAside = false;
    Ref<SceneObject> go_word;  // what all this is for: in place of the targets when it is first seen
    std::vector<Ref<SceneObject>> l_targets;
    float f_read = 0;  // seconds in which it could be
    bool b_isCardUp = false;
    bool b_hasLampLanded = false;  // a moment ago
};
