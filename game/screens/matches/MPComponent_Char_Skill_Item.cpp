#include "game/screens/matches/MPComponent_Char_Skill_Item.h"

#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Label.h"
#include "game/model/sound/AudioSet.h"
#include "game/ui/TweenerUtil.h"

REGISTER_COMPONENT(MPComponent_Char_Skill_Item);

namespace {
// Shared by all skills, so that closing one skill cancels a closing animation that is still running.
constexpr const char* CLOSING_ID = "csi";
}  // namespace

void MPComponent_Char_Skill_Item::LvlHighlight::Bind(Binder& binder) {
    FIELD(i_lvl);
    FIELD(lbl);
}

void MPComponent_Char_Skill_Item::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_lvl_highlight_lbls);
    FIELD(anim);
    FIELD(twn_details);
    FIELD(btn_demo);
    FIELD(btn_details);
    FIELD(btn_details_close);
}

void MPComponent_Char_Skill_Item::Init(int level, Action show, Action hide, Action demo) {
    a_show = std::move(show);
    a_hide = std::move(hide);
    a_demo = std::move(demo);
    for (const char* set : {"Details", "Details_Active", "Close"}) anim->Reset(set, false);
    anim->StopAll();
    SetDetailsActive(false);
    twn_details->Sample(0, false);
    btn_details->b_dontPlayGenericSfx = btn_details_close->b_dontPlayGenericSfx = true;
    SetDetailsCallback(a_show);
    btn_details_close->SetCallback([this] {
        if (!twn_details->IsEnabled()) a_hide();
    });
    btn_demo->s_sfx = "mp_confirm_btn";
    btn_demo->SetCallback(a_demo);
    for (const LvlHighlight& line : l_lvl_highlight_lbls) line.lbl->SetAlpha(line.i_lvl == level ? 1 : 0.5f);
}

void MPComponent_Char_Skill_Item::SetDetailsCallback(const Action& action) {
    btn_details->SetCallback([this, action] {
        const bool isMoving = twn_details->IsEnabled() || anim->IsPlaying("Details_Close") || anim->IsPlaying("Close");
        if (!isMoving) action();
    });
}

void MPComponent_Char_Skill_Item::SetDetailsActive(bool active) {
    UITweenerCollection* set = anim->Get("Details_Active");
    if (!set) return;
    for (const Ref<UITweener>& member : set->twns) {
        if (member) member->Object().SetActive(active);
    }
}

void MPComponent_Char_Skill_Item::ShowDetails(int lvl) {
    anim->Play("Details");
    SetDetailsActive(true);
    for (const LvlHighlight& line : l_lvl_highlight_lbls)
        line.lbl->SetColour(Colour(1, 1, 1, line.i_lvl == lvl ? 1 : 0.5f));
    AudioSet::playSFX("mp_confirm_btn");
    SetDetailsCallback(a_hide);
}

void MPComponent_Char_Skill_Item::HideDetails(Action callback) {
    SetDetailsActive(false);
    Timelines::Kill(CLOSING_ID);
    Sequence closing;
    TweenerExtension::TweenerUtil::DOPlayTweenAnimation(closing, anim.Get(), "Details_Close", true, true, false);
    closing.AppendCallback([callback = std::move(callback)] { callback(); }).SetUnscaled(true).SetId(CLOSING_ID);
    SetDetailsCallback(a_show);
    AudioSet::playSFX("mp_reject_btn");
}

void MPComponent_Char_Skill_Item::Hide() {
    anim->Play("Close", true, [this] { Object().SetActive(false); });
}

void MPComponent_Char_Skill_Item::Show() {
    Object().SetActive(true);
    anim->Play("Close", false, true);
}
