#pragma once

#include "engine/widgets/Slider.h"
#include "game/match/rooms/MPType.h"
#include "game/records/ResultData.h"
#include "game/screens/matches/MPComponent_Result_PlayerDisplay.h"
#include "game/screens/matches/MPScreen.h"

// The ranking of a match, revealed from the last place to the first. In private rooms players vote here for a rematch.
class MPComponent_Result : public MPScreen {
public:
    static inline Event<> OnHome{"MPComponent_Result.OnHome"};
    static inline Event<> OnVoteRematch{"MPComponent_Result.OnVoteRematch"};
    static inline Event<> OnNext{"MPComponent_Result.OnNext"};

    std::vector<Ref<MPComponent_Result_PlayerDisplay>> l_display;  // by place
    Ref<SceneObject> go_public, go_public_next;
    Ref<GenericMenuViewBtn> btn_public_next;
    Ref<SceneObject> go_private;
    Ref<GenericMenuViewBtn> btn_private_rematch, btn_private_home;
    std::vector<Ref<SpriteWidget>> l_vote;  // by place
    Ref<SceneObject> go_lvl;  // the player's level and its experience, unless a new level is celebrated afterwards
    Ref<Label> lbl_lvl, lbl_exp;
    Ref<ProgressBar> sld_exp;

    void Init(MPType type, const ResultData& data);

    void addListeners() override;
    void OnFinishShow() override;
    void FinishMotion() override;
    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return m_type != MPType::Public && MPScreen::WaitsForChoice(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    const PlayerState* PlayerAt(size_t row) const;
    void FillRow(size_t row);
    void _onFinish(std::string uID);
    void ShowVotes();
    void EndReveal();
    void PlayNote() const;
    void ShowExperience(float experience);
    void AddExperience();

    ResultData m_data;
    MPType m_type = MPType::Public;
    bool m_animating = false, b_isSkipping = false;
};
