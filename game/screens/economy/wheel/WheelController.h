#pragma once

#include "game/records/Range_Float.h"
#include "game/records/UFOReward.h"
#include "game/screens/economy/wheel/WheelBoardController.h"
#include "game/screens/economy/wheel/WheelReward.h"

#include <functional>
#include <vector>

// A prize wheel that stops at a predetermined result.
//
//   wheel.Init(rewards, {0.2f, 0.2f, 0.2f, 0.2f, 0.2f}, 3);
//   wheel.OnFinish = [this] { Pay(); };
//   wheel.StartWheel();
//
// The slots are arranged clockwise from the pointer. Their colours fill the disc counter-clockwise in layers; each
// layer leaves only the sector of the previous slot visible.
class WheelController : public Component {
public:
    struct Params {
        int i_chosenIndex = 0;
        std::vector<UFOReward> l_rewards;
        std::vector<float> l_rewardChances;  // fractions of the disc
    };

    std::function<void()> OnFinish;
    Ref<WheelBoardController> board;
    Colour col_default_reward;
    std::vector<Ref<WheelReward>> l_rewards;
    std::vector<Ref<SceneObject>> l_divisor;  // lines between the slots, one more than there are slots
    float f_rewards_posY_local = 115;         // distance of a slot's content from the centre
    Params param;
    Ref<UITweenerAnimation> anim;        // "Reward"
    Ref<PictureWidget> tex_base_reward;  // fills the disc with the colour of the prize; the prize flies from here
    Ref<SceneObject> trans_pin;          // the pointer
    float f_pinAngleInterval = 15;       // degrees between two pegs
    float f_pinAngle = 5;                // maximum deflection of the pointer
    Curve curve_pinAngle;                // deflection between one peg and the next
    float f_goalAngle = 0;
    bool b_pendingFinish = false;
    float f_anglePadding = 1.5f;  // minimum distance from the edge of a slot, in degrees
    float f_pendingFinishInterval = 1, f_pendingFinishTimer = 0;

    Range_Float range_gainVelocityTime, range_gainFinalVelocity, range_loseVelocity_flat, range_loseFinalVelocity_flat;
    Range_Int range_loseVelocityTime_curve;
    Curve curve_gainVelocity;
    std::vector<Colour> col_bg;

    void Init(const std::vector<UFOReward>& rewards, const std::vector<float>& chances, int index);
    void StartWheel();

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    float NoRewardChance() const;
    void UpdateWheelTransformsAndBase();
    void UpdateRewards();
    void UpdateGoalAngle();
    void Reveal();
    void MovePin();

    int i_spin = 0;  // generation counter, to ignore the end of earlier spins
};
