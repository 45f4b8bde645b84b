#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/records/ResultData.h"
#include "game/screens/matches/MPScreen.h"

// The player's multiplayer level: the experience gained in the match, and the bonuses that increased. Only shown when
// the level has risen; otherwise the ranking shows the experience.
class MPComponent_Result_Lvl : public MPScreen {
public:
    static inline Event<> OnNext{"MPComponent_Result_Lvl.OnNext"};

    Ref<Label> lbl_lvl;
    Ref<ProgressBar> sld_exp;
    Ref<Label> lbl_mul_coin, lbl_mul_coin_up, lbl_mul_charExp, lbl_mul_charExp_up;
    Ref<SceneObject> go_mul_coin_up, go_mul_charExp_up;
    Ref<SceneObject> go_next;
    Ref<GenericMenuViewBtn> btn_next;
    Ref<ParticleSystem> ps_lvl;   // optional
    Ref<SceneObject> go_new_lvl;  // optional: shown when the player has gained a level

    void Init(const ResultData& data);

    void OnBeginShow() override;
    void OnFinishShow() override;
    void FinishMotion() override;
    void OnBack() override { btn_next->a_callback(); }
    void OnEnter() override { btn_next->a_callback(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    void ShowNewLevel();

    ResultData m_data;
    bool m_animating = false;
};
