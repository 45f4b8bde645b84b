#pragma once

#include "engine/draw/ColourMatrix.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/screens/matches/MPView_Surv.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>
#include <vector>

struct NetMessage_SKILL;
struct PlayerState;

// The HUD of a match, around the four boards: countdown, clock, time until the next stone, seats, the direction in
// which stones and bombs are passed, and warnings for the local player. It only reads the state of the match.
class MPComponent_Surv : public GenericMenuViewComponent {
public:
    static inline Event<> OnForfeit{"MPComponent_Surv.OnForfeit"};

    static inline Ref<MPComponent_Surv> Instance;

    void Reset();              // clears all seats; call it before each match
    void SyncViewsFromMeta();  // assigns a seat to each player
    void ReportModeDuration();

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    void OnBack() override;  // asks whether to give up
    void Bind(Binder& binder) override;

private:
    void _OnReceiveSkill(std::string uID, const NetMessage_SKILL& message);
    void _OnUseSkill(std::string uID, std::string skill, int level, std::vector<int> players);
    void ShowSkill(const std::string& uID);
    void UpdateClock();
    void UpdateCountdown(float wait);
    void UpdateStone();
    void UpdateIdle(const PlayerState& self);
    void UpdateQuiller(const PlayerState& self);
    void UpdateDirection();
    void SetQuillerEffect(bool seen, bool heard);
    bool Flickers(const char* skill) const;  // whether the flickering effect of an active skill is visible right now

    // --- countdown above the local board
    Ref<Label> lbl_time, lbl_time_shadow;
    Ref<UITweenerAnimation> anim_time;  // animation set "countDown"
    int i_lastShownTime = -1;

    // --- clock
    Ref<Label> lbl_time_game;
    int i_shownSeconds = -1;
    Ref<SceneObject> go_stone_time;
    Ref<ProgressBar> sld_stone_time;
    Ref<SceneObject> go_stone_trembles;

    // --- seats: the local player's first, then around the table
    std::vector<Ref<MPView_Surv>> l_views;
    std::map<std::string, Ref<MPView_Surv>> d_views;

    // --- warning for players who don't move
    Ref<SceneObject> go_idle;
    Ref<Sprite2DWidget> spr_idle, spr_idle_overlay;

    // --- effect while Quiller's skill reverses the local player's swipes
    Ref<ColourMatrix> eff_quiller;
    Curve curve_quiller;
    Ref<SceneObject> go_quiller;

    Ref<SceneObject> go_arrow;  // mirrored when the direction is counter-clockwise
    Ref<UITweenerAnimation> anim_arrow;

    float duration = 0;  // seconds since the screen was opened
};
