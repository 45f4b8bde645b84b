// The tutorial of the first visit. Everything but the skills is darkened; the steps are "Touch to read it" and "Or
// watch it". A tap on the dark overlay continues. The highlighted buttons work as usual and end the tutorial.

#include "engine/data/Preferences.h"
#include "engine/motion/Timeline.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/ui/TweenerUtil.h"

namespace {
constexpr const char* CHARACTER_LESSON_DONE_KEY = "tut_mp_char_done";
constexpr float READING_SECONDS = 1;  // seconds during which each step ignores taps
}  // namespace

bool MPComponent_Char::IsFirstVisit() const { return !Preferences::Has(CHARACTER_LESSON_DONE_KEY); }

void MPComponent_Char::PrepareTutorial() {
    i_tut = 0;
    twn_tut->Object().SetActive(false);
    CharacterPlates::Bind(btn_tut, "mp_confirm_btn", [this] { ClickedTutorial(); });
    HighlightSkills(IsFirstVisit());
}

// Moves the skills into the panel above the dark overlay, or back. The panel is a sibling of the skills.
void MPComponent_Char::HighlightSkills(bool lifted) {
    p_tut->SetActive(lifted);
    SceneObject* home = lifted ? p_tut.Get() : p_tut->Parent();
    if (go_tut->Parent() != home) go_tut->SetParent(home);
}

void MPComponent_Char::BeginTutorial(bool plays) {
    i_tut = IsFirstVisit() ? 1 : 0;
    if (i_tut == 0) return;
    f_tut_timer = 0;
    twn_tut->Object().SetActive(true);
    if (plays)
        twn_tut->Play("Tutorial_1");
    else
        twn_tut->Reset("Tutorial_1", false);
}

void MPComponent_Char::ClickedTutorial() {
    if (f_tut_timer < READING_SECONDS || i_tut == 0) return;
    if (i_tut == 2) return FinishTutorial();
    twn_tut->Play("Tutorial_2");
    i_tut = 2;
    f_tut_timer = 0;
}

void MPComponent_Char::FinishTutorial() {
    Preferences::SetInt(CHARACTER_LESSON_DONE_KEY, 1);
    i_tut = 0;
    Sequence end;
    TweenerExtension::TweenerUtil::DOPlayTweenAnimation(end, twn_tut.Get(), "Tutorial_End", true, true, false);
    end.AppendCallback([this] {
           twn_tut->Object().SetActive(false);
           HighlightSkills(false);
       })
        .SetUnscaled(true)
        .SetTarget(this);
}

void MPComponent_Char::Tutorial_ShowInfo(int skill) {
    if (i_tut > 0 && f_tut_timer < READING_SECONDS) return;
    l_skill[0]->ShowInfo(skill);
    if (i_tut > 0) FinishTutorial();
}

void MPComponent_Char::Tutorial_HideInfo(int skill) {
    if (i_tut == 0) l_skill[0]->HideInfo(skill);
}

void MPComponent_Char::Tutorial_ShowDemo(int skill) {
    if (i_tut > 0 && f_tut_timer < READING_SECONDS) return;
    l_skill[0]->ShowDemo(skill);  // opens an overlay of its own while that of the tutorial fades out
    if (i_tut > 0) FinishTutorial();
}
