/*
 * Draws one achievement as a row: name, progress, reward, button and stars. Refresh is the entry;
 * it reads the counts from the controller, stores key and goal, and passes the rest to the Show
 * methods, which depend on those two fields. A press leaves the row through OnWatch with the
 * stored key, so the claim itself is made by the owner. Between refreshes the row remembers the
 * progress and the stars it showed, and animations start from there.
 */
#include "game/screens/stages/achievements/AchievementItemView.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/Utils.h"
#include "game/model/stages/AchievementController.h"
#include "game/ui/NeedsVideos.h"
#include "game/ui/TweenScale.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(AchievementItemView);

void AchievementItemView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(btn_reward);
    FIELD(spr);
    FIELD(ticketSprite);
    FIELD(sp_button);
    FIELD(lbl_name);
    FIELD(lbl_progress_current);
    FIELD(sld_progress);
    binder.Field("reward_ticket", reward_ticket.go);
    binder.Field("reward_rewind", reward_rewind.go);
    binder.Field("reward_upgrade", reward_upgrade.go);
    binder.Field("reward_remove", reward_remove.go);
    binder.Field("reward_rebuild", reward_rebuild.go);
    binder.Field("lbl_reward_ticket_num", reward_ticket.lbl_num);
    binder.Field("lbl_reward_rewind_num", reward_rewind.lbl_num);
    binder.Field("lbl_reward_upgrade_num", reward_upgrade.lbl_num);
    binder.Field("lbl_reward_remove_num", reward_remove.lbl_num);
    binder.Field("lbl_reward_rebuild_num", reward_rebuild.lbl_num);
    FIELD(btn_ad);
    FIELD(btn_finish);
    FIELD(go_earned);
    FIELD(stars);
}

// Text keys: "Stages won: 50" contains its goal, and watched videos use a different key than their achievement.
std::string AchievementItemView::praseLocalization(const AchievementProfile& profile) {
    if (profile.s_key == AchievementController::s_s_num)
        return Tarvik::Utils::WithNumber(Texts::Get("stage_info_times"), profile.i_req);
    return Texts::Get(profile.s_key == AchievementController::s_ad_num ? "a7" : profile.s_key);
}

void AchievementItemView::Refresh(const AchievementProfile& profile, bool animate) {
    constexpr double COUNT_SECONDS = 0.5;
    const AchievementController& medals = *AchievementController::Instance;
    const int current = medals.GetCurrent(profile.s_key), watched = medals.GetWatched(profile.s_key);
    s_key = profile.s_key;
    i_goal = profile.i_req;
    spr->SetSpriteName(GameUtils::AchSpriteName(s_key));
    lbl_name->SetText(praseLocalization(profile));

    const std::string id = "ach_item_" + s_key;
    // A count still running from an earlier refresh would go on overwriting the label with its old
    // target.
    Timelines::Kill(id);
    if (animate)
        Tween::Float(f_progress_current, static_cast<float>(current), COUNT_SECONDS,
                     [this](float x) { ShowProgress(x); })
            .SetId(id)
            .SetTarget(this)
            .SetUnscaled();
    else
        ShowProgress(static_cast<float>(current));

    ShowRewards(profile);
    // Reaching the goal is enough: with a goal of 50, 49 is incomplete and 50 is complete.
    ShowButton(current >= i_goal);
    ShowStars(watched, animate);
    btn_ad->SetActive(watched < AchievementController::TIERS);
    btn_finish->SetActive(watched >= AchievementController::TIERS);
}

// Storing the value lets an interrupted count continue from where it stopped. The label drops
// fractions while the bar keeps them: 12.7 of 50 reads "12/50" and sets the bar to 0.254. The goal
// is the divisor and must not be 0.
void AchievementItemView::ShowProgress(float current) {
    f_progress_current = current;
    lbl_progress_current->SetText(Format::Number(static_cast<int>(current), "N0") + "/" + Format::Number(i_goal, "N0"));
    sld_progress->SetValue(current / static_cast<float>(i_goal));
}

void AchievementItemView::ShowRewards(const AchievementProfile& profile) {
    const std::pair<const Reward&, int> rewards[] = {{reward_ticket, profile.i_ticket},
                                                     {reward_rewind, profile.i_rewind},
                                                     {reward_upgrade, profile.i_upgrade},
                                                     {reward_remove, profile.i_remove},
                                                     {reward_rebuild, profile.i_rebuild}};
    for (const auto& [reward, count] : rewards) {
        // Rewards of 0 are hidden; their label is set all the same.
        reward.go->SetActive(count > 0);
        reward.lbl_num->SetText(Format::Number(count, "N0"));
    }
}

// If no videos are configured, earned stars can be claimed without one.
void AchievementItemView::ShowButton(bool isComplete) {
    const bool costsVideo = NeedsVideos::AreVideosAvailable();
    // A function rather than a value, because a video can become available or run out between
    // drawing the row and the press. The callback therefore asks again.
    const auto isPayable = [] { return !NeedsVideos::AreVideosAvailable() || AdsController::CanShowIncentivizedAd(); };
    const bool canClaim = isComplete && isPayable();
    btn_reward->SetCallback([this, isPayable] {
        if (OnWatch && isPayable()) OnWatch(s_key);
    });
    btn_reward->SetPressable(canClaim);
    sp_button->SetSpriteName(canClaim ? "Task_img_btn_blue" : "Task_img_btn_gray");
    const char* due = costsVideo ? "icon_ticket" : "Task_img_icon_star_light";
    const char* notYet = costsVideo ? "Task_icon_ticket_gray" : "Task_img_icon_star_bg";
    // With videos the icon is a ticket, otherwise a star, and each has a dull form for a button
    // that can't be used.
    ticketSprite->SetSpriteName(canClaim ? due : notYet);
    // The goal is reached, but videos are required and none is ready at the moment.
    go_earned->SetActive(isComplete && !canClaim);
}

void AchievementItemView::ShowStars(int watched, bool animate) {
    for (size_t i = 0; i < stars.size(); ++i) {
        const bool isLit = static_cast<int>(i) < watched;
        stars[i]->SetSpriteName(isLit ? "Task_img_icon_star_light" : "Task_img_icon_star_bg");
        auto* stamp = stars[i]->Object().Get<TweenScale>();
        // Stamps just the stars gained since the last call: with i_watched 1 and watched 2, stars
        // 0 and 1 are lit and star 1 is animated. Stars without a TweenScale simply change their
        // picture.
        if (animate && isLit && static_cast<int>(i) >= i_watched && stamp) Tarvik::Utils::ResetAndPlay(*stamp, true);
    }
    // Also stored without animation, so that stars present at opening aren't stamped at the next
    // claim.
    i_watched = watched;
}
