#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "game/screens/matches/MPScreen.h"

// Shown right after the player's match ends: a cup for the winner, the place for everybody else. In private rooms it
// closes by itself once all players have finished.
class MPComponent_Result_Place : public MPScreen {
public:
    static inline Event<> OnNext{"MPComponent_Result_Place.OnNext"};

    Ref<SceneObject> go_win, go_lose;
    Ref<Label> lbl_loserPlace, lbl_loserPlaceTh;
    Ref<GenericMenuViewBtn> btn_next;
    Ref<SceneObject> go_waiting;          // the others still play
    Ref<ParticleSystem> ps_win, ps_lose;  // optional
    // Hints, each shown once: why the player has lost, and which reward or loss the place means in public matches.
    Ref<SceneObject> go_hint_won, go_hint_lost, go_hint_out;

    void Init(int place, bool showNext);
    void CorrectPlace(int place);  // the place has risen after Init
    void AutoClose(bool on);

    void OnBeginShow() override;
    void OnFinishShow() override;
    void FinishMotion() override;
    void OnFrame() override;
    void OnBack() override { PressNext(); }
    void OnEnter() override { PressNext(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    void ShowResult();
    void PressNext();
    void GoOn();
    void ExplainPlace();

    int i_place = 1;
    bool b_showNext = false;
    bool b_autoNext = false;
    float f_autoNextTimer = 0;
};
