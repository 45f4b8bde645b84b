/*
 * Presents the result of a match: the rows of places from the last upwards, then a chest with a
 * prize. Init must come first, as it computes which rows are shown and rewinds all animations.
 * OnFinishShow brings the rows in and arms the next button, whose first press opens the chest and
 * whose second goes home. The delayed steps are timelines bound to this object, so that Rewind and
 * OnBeginHide can stop them together.
 */
#include "game/older/screens/MPComponent_SurvResult.h"

#include "engine/motion/Timeline.h"
#include "game/model/player/GameUtils.h"
#include "game/older/screens/ScenePart.h"
#include "game/records/PlayerState.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/screens/root/UIController.h"
#include "game/ui/TweenerUtil.h"

#include <array>

REGISTER_COMPONENT(MPComponent_SurvResult);

namespace {

constexpr float ROW_DELAY = 0.05f;  // seconds between two rows

}  // namespace

void MPComponent_SurvResult::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(l_names, PART);
    FIELD(l_colors, PART);
    FIELD(l_anims_names, PART);
    FIELD(l_lbl_place, PART);
    FIELD(l_anims_place, PART);
    FIELD(anim_box, PART);
    FIELD(spr_box, PART);
    FIELD(spr_open, PART);
    FIELD(anim_gift, PART);
    FIELD(spr_gift, PART);
    FIELD(lbl_gift, PART);
    FIELD(btn_next, PART);
    FIELD(i_self_place, {.readOnly = true});
    FIELD(i_shown_place, {.readOnly = true});
    FIELD(i_total_players, {.readOnly = true});
}

void MPComponent_SurvResult::Init(int place, int players, const std::vector<std::shared_ptr<PlayerState>>& byPlace) {
    i_self_place = place;
    i_total_players = std::min(players, static_cast<int>(l_names.size()));
    // The number of rows shown, counted from below. Of four players, the third sees 4 - 3 + 1 = 2
    // rows, his own and the last, because the places above are still open. With place 2 only the
    // winner is left, so all four are shown.
    i_shown_place = place > 2 ? i_total_players - place + 1 : i_total_players;
    for (int row = 0; row < static_cast<int>(l_names.size()); ++row) {
        const auto r = static_cast<size_t>(row);
        // In that example of 2 rows out of 4, row 2 passes with 2 >= 2 and row 1 fails with 2 >=
        // 3.
        const bool isShown = row < i_total_players && i_shown_place >= i_total_players - row;
        l_anims_names[r]->Object().SetActive(isShown);
        l_lbl_place[r]->Object().SetActive(isShown);
    }
    ShowNames(byPlace);
    ShowPrize();
    // Has to happen before the screen appears, since the animations may still stand where the last
    // result left them.
    Rewind();
    btn_next->SetCallback({});
}

void MPComponent_SurvResult::ShowNames(const std::vector<std::shared_ptr<PlayerState>>& byPlace) {
    // Names and colours are switched off first, so a row without a finished player stays blank and
    // shows nobody from an earlier result.
    for (const auto& name : l_names) name->SetEnabled(false);
    for (const auto& colour : l_colors) colour->SetEnabled(false);
    for (int i = 0; i < i_shown_place && i < i_total_players && i < static_cast<int>(byPlace.size()); ++i) {
        // The list runs from first to last place and is read from its end: with four entries, i =
        // 0 takes index 3, the last place.
        const auto& player = byPlace[byPlace.size() - 1 - static_cast<size_t>(i)];
        if (!player) continue;  // still playing
        const size_t row = RowFromBelow(i);
        l_names[row]->SetText(PlayerLook::DisplayName(*player));
        l_names[row]->SetEnabled(true);
        l_colors[row]->SetColour(GameUtils::PlayerIndexToColor(player->i_index));
        l_colors[row]->SetEnabled(true);
    }
}

void MPComponent_SurvResult::ShowPrize() {
    static constexpr std::array CHESTS{"treasure_gold", "treasure_silver", "treasure_bronze", "treasure_stone"};
    // Place 3 gives "treasure_bronze" and "treasure_bronze_open". A place outside 1 to 4 leaves
    // the chest pictures as they are.
    if (i_self_place >= 1 && i_self_place <= static_cast<int>(CHESTS.size())) {
        const std::string chest = CHESTS[static_cast<size_t>(i_self_place - 1)];
        spr_box->SetSpriteName(chest);
        spr_open->SetSpriteName(chest + "_open");
    }
    // Places above the fourth win one tool, the fourth wins 200 of the currency.
    const bool isTool = i_self_place < 4;
    spr_gift->SetSprite(isTool ? "older" : "wheel", isTool ? "removestone_button_icon" : "currency");
    lbl_gift->SetText(isTool ? "X 1" : "X 200");
}

void MPComponent_SurvResult::Rewind() {
    // Before the resets, or a step still waiting could start an animation again afterwards.
    Timelines::Kill(this);
    for (const auto& row : l_anims_names) {
        for (const char* set : {"Hide", "Move", "Show"}) row->Reset(set, false);
    }
    for (const auto& row : l_anims_place) {
        for (const char* set : {"Hide", "Move"}) row->Reset(set, false);
    }
    for (const char* set : {"OpenTreasure", "Show"}) anim_box->Reset(set, false);
    anim_gift->Reset("Show", false);
    anim->Reset("nextBtn", false);
}

void MPComponent_SurvResult::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (!isShowing() || i_total_players == 0) return;
    for (int i = 0; i < i_shown_place; ++i) {
        const Ref<UITweenerAnimation> row = l_anims_names[RowFromBelow(i)];
        // Each row has its own timeline, so they overlap: with four rows they start after 0.05,
        // 0.1, 0.15 and 0.2 seconds. Unscaled time keeps this going even if the game's time is
        // slowed or stopped.
        Sequence()
            .SetTarget(this)
            .SetUnscaled(true)
            .AppendInterval(ROW_DELAY * static_cast<float>(i + 1))
            .AppendCallback([row] {
                if (row) row->Play("Show");
            });
    }
    // One delay more than the last row has: with four rows the button comes 0.25 seconds plus the
    // length of "Show" after the start, thus 0.05 seconds after the last row is done. Row 0 stands
    // for the length of all rows.
    const float seconds = l_anims_names[0]->Duration("Show") + ROW_DELAY * static_cast<float>(i_shown_place + 1);
    Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(seconds).AppendCallback([this] {
        anim->Play("nextBtn");
        btn_next->SetCallback([this] { OpenTreasure(); });
    });
}

void MPComponent_SurvResult::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    // The waiting steps use this screen and would otherwise arm the button again after it was
    // cleared.
    Timelines::Kill(this);
    btn_next->SetCallback({});
}

void MPComponent_SurvResult::OpenTreasure() {
    // Cleared at once, so that a second press during the animation can't open the chest twice.
    btn_next->SetCallback({});
    anim->Play("nextBtn", false, true);
    for (int i = 0; i < i_shown_place; ++i) {
        const size_t row = RowFromBelow(i);
        if (!l_anims_names[row]->Object().IsActiveSelf()) continue;
        // Row 0 is the first place, hence the + 1. For the third of four, row 2 moves and row 3
        // hides.
        const char* set = static_cast<int>(row) + 1 == i_self_place ? "Move" : "Hide";
        l_anims_names[row]->Play(set);
        l_anims_place[row]->Play(set);
    }
    using TweenerExtension::TweenerUtil;
    Sequence steps;
    // The chest waits until the player's own row has moved; then come the chest, half a second of
    // rest, its opening and the gift, one after another.
    steps.SetTarget(this).SetUnscaled(true).AppendInterval(l_anims_names[0]->Duration("Move"));
    TweenerUtil::DOPlayTweenAnimation(steps, anim_box.Get(), "Show", true, true, false);
    steps.AppendInterval(0.5);
    TweenerUtil::DOPlayTweenAnimation(steps, anim_box.Get(), "OpenTreasure", true, true, false);
    TweenerUtil::DOPlayTweenAnimation(steps, anim_gift.Get(), "Show", true, true, false);
    steps.AppendCallback([this] {
        anim->Play("nextBtn");
        // Armed only at the end of the sequence, so nobody can leave by this button before the
        // prize was shown.
        btn_next->SetCallback([] { UIController::Instance->ResultMP_Home(); });
    });
}
