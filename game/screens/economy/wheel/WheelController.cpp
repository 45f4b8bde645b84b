/*
 * Lays out the prize wheel, picks the angle that shows the given result and follows the turn to
 * its end. Init has to come before StartWheel, as it computes the shares, the slots and the goal
 * angle that the board receives. OnFrame drives the board; when it stops, Reveal plays the reward
 * animation, and after that and a further delay OnFinish is called. The result is fixed from the
 * start: chance affects only the position within the slot and the course of the turn.
 */
#include "game/screens/economy/wheel/WheelController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/model/player/GameUtils.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"

#include <numeric>

REGISTER_COMPONENT(WheelReward);
REGISTER_COMPONENT(WheelController);

void WheelReward::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trans_pivot);
    FIELD(parent);
    FIELD(spr);
    FIELD(lbl);
    FIELD(lbl_alwaysShown);
    FIELD(tex_base);
    FIELD(twn);
    FIELD(anim);
}

void WheelController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(board);
    FIELD(col_default_reward);
    FIELD(l_rewards);
    FIELD(l_divisor);
    FIELD(f_rewards_posY_local);
    FIELD(anim);
    FIELD(tex_base_reward);
    FIELD(trans_pin);
    FIELD(f_pinAngleInterval);
    FIELD(f_pinAngle);
    FIELD(curve_pinAngle);
    FIELD(f_anglePadding);
    FIELD(range_gainVelocityTime);
    FIELD(range_gainFinalVelocity);
    FIELD(curve_gainVelocity);
    FIELD(range_loseVelocity_flat);
    FIELD(range_loseFinalVelocity_flat);
    FIELD(range_loseVelocityTime_curve);
    FIELD(col_bg);
    FIELD(f_goalAngle, {.readOnly = true});
}

// --- set-up

void WheelController::Init(const std::vector<UFOReward>& rewards, const std::vector<float>& chances, int index) {
    param = {.i_chosenIndex = index, .l_rewards = rewards, .l_rewardChances = chances};
    auto& shares = param.l_rewardChances;
    // Prizes without a chance get 0, so both lists can be read with the same index from here on.
    shares.resize(rewards.size());
    const float sum = std::accumulate(shares.begin(), shares.end(), 0.0f);
    // Shares below a full disc are stretched to fill it: 0.2 and 0.2 become 0.5 and 0.5. If all
    // are 0, they stay so and the whole disc is without a prize.
    if (sum > 0 && sum < 1) {
        for (float& share : shares) share /= sum;
    }
    ++i_spin;
    b_pendingFinish = false;
    f_pendingFinishTimer = 0;
    anim->Reset("Reward", false);
    UpdateWheelTransformsAndBase();
    UpdateRewards();
    UpdateGoalAngle();
    board->Reset();
}

float WheelController::NoRewardChance() const {
    const auto& shares = param.l_rewardChances;
    return std::max(0.0f, 1 - std::accumulate(shares.begin(), shares.end(), 0.0f));
}

void WheelController::UpdateWheelTransformsAndBase() {
    for (size_t i = 0; i < l_divisor.size(); ++i) l_divisor[i]->SetActive(i == 0);
    if (!l_divisor.empty()) l_divisor[0]->SetLocalEuler({});
    // Runs clockwise as a negative fraction of the disc. Shares of 0.5, 0.3 and 0.2 put the
    // contents at -90, -234 and -324 degrees, the fills at 1, 0.5 and 0.2, and the next dividers
    // at -180 and -288.
    float boundary = -NoRewardChance();
    for (size_t i = 0; i < l_rewards.size(); ++i) {
        const WheelReward& slot = *l_rewards[i];
        slot.anim->Reset("Reward", false);
        if (i >= param.l_rewardChances.size()) {
            slot.tex_base->SetFillAmount(0);
            continue;
        }
        const float share = param.l_rewardChances[i];
        slot.trans_pivot->SetLocalEuler({0, 0, (boundary - share / 2) * 360});
        slot.parent->SetLocalPosition({0, f_rewards_posY_local, 0});
        slot.parent->SetLocalEuler({});
        slot.parent->SetLocalScale(1);
        slot.tex_base->SetFillAmount(1 + boundary);
        // Needs a colour for each slot that has a reward.
        slot.tex_base->SetColour(col_bg[i]);
        boundary -= share;
        if (i + 1 >= l_divisor.size()) continue;
        l_divisor[i + 1]->SetActive(true);
        l_divisor[i + 1]->SetLocalEuler({0, 0, boundary * 360});
    }
    const auto chosen = static_cast<size_t>(param.i_chosenIndex);
    if (chosen < col_bg.size()) tex_base_reward->SetColour(col_bg[chosen]);
    trans_pin->SetLocalEuler({});
}

void WheelController::UpdateRewards() {
    constexpr float MIN_CHANCE = 0.005f;
    constexpr int BASE_DEPTH = 30, ICON_DEPTH = 101,
                  CHOSEN_EXTRA_DEPTH = 50;  // the won prize is drawn above the colour that fills the disc
    for (size_t i = 0; i < l_rewards.size(); ++i) {
        const WheelReward& slot = *l_rewards[i];
        // A sector under 1.8 degrees has no room for an icon, so its content is hidden.
        const bool isShown = i < param.l_rewardChances.size() && param.l_rewardChances[i] > MIN_CHANCE;
        slot.trans_pivot->SetActive(isShown);
        if (!isShown) continue;
        slot.spr->SetColour(col_default_reward);
        GameUtils::SetWidgetByUFOReward(*slot.spr, slot.lbl, param.l_rewards[i], slot.lbl_alwaysShown,
                                        ThemeController::GetTheme());
        const int order = ICON_DEPTH + (static_cast<int>(i) == param.i_chosenIndex ? CHOSEN_EXTRA_DEPTH : 0);
        slot.spr->SetDepth(order);
        slot.lbl->SetDepth(order + 1);
        slot.lbl_alwaysShown->SetDepth(order + 1);
        // Later slots lie on top. Their smaller fill leaves the sector of the slot before them
        // uncovered.
        slot.tex_base->SetDepth(BASE_DEPTH + static_cast<int>(i));
    }
}

// The wheel usually stops close to an edge of the slot, for suspense.
void WheelController::UpdateGoalAngle() {
    float draw = -0.5f;
    // The sum of four draws lies between -0.5 and 0.5, mostly near 0. The next step sends values
    // near 0 to the two ends: -0.1 becomes 0.1, and 0.1 becomes 0.9.
    for (int i = 0; i < 4; ++i) draw += Random::Shared().Float(0, 0.25f);
    const float part = draw < 0 ? -draw : 1 - draw;

    const auto& shares = param.l_rewardChances;
    const auto chosen = static_cast<size_t>(param.i_chosenIndex);
    // An index outside the list, such as -1, which turns into a huge unsigned number, selects the
    // sector without a prize.
    const bool isSlot = chosen < shares.size();
    const auto before = shares.begin() + static_cast<std::ptrdiff_t>(std::min(chosen, shares.size()));
    const float from = isSlot ? NoRewardChance() + std::accumulate(shares.begin(), before, 0.0f) : 0;
    const float to = isSlot ? from + shares[chosen] : NoRewardChance();
    // For shares of 0.5, 0.3 and 0.2 and index 1, the sector is 180 to 288 degrees. The padding
    // narrows it to 181.5 to 286.5, and a part of 0.1 gives 192. The angle is positive because the
    // disc has to turn a clockwise slot back to the pointer.
    f_goalAngle = Maths::Lerp(360 * from + f_anglePadding, 360 * to - f_anglePadding, part);
}

// --- turning

void WheelController::StartWheel() {
    AudioSet::playSFX("wheel");
    board->_Start(f_goalAngle, curve_gainVelocity, range_gainVelocityTime.Randomize(),
                  range_gainFinalVelocity.Randomize(), range_loseVelocity_flat.Randomize(),
                  range_loseFinalVelocity_flat.Randomize(), range_loseVelocityTime_curve.Randomize());
}

void WheelController::OnFrame() {
    const float frameTime = Clock::UnscaledFrameTime();
    if (!board->b_finished) {
        board->_Update(frameTime);
        // Reached once per turn, since a finished board is not updated until Init resets it.
        if (board->b_finished) Reveal();
    }
    if (b_pendingFinish) {
        f_pendingFinishTimer += frameTime;
        if (f_pendingFinishTimer >= f_pendingFinishInterval) {
            // Cleared first, because the callback may call Init for another turn.
            b_pendingFinish = false;
            // Called through a copy, since the callback may clear OnFinish and would otherwise
            // destroy itself while running.
            if (const auto finish = OnFinish) finish();
        }
    }
    if (board->f_velocity != 0) MovePin();
}

void WheelController::Reveal() {
    AudioSet::playSFX("wheel_reward");
    const float seconds = anim->Play("Reward");
    if (static_cast<size_t>(param.i_chosenIndex) < l_rewards.size()) {
        const WheelReward& slot = *l_rewards[static_cast<size_t>(param.i_chosenIndex)];
        slot.twn->SetStartToCurrentValue();
        slot.anim->Play("Reward");
    }
    // If Init runs during the animation, i_spin has moved on, say from 3 to 4, and the late
    // callback doesn't start the delay.
    const auto show = [this, spin = i_spin] { b_pendingFinish = spin == i_spin; };
    Sequence().SetTarget(this).AppendInterval(seconds).AppendCallback(show).SetUnscaled(true);
}

// Each peg lifts the pointer and lets it snap back.
void WheelController::MovePin() {
    // The pointer is pushed aside gradually while the disc speeds up and stays at full deflection
    // during the free turn. Single pegs show only in the landing.
    if (board->b_gainVelocity) return trans_pin->SetLocalEuler({0, 0, f_pinAngle * board->AccelerationProgress()});
    if (!board->b_loseVelocity_curve) return;
    // With pegs every 15 degrees, a disc at 1720 is 10 degrees past one, so the curve is read at
    // 0.67. The angle is positive throughout the landing, which keeps this between 0 and 1.
    const float way = std::fmod(board->f_angle, f_pinAngleInterval) / f_pinAngleInterval;
    const float angle = curve_pinAngle.At(way) * f_pinAngle;
    const bool rollsBack = board->f_velocity * board->f_gainFinalVelocity < 0;
    // When the disc rolls back, the pointer may sink but not rise: from 3 degrees it follows the
    // curve to 2, but not to 4.
    if (rollsBack && std::abs(trans_pin->LocalEuler().z) < angle) return;
    trans_pin->SetLocalEuler({0, 0, angle});
}
