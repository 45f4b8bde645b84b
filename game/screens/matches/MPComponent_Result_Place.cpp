#include "game/screens/matches/MPComponent_Result_Place.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/matches/MatchHints.h"
#include "game/screens/matches/MatchPlaza.h"

REGISTER_COMPONENT(MPComponent_Result_Place);

namespace {
constexpr const char* SHOW_NEXT = "result_place";
}

void MPComponent_Result_Place::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(go_win);
    FIELD(go_lose);
    FIELD(lbl_loserPlace);
    FIELD(lbl_loserPlaceTh);
    FIELD(btn_next);
    FIELD(go_waiting);
    FIELD(ps_win);
    FIELD(ps_lose);
    FIELD(go_hint_won);
    FIELD(go_hint_lost);
    FIELD(go_hint_out);
}

void MPComponent_Result_Place::Init(int place, bool showNext) {
    constexpr float ENDING_ROOM = 22;
    static constexpr const char* ORDINAL_KEYS[] = {"ND", "RD", "TH"};
    // Silver, bronze and wood, for the places 2 to 4.
    static constexpr Colour METALS[] = {{0.95f, 0.97f, 1}, {0.95f, 0.69f, 0.47f}, {0.79f, 0.6f, 0.42f}};
    i_place = place;
    const bool isWinner = place < 2;
    go_win->SetActive(isWinner);
    go_lose->SetActive(!isWinner);
    if (!isWinner) {
        const auto row = static_cast<size_t>(std::clamp(place, 2, 4) - 2);
        lbl_loserPlace->SetText(Format::Number(place, "N0"));
        const std::string ending = Texts::Get(ORDINAL_KEYS[row]);
        lbl_loserPlaceTh->SetText(ending);
        const bool hasEnding = !Parse::Trim(ending).empty();  // only some languages write "4th"
        lbl_loserPlace->Object().SetLocalPosition(
            Vec2{hasEnding ? -ENDING_ROOM : 0, lbl_loserPlace->Object().LocalPosition().y});
        for (const auto& label : {lbl_loserPlace, lbl_loserPlaceTh}) label->SetColour(METALS[row]);
    }
    b_showNext = showNext;
    m_keys.Refill({btn_next}, KeyboardMatrix::Horizontal());
}

void MPComponent_Result_Place::CorrectPlace(int place) {
    Init(place, b_showNext);
    if (!isShowing()) return;
    ShowResult();
    if (hasFinishedShowing()) OnFinishShow();
}

void MPComponent_Result_Place::AutoClose(bool on) {
    b_autoNext = on;
    if (on) go_waiting->SetActive(false);
    f_autoNextTimer = 1;
}

void MPComponent_Result_Place::OnBeginShow() {
    MPScreen::OnBeginShow();
    ShowResult();
}

void MPComponent_Result_Place::ShowResult() {
    for (const char* set : {"winOpen", "loseOpen", "nextBtn"}) Rewind(set);
    btn_next->Object().SetActive(false);
    go_waiting->SetActive(false);
    Set(btn_next, CONFIRM_SOUND, [this] { GoOn(); });
    ExplainPlace();
    if (MatchPlaza::Instance) MatchPlaza::Instance->Celebrate(i_place);
}

// Private matches cost and bring nothing.
void MPComponent_Result_Place::ExplainPlace() {
    const bool hasLost = i_place > 1;
    go_hint_won->SetActive(!hasLost && b_showNext && MatchHints::MarkShown("mp_hint_won"));
    go_hint_lost->SetActive(hasLost && b_showNext && MatchHints::MarkShown("mp_hint_lost"));
    go_hint_out->SetActive(hasLost && !b_showNext && MatchHints::MarkShown("mp_hint_out"));
}

void MPComponent_Result_Place::OnFinishShow() {
    MPScreen::OnFinishShow();
    const bool isWinner = i_place < 2;
    Play(isWinner ? "winOpen" : "loseOpen");
    AudioSet::playSFX(isWinner ? "mp_win" : "mp_lose", go_root);
    if (const auto& burst = isWinner ? ps_win : ps_lose) burst->Play();
    Timelines::Kill(SHOW_NEXT);
    Sequence().SetId(SHOW_NEXT).SetTarget(this).SetUnscaled().AppendInterval(1).AppendCallback([this] {
        if (!b_showNext) return go_waiting->SetActive(!b_autoNext);
        btn_next->Object().SetActive(true);
        Play("nextBtn");
    });
}

void MPComponent_Result_Place::FinishMotion() {
    if (!hasFinishedShowing()) return;
    anim->Finish(i_place < 2 ? "winOpen" : "loseOpen", true);
    Timelines::Complete(SHOW_NEXT);
}

void MPComponent_Result_Place::PressNext() {
    if (b_showNext && btn_next->Object().IsActiveSelf()) GoOn();
}

void MPComponent_Result_Place::GoOn() {
    b_autoNext = false;
    Timelines::Kill(SHOW_NEXT);
    OnNext();
}

void MPComponent_Result_Place::OnFrame() {
    MPScreen::OnFrame();
    if (!hasFinishedShowing() || !b_autoNext) return;
    f_autoNextTimer -= Clock::FrameTime();
    if (f_autoNextTimer <= 0) GoOn();
}
