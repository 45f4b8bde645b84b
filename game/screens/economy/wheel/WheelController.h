#pragma once

#include "game/records/Range_Float.h"
#include "game/records/UFOReward.h"
#include "game/screens/economy/wheel/WheelBoardController.h"
#include "game/screens/economy/wheel/WheelReward.h"

#include <functional>
#include <vector>

// A wheel that reveals what was decided before it turns.
//
//   wheel.Init(rewards, {0.2f, 0.2f, 0.2f, 0.2f, 0.2f}, 3);
//   wheel.OnFinish = [this] { Pay(); };
//   wheel.StartWheel();
//
// Slots follow each other clockwise from the pointer. Their colours fill the disc counter-clockwise, each
// over the one before, and leave it the sector that is its own.
class WheelController : public Component {
public:
    struct Params {
        int i_chosenIndex = 0;
        std::vector<UFOReward> l_rewards;
        std::vector<float> l_rewardChances;  // shares of the disc
    };

    std::function<void()> OnFinish;
    Ref<WheelBoardController> board;
    Colour col_default_reward;
    std::vector<Ref<WheelReward>> l_rewards;
    std::vector<Ref<SceneObject>> l_divisor;  // lines between slots: one more than these
    float f_rewards_posY_local = 115;         // of their content, from the middle
    Params param;
    Ref<UITweenerAnimation> anim;        // "Reward"
    Ref<PictureWidget> tex_base_reward;  // floods the disc; what was won flies from there
    Ref<SceneObject> trans_pin;          // the pointer
    float f_pinAngleInterval = 15;       // from peg to peg
    float f_pinAngle = 5;                // as far as a peg lifts it
    Curve curve_pinAngle;                // on its way from one peg to the next
    float f_goalAngle = 0;
    bool b_pendingFinish = false;
    float f_anglePadding = 1.5f;  // never on an edge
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
    float EmptyShare() const;
    void UpdateWheelTransformsAndBase();
    void UpdateRewards();
    void UpdateGoalAngle();
    void Reveal();
    void MovePin();

    int i_spin = 0;  // the finish of an older one is dropped
};
