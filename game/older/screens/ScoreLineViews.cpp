/*
 * Shows the players of a match in three places: as markers that move along a track, as a status
 * entry, and as a row in a ranking. The views keep the last values they were given and animate
 * only differences, so callers can pass the full state repeatedly. Scores in the markers and the
 * ranking run through CountTo, which continues from the number currently visible.
 */
#include "game/older/screens/ScoreLineViews.h"

#include "game/older/screens/ScenePart.h"

#include <charconv>

REGISTER_COMPONENT(DebugMPView);
REGISTER_COMPONENT(StatusView_mp);
REGISTER_COMPONENT(ScoreView_mp);

namespace {

// Parses the score shown by the label; 0 if it isn't an integer.
void CountTo(TweenLabel& counter, const Label& label, int score) {
    // Taking the start from the text lets an interrupted count go on smoothly: if it shows 120 on
    // its way to 200 and the score becomes 250, it runs from 120 to 250.
    const std::string& shown = label.Text();
    int from = 0;
    const auto read = std::from_chars(shown.data(), shown.data() + shown.size(), from);
    // The whole text has to be consumed: "12a" stops early and counts as 0, as do an empty text
    // and a number too large for int.
    counter.from = read.ec == std::errc() && read.ptr == shown.data() + shown.size() ? from : 0;
    counter.to = score;
    counter.ResetToBeginning();
    counter.PlayForward();
}

}  // namespace

// --- on the line

void DebugMPView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(f_goal, {.readOnly = true});
    FIELD(i_score, {.readOnly = true});
    FIELD(i_lvl, {.readOnly = true});
    FIELD(lbl_score, PART);
    FIELD(lbl_name, PART);
    FIELD(spr_line, PART);
    FIELD(spr_bg, PART);
    FIELD(trans_line, PART);
    FIELD(trans_tag, PART);
    FIELD(twn_score, PART);
    FIELD(twn, PART);
    FIELD(twn_pos_line, PART);
    FIELD(twn_pos, PART);
}

void DebugMPView::OnCreate() {
    // Keeps the heights from the layout, before any tweener moves the two parts.
    f_tagY = trans_tag->LocalPosition().y;
    f_lineY = trans_line->LocalPosition().y;
}

// Converts a height inside the parent to world coordinates, which the tweeners of UpdateGoal use.
float DebugMPView::HeightOf(const Ref<SceneObject>& part, float y) { return part->Parent()->PointToWorld({0, y, 0}).y; }

// The first call places everything without motion; later ones animate what has changed.
void DebugMPView::UpdateEntry(const std::string& name, const Colour& colour, int score, int level, float goal,
                              const Track& track) {
    lbl_name->SetText(name);
    spr_bg->SetColour(colour);
    spr_line->SetColour(colour);
    if (score != i_score || !b_inited) UpdateScore(score);
    // Only a rise is celebrated, and not the level a player already has in the first call.
    if (b_inited && level > i_lvl) twn->Play("Merge");
    i_lvl = level;
    if (goal != f_goal || !b_inited) UpdateGoal(goal, track);
    // Has to come last, since UpdateScore and UpdateGoal check it to recognise the first call.
    b_inited = true;
}

void DebugMPView::UpdateScore(int score) {
    i_score = score;
    // With the text set beforehand, CountTo starts and ends at the same number, so the first score
    // appears at once.
    if (!b_inited) lbl_score->SetText(std::to_string(score));
    CountTo(*twn_score, *lbl_score, score);
}

void DebugMPView::UpdateGoal(float goal, const Track& track) {
    f_goal = goal;
    const auto move = [this, goal](TweenPosition& tweener, Vec3 start, Vec3 end) {
        tweener.worldSpace = true;
        tweener.SetStartToCurrentValue();
        // A goal of 0 is the start of the track, 0.5 the middle and 1 the end; values outside this
        // range continue beyond the ends.
        tweener.to = Maths::LerpUnclamped(start, end, goal);
        // Jumps to the target instead of sliding in from the layout position.
        if (!b_inited) {
            tweener.SetEnabled(false);
            return tweener.SetCurrentValueToEnd();
        }
        tweener.ResetToBeginning();
        tweener.PlayForward();
    };
    move(*twn_pos, track.v3_tagStart, track.v3_tagEnd);
    move(*twn_pos_line, track.v3_lineStart, track.v3_lineEnd);
}

void DebugMPView::PlayUseItem(GC::GC_Power::Type /*type*/) { twn->Play("useItem"); }

// --- on the left

void StatusView_mp::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_name, PART);
    FIELD(go_crown, PART);
    FIELD(anim, PART);
    FIELD(ID, {.readOnly = true});
}

void StatusView_mp::Init(const std::string& id, const std::string& name) {
    ID = id;
    lbl_name->SetText(name);
    go_crown->SetActive(false);
}

void StatusView_mp::UsedPower(GC::GC_Power::Type /*type*/) { anim->Play("Power"); }

// --- in the ranking

void ScoreView_mp::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(twn, PART);
    FIELD(twn_score, PART);
    FIELD(lbl_name, PART);
    FIELD(lbl_score, PART);
    FIELD(go_crown, PART);
    FIELD(ID, {.readOnly = true});
    FIELD(i_score, {.readOnly = true});
}

void ScoreView_mp::Init(const std::string& id, const std::string& name, SceneObject* place) {
    ID = id;
    lbl_name->SetText(name);
    go_crown->SetActive(false);
    lbl_score->SetText("0");
    // Matches the "0" in the label, so a first SetScore(0) changes nothing.
    i_score = 0;
    SetRank(place, false);
    i_tile = 1;
}

void ScoreView_mp::SetRank(SceneObject* place, bool first) {
    // Comes before the early return, because the crown can change while the row stays in place.
    go_crown->SetActive(first);
    // An unchanged place must not restart the movement. Positions are compared, so a different
    // object at the same spot counts as unchanged too.
    if (trans_to && trans_to->Position() == place->Position()) return;
    trans_to = place;
    twn->to = place;
    // If the rank changes during a movement, the row continues from where it is.
    twn->SetStartToCurrentValue();
    twn->ResetToBeginning();
    twn->PlayForward();
}

void ScoreView_mp::SetScore(int score) {
    // Repeating the same score would otherwise restart the count.
    if (score == i_score) return;
    i_score = score;
    CountTo(*twn_score, *lbl_score, score);
}
