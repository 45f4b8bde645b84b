/*
 * Runs a prize wheel whose result is fixed before it turns. init fills param, OnBeginShow lays out
 * the segments and computes where each arm has to stop, and OnFinishShow unlocks the start, after
 * an optional animation in which the chosen segment grows. OnClickNext then serves as the single
 * switch: it starts the spin, and after the spin it reports the end through OnFinish. In between,
 * OnFrame drives the arms until all have stopped. The three flags m_b_readyStart, m_b_turning and
 * m_b_readyEnd decide what a click or a frame does.
 */
#include "game/older/screens/RewardWheelComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/model/sound/AudioSet.h"
#include "game/older/screens/RewardWheelRim.h"
#include "game/older/screens/ScenePart.h"

#include <array>
#include <numeric>

REGISTER_COMPONENT(RewardWheelComponent);

void RewardWheelComponent::RewardView::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(tex);
    FIELD(spr);
    FIELD(lbl);
}

void RewardWheelComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(prefab_arm, PART);
    FIELD(parent_arm, PART);
    FIELD(board, PART);
    FIELD(b_boardAsArm);
    FIELD(f_armPortion);
    FIELD(range_startVelocity);
    FIELD(range_gainVelocityDelayTime);
    FIELD(range_gainVelocityTime);
    FIELD(curve_gainVelocity);
    FIELD(range_decelLoopAndTime);
    FIELD(range_armVelocity);
    FIELD(range_armDecel);
    FIELD(col_bg);
    FIELD(l_rewardView, PART);
    FIELD(l_posBase, PART);
    FIELD(l_pos, PART);
    FIELD(l_fillSpr, PART);
    FIELD(trans_scale, PART);
    FIELD(widget_wheel, PART);
    FIELD(posLocalY);
    FIELD(posLocaY_alt);
    FIELD(portionForPosLocalY_alt);
    FIELD(twnData_alpha);
    FIELD(twnData_scale);
    FIELD(l_vfx_wheel, PART);
    FIELD(twn_boxFade, PART);
    FIELD(twn_result, PART);
    FIELD(twn_bg, PART);
    FIELD(col_next, PART);
    FIELD(go_hint, PART);
    FIELD(f_chosenSliceDuration);
    FIELD(curve_chosenSlice);
    FIELD(d_choseSliceI);
    binder.Method("OnClickNext", this, &RewardWheelComponent::OnClickNext);
    binder.Method("Active", this, &RewardWheelComponent::Active);
    binder.Method("d_debug", this, &RewardWheelComponent::d_debug);
    binder.Method("d_debug2", this, &RewardWheelComponent::d_debug2);
    binder.Method("d_debug3", this, &RewardWheelComponent::d_debug3);
    binder.Method("d_3", this, &RewardWheelComponent::d_3);
}

namespace {

// Adds up the first shares; a count beyond the end is cut to the size of the list.
float Sum(const std::vector<float>& shares, size_t count) {
    return std::accumulate(shares.begin(), shares.begin() + static_cast<std::ptrdiff_t>(std::min(count, shares.size())),
                           0.0f);
}
// The part of the wheel without a reward.
float NoPrizeChance(const std::vector<float>& shares) { return std::max(0.0f, 1 - Sum(shares, shares.size())); }

template <class... Tweeners>
void Remove(SceneObject& object) {
    for (UITweener* tweener : object.GetAll<UITweener>()) {
        // Destroys a tweener if it matches at least one of the listed types; others on the same
        // object stay.
        if ((dynamic_cast<Tweeners*>(tweener) || ...)) tweener->Destroy();
    }
}

}  // namespace

// --- before the spin

void RewardWheelComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    if (prefab_arm) prefab_arm->Object().SetActive(false);
}

void RewardWheelComponent::init(const std::vector<Power>& rewards, const std::vector<float>& chances, int chosen) {
    // Replaces all parameters, so options such as b_chosenAtStart return to their defaults and
    // have to be set after init.
    param = {.i_chosenIndex = chosen, .l_rewards = rewards, .l_rewardChances = chances, .i_chosenIndice = {chosen}};
    // Rewards without a view are dropped. The chances are brought to the same length, with 0 for
    // missing ones, so that an index accepted by IsReward is valid in both lists.
    param.l_rewards.resize(std::min(rewards.size(), l_rewardView.size()));
    param.l_rewardChances.resize(param.l_rewards.size());
}

// Usually stops close to the edge of a segment, which is more exciting.
float RewardWheelComponent::TargetAngle(int index) const {
    // The chosen reward will cover the whole wheel, so every angle is right.
    if (param.b_chosenAtStart) return Random::Shared().Float(0, 360);
    // The sum of four draws gathers around 0, between -0.5 and 0.5. The step below moves that peak
    // to both ends: -0.1 becomes 0.1, and 0.1 becomes 0.9, so the middle of the segment is the
    // rarest result.
    float draw = -0.5f;
    for (int i = 0; i < 4; ++i) draw += Random::Shared().Float(0, 0.25f);
    const float part = draw < 0 ? -draw : 1 - draw;

    const std::vector<float>& chances = param.l_rewardChances;
    const float rest = NoPrizeChance(chances);
    const bool isReward = IsReward(index);
    // With chances of 0.4 and 0.4, the part without a reward covers 0 to 0.2, index 0 covers 0.2
    // to 0.6 and index 1 covers 0.6 to 1. With a margin of 1.5 degrees, index 0 stops between 73.5
    // and 214.5 degrees.
    const float from = isReward ? rest + Sum(chances, static_cast<size_t>(index)) : 0;
    const float to = isReward ? from + chances[static_cast<size_t>(index)] : rest;
    return Maths::Lerp(360 * from + f_armPortion, 360 * to - f_armPortion, part);
}

void RewardWheelComponent::PrepareArms() {
    MakeArms();
    auto* rim = board->Object().Get<RewardWheelRim>();
    // Has to be repeated whenever MakeArms has run, since the rim may still refer to an arm that
    // was destroyed there.
    if (rim && !l_arms.empty()) rim->Follow(*l_arms.front(), b_boardAsArm);
}

void RewardWheelComponent::MakeArms() {
    for (const auto& arm : l_arms) {
        // The board is part of the scene and is used again; the other entries are copies made for
        // one spin.
        if (arm && arm.Get() != board.Get()) arm->Object().Destroy();
    }
    l_arms.clear();
    board->ShowAngle(0);
    if (b_boardAsArm) {
        l_arms = {board};
        // Segments lie clockwise, at negative angles, so the board turns by the positive angle to
        // bring one to the pointer. The additional turn doesn't change where it stops.
        board->f_goalAngle = TargetAngle(param.i_chosenIndice.empty() ? 0 : param.i_chosenIndice.front()) + 360;
        // An interrupted spin may have left this false, and the rim would go on showing a moving
        // wheel.
        board->b_ended = true;
        return;
    }
    for (const int index : param.i_chosenIndice) {
        RewardWheelArm& arm = *prefab_arm->Object().Copy(parent_arm.Get(), false, true).Get<RewardWheelArm>();
        // An arm moves to the segment instead, hence the opposite sign.
        arm.f_goalAngle = -TargetAngle(index);
        l_arms.push_back(&arm);
    }
}

void RewardWheelComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    // Puts the animations of the previous prize back to their first frame without letting them
    // run.
    for (const auto& play : {twn_result, twn_boxFade}) {
        for (UITweener* tweener : play->Tweeners()) {
            tweener->SetEnabled(false);
            tweener->SetTweenFactor(0);
            tweener->Sample(0, false);
        }
    }
    twn_bg->SetEnabled(false);
    twn_bg->SetValue(twn_bg->from);
    for (const auto& effect : l_vfx_wheel) {
        effect->Stop();
        effect->Clear();
    }
    // The old tweeners have to go before initWheelByGift puts the pictures back, or they could
    // move them again.
    ResetReveal();
    PrepareArms();
    // Pictures shrink only if little of the wheel holds rewards: a fail chance of 0.8 gives 0.2 *
    // 4 = 0.8, and 0.9 is held at 0.7. With b_canFail they keep their full size.
    const float iconScale = param.b_canFail ? 1 : std::max(0.7f, Maths::Clamp01((1 - param.f_failChance) * 4));
    initWheelByGift(param.l_rewardChances, iconScale);
    // initWheelByGift has just set this to true. It must be cleared afterwards, or a key press
    // could start the spin before the view has finished opening.
    m_b_readyStart = false;
    col_next->SetEnabled(false);
    range_startVelocity.Randomize();
    range_gainVelocityDelayTime.Randomize();
    range_gainVelocityTime.Randomize();
    range_decelLoopAndTime.Randomize();
    f_hintShowTimer = 0;
    go_hint->SetActive(false);
}

// Resets the position of the previous prize.
void RewardWheelComponent::ResetReveal() {
    for (const RewardView& view : l_rewardView) {
        Remove<TweenAlpha, TweenTransform>(*view.parent);
        // DOChosenSlice fades out the pictures of the other rewards.
        if (view.spr) view.spr->SetAlpha(1);
    }
    Remove<TweenAlpha>(widget_wheel->Object());
}

void RewardWheelComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (!isShowing()) return;
    // In this case the start stays locked until the animation has ended and calls EnableStart
    // itself.
    if (param.b_chosenAtStart)
        DOChosenSlice(param.i_chosenIndex);
    else
        EnableStart();
}

void RewardWheelComponent::EnableStart() {
    // The collider admits clicks, while the flag also admits OnBack and OnEnter and lets the hint
    // timer run.
    col_next->SetEnabled(true);
    m_b_readyStart = true;
}

// Lays out the given shares and resets the state of the spin. It leaves the wheel ready to start,
// which d_debug relies on; OnBeginShow withdraws that.
void RewardWheelComponent::initWheelByGift(const std::vector<float>& shares, float iconScale) {
    constexpr float MIN_SHARE = 0.005f;
    m_l_allChances = shares;
    widget_wheel->SetAlpha(1);
    for (size_t i = 0; i < l_rewardView.size(); ++i) {
        l_rewardView[i].parent->SetActive(false);
        // A segment of at most 0.005, or 1.8 degrees, gets no picture, but setWheelTransforms
        // still draws its sector.
        if (i < shares.size() && shares[i] > MIN_SHARE) ShowReward(i, iconScale);
    }
    setWheelTransforms(shares);
    m_b_readyStart = true;
    m_b_readyEnd = m_b_turning = false;
    f_autoFinishTimer = 0;
}

void RewardWheelComponent::ShowReward(size_t index, float iconScale) {
    struct Look {
        const char *s_sprite, *s_name;
    };
    // The numeric value of the power selects the entry, so the order has to match the enumeration.
    // The remainder below keeps larger values inside the table.
    static constexpr std::array<Look, 8> LOOKS{{{"wheel/icon_rewind", "rewind"},
                                                {"wheel/icon_remove", "remove"},
                                                {"wheel/icon_removeminors", "renew"},
                                                {"wheel/icon_upgrade", "upgrade"},
                                                {"wheel/icon_shuffle", "shuffle"},
                                                {"older/removestone_button_icon", "older_remove_stone"},
                                                {"wheel/icon_swap", "swap"},
                                                {"icons/icon_house", "older_add"}}};
    RewardView& view = l_rewardView[index];
    view.parent->SetActive(true);
    // Later steps fade or scale the picture through current, whichever of the two widgets it is.
    view.current = view.spr && view.spr->IsEnabled() ? static_cast<Widget*>(view.spr.Get()) : view.tex.Get();
    view.current->Object().SetLocalScale(iconScale);
    view.lbl->SetEnabled(false);
    // The debug layouts can have more shares than rewards; such views keep their previous picture
    // and text.
    if (index >= param.l_rewards.size()) return;
    const Look& look = LOOKS[static_cast<size_t>(param.l_rewards[index]) % LOOKS.size()];
    if (view.spr) view.spr->SetSpriteName(look.s_sprite);
    view.lbl->SetText(Texts::Get(look.s_name));
}

// Goes clockwise from the pointer, with boundary as the negative start of the next segment. For
// shares of 0.4 and 0.4, it begins at -0.2, and the centres are at -144 and -288 degrees. l_pos,
// l_fillSpr and l_rewardView need an entry for each segment drawn here.
void RewardWheelComponent::setWheelTransforms(const std::vector<float>& shares) {
    float boundary = -NoPrizeChance(shares);
    int thin = 0;
    for (size_t i = 0; i < l_posBase.size(); ++i) {
        if (i >= shares.size()) {
            l_fillSpr[i]->SetFillAmount(0);
            continue;
        }
        l_posBase[i]->SetLocalEuler({0, 0, (boundary - shares[i] / 2) * 360});
        const bool isThin = shares[i] <= portionForPosLocalY_alt;
        // Counts neighbouring narrow segments: the first, third and so on move outwards, so that
        // adjacent pictures don't overlap. A wide segment starts the count again.
        thin = isThin ? thin + 1 : 0;
        l_pos[i]->SetLocalPosition({0, thin % 2 == 1 ? posLocaY_alt : posLocalY, 0});
        SceneObject& icon = *l_rewardView[i].parent;
        // After a win, the picture still belongs to trans_scale, where Reveal put it.
        if (icon.Parent() != l_pos[i].Get()) icon.SetParent(l_pos[i].Get(), false);
        icon.SetLocalPosition({});
        icon.SetLocalScale(1);
        if (b_boardAsArm)
            icon.SetLocalRotation({});  // rotates with its segment
        else
            icon.SetRotation({});
        // Each sector reaches from the far end to the start of its segment. In the example above
        // these are 0.8 and 0.4: the second covers half of the first, and 0.2 stays bare.
        l_fillSpr[i]->SetFillAmount(1 + boundary);
        boundary -= shares[i];
    }
}

// The chosen reward fills the whole wheel.
void RewardWheelComponent::DOChosenSlice(int index) {
    const auto chosen = static_cast<size_t>(std::max(index, 0));
    // A copy, because morph overwrites m_l_allChances in each step and has to interpolate from the
    // original shares.
    const std::vector<float> first = m_l_allChances;
    const auto morph = [this, first, chosen](float time) {
        const float part = curve_chosenSlice.At(time);
        for (size_t i = 0; i < m_l_allChances.size(); ++i) {
            if (i > 0 && first[i] == 0) continue;
            // Halfway, 0.4 and 0.4 with index 1 chosen become 0.2 and 0.7. If the index is beyond
            // the list, all segments shrink and the part without a reward takes over.
            m_l_allChances[i] = Maths::Lerp(first[i], i == chosen ? 1.0f : 0.0f, part);
            if (i != chosen && l_rewardView[i].current) l_rewardView[i].current->SetAlpha(1 - part);
        }
        setWheelTransforms(m_l_allChances);
    };
    const auto finish = [this] {
        // The view may have been closed during the animation.
        if (isShowing()) EnableStart();
    };
    // Two running animations would both write to the shares.
    Timelines::Kill(this);
    Sequence()
        .SetTarget(this)
        .SetUnscaled(true)
        .AppendInterval(0.3)
        .Append(Tween::Float(0, 1, f_chosenSliceDuration, morph).SetEase(Ease::Linear))
        .AppendCallback(finish);
}

// --- the spin

void RewardWheelComponent::OnClickNext() {
    // Clearing the flag while reading it lets a double click start only one spin. During the spin
    // both flags are false, and clicks have no effect.
    if (std::exchange(m_b_readyStart, false)) return startWheel();
    if (!std::exchange(m_b_readyEnd, false)) return;
    f_autoFinishTimer = 0;
    // Calls a copy, so that the callback may replace OnFinish while it runs.
    if (const auto finish = OnFinish) finish();
}

void RewardWheelComponent::startWheel() {
    AudioSet::playSFX("wheel");
    m_b_turning = true;
    Range_Float& velocity = b_boardAsArm ? range_startVelocity : range_armVelocity;
    Range_Int& turns = b_boardAsArm ? range_decelLoopAndTime : range_armDecel;
    // Each arm draws its own values, so several arms don't move in step.
    for (const auto& arm : l_arms)
        arm->_Start(curve_gainVelocity, velocity.Randomize(), range_gainVelocityTime.Randomize(), turns.Randomize());
}

void RewardWheelComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    if (m_b_turning) TurnArms();
    ShowHint();
    if (!m_b_readyEnd) return;
    constexpr float MAX_WAIT = 5;
    f_autoFinishTimer += Clock::UnscaledFrameTime();
    // Ends the view as a click would if the player does nothing for five seconds after the spin.
    if (f_autoFinishTimer >= MAX_WAIT) OnClickNext();
}

void RewardWheelComponent::TurnArms() {
    bool areAllEnded = true;
    // Uses &= rather than &&, which would skip the remaining arms as soon as one is still moving.
    for (const auto& arm : l_arms) areAllEnded &= arm->_Update(Clock::UnscaledFrameTime());
    if (!areAllEnded) return;
    m_b_turning = false;
    // Must be set before OnClickNext below, which would otherwise ignore the call.
    m_b_readyEnd = true;
    const auto& targets = param.i_chosenIndice;
    const auto prize = std::ranges::find_if(targets, [this](int index) { return IsReward(index); });
    // Without a prize there is nothing to show, so the spin is reported as finished at once.
    if (prize == targets.end()) return OnClickNext();
    Reveal(*prize);
}

// Expects an index that has passed IsReward, since it is used on l_rewardView unchecked.
void RewardWheelComponent::Reveal(int index) {
    AudioSet::playSFX("wheel_reward");
    const RewardView& view = l_rewardView[static_cast<size_t>(index)];
    view.lbl->SetEnabled(true);
    TweenData::SetTweenData(*UITweener::Begin<TweenAlpha>(widget_wheel->Object(), twnData_alpha.duration),
                            twnData_alpha, true)
        .PlayForward();
    // The new parent is set before the start value is taken, so the leap begins where the picture
    // was on the wheel.
    view.parent->SetParent(trans_scale.Get(), true);
    auto& leap = *UITweener::Begin<TweenTransform>(*view.parent, twnData_scale.duration);
    leap.to = trans_scale;
    leap.SetStartToCurrentValue();
    TweenData::SetTweenData(leap, twnData_scale).PlayForward();
    for (const auto& effect : l_vfx_wheel) effect->Play();
    twn_result->Play(true);
    twn_boxFade->Play(true);
    // With fewer colours than rewards, the background keeps its previous target.
    if (static_cast<size_t>(index) < col_bg.size()) twn_bg->to = col_bg[static_cast<size_t>(index)];
    twn_bg->ResetToBeginning();
    twn_bg->PlayForward();
}

void RewardWheelComponent::ShowHint() {
    constexpr float HINT_DELAY_SECONDS = 2;
    // Starting the spin hides the hint and resets the delay, so the next wait begins at 0 again.
    if (!m_b_readyStart) {
        f_hintShowTimer = 0;
        if (go_hint->IsActiveSelf()) go_hint->SetActive(false);
    } else if (!go_hint->IsActiveSelf()) {
        f_hintShowTimer += Clock::UnscaledFrameTime();
        if (f_hintShowTimer >= HINT_DELAY_SECONDS) go_hint->SetActive(true);
    }
}

void RewardWheelComponent::Active() {
    OnBeginShow();
    OnFinishShow();
    // Has no effect if OnFinishShow hasn't unlocked the start, as when the view is hidden or the
    // chosen segment is still growing.
    OnClickNext();
}

// --- for developers

void RewardWheelComponent::d_debug() {
    initWheelByGift(std::vector<float>(6, 1.0f / 6), 1);
    range_startVelocity.Randomize();
    range_gainVelocityTime.Randomize();
    range_decelLoopAndTime.Randomize();
    l_arms = {board};
    Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(2).AppendCallback([this] {
        // Starts after two seconds unless a click has already done so.
        if (std::exchange(m_b_readyStart, false)) startWheel();
    });
}

void RewardWheelComponent::d_debug2() {
    OnBeginShow();
    OnFinishShow();
}

void RewardWheelComponent::d_debug3() {
    std::vector<float> shares;
    // Shares from 1/6 to 1/12 add up to about 0.82, which leaves roughly 0.18 without a reward.
    for (int parts = 6; parts <= 12; ++parts) shares.push_back(1.0f / static_cast<float>(parts));
    initWheelByGift(shares, 1);
}

void RewardWheelComponent::d_3() {
    initWheelByGift(std::vector<float>(6, 1.0f / 6), 1);
    Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(2).AppendCallback(
        [this] { DOChosenSlice(d_choseSliceI); });
}
