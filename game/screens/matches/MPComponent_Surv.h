#pragma once

#include "engine/draw/ColourMix.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/screens/matches/MPView_Surv.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>
#include <vector>

struct NetMessage_SKILL;
struct PlayerState;

// What surrounds the four boards of a match: countdown and clock, the way to the next stone, who sits where, which way
// things are passed, and what threatens the own player. It reads the rules and changes nothing.
class MPComponent_Surv : public GenericMenuViewComponent {
public:
    static inline Event<> OnForfeit{"MPComponent_Surv.OnForfeit"};

    static inline Ref<MPComponent_Surv> Instance;

    void Reset();              // before each match: nobody sits anywhere
    void SyncViewsFromMeta();  // each player gets his seat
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
    void TurnColours(bool seen, bool heard);
    bool Flickers(const char* skill) const;  // whether such a skill is to be seen just now

    // --- countdown, over the own board
    Ref<Label> lbl_time, lbl_time_shadow;
    Ref<UITweenerAnimation> anim_time;  // "countDown"
    int i_lastShownTime = -1;

    // --- clock
    Ref<Label> lbl_time_game;
    int i_shownSeconds = -1;
    Ref<SceneObject> go_stone_time;
    Ref<ProgressBar> sld_stone_time;
    Ref<SceneObject> go_stone_trembles;

    // --- seats: the own one, then round the table
    std::vector<Ref<MPView_Surv>> l_views;
    std::map<std::string, Ref<MPView_Surv>> d_views;

    // --- who rests is in danger
    Ref<SceneObject> go_idle;
    Ref<Sprite2DWidget> spr_idle, spr_idle_overlay;

    // --- Quiller has turned the own swipes round
    Ref<ColourMix> eff_quiller;
    Curve curve_quiller;
    Ref<SceneObject> go_quiller;

    Ref<SceneObject> go_arrow;  // mirrored: the other way round
    Ref<UITweenerAnimation> anim_arrow;

    float duration = 0;  // seconds of this showing
};
