#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Shown.h"
#include "engine/sound/SoundSource.h"
#include "game/records/UFOReward.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "game/ui/UITweenerAnimation.h"

// The reward saucer. It crosses the sky of a game now and then; who touches it turns a wheel
// (UIController::Game_UFO). Only play counts for its clock: menus, pauses and questions stop it.
//
// Hidden, or flying while its sound plays. Below other screens the sound is silent, never stopped: its flight ends
// with it.
class UfoController : public Component {
public:
    struct Reward {
        int i_gem = 0;
        bool b_ad = false;  // a touch offers a turn for a video
        int i_ad = 0;
        bool b_skip = false;
    };

    static inline Shown<UfoController> Instance;
    static inline Event<UFOReward> OnSpecialWheel{"UfoController.OnSpecialWheel"};  // a wheel with nothing else

    std::optional<Reward> currentReward;  // of the latest flight
    float f_elasped = 0, f_elasped_stage = 0;
    float f_times_perStage = 0;
    float f_currentInterval = 0;
    Ref<UITweenerAnimation> anim;  // "Play"
    Ref<UITweener> twn;            // runs as long as it flies
    Ref<UITweener> twn_finger;
    Ref<SceneObject> go_finger;
    float f_countdown_sfx = 0;  // seconds of flight left
    Ref<SoundSource> sfx;
    Ref<SceneObject> go_ufo, go_container;
    Ref<SceneObject> go_sky;         // lies lower in stages: their aims hang above the board
    Ref<ParticleSystem> ps_touched;  // stays where it was
    Ref<UIViews> uiController;
    bool firstDailyUfo = false;  // a free one of this day
    static inline bool d_disable = false;
    float stage_ufo_interval = 45, stage_ufo_num = 2;

    void Restart();
    void ResetWhenChooseLevel();
    void ChangeCurrentInterval();
    void RandomizeReward();
    static bool CanShowReward() { return true; }
    void ShowUFO();
    void InitUfoStageSettingsFromRemote();
    void ShowSpecialWheel(UFOReward reward) { OnSpecialWheel(reward); }
    void Touched();  // vanishes, with a ring of stars

#ifdef BUILD_DEVELOPMENT
    // Buttons on a panel for developers (UfoControllerDebug.cpp), each of that size.
    void ShowUfoDebug(Vec2 size);
    void SingleUfoRewardDebug(Vec2 size);
#endif

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool IsBoardOnTop() const { return !uiController || uiController->currentView() == "Game"; }
    void CountPlay();
    void CountFlight();
    void StartFlight();
    void PointFinger();
    void Hide();
    void _OnStateChange(GameState from, GameState to);
};
