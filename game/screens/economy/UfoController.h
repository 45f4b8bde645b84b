#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/VisibleInstance.h"
#include "engine/sound/SoundSource.h"
#include "game/records/UFOReward.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "game/ui/StartOffer.h"
#include "game/ui/UITweenerAnimation.h"

class Hint;

// The bonus UFO. It crosses the sky from time to time during a game; touching it opens a prize wheel
// (UIController::Game_UFO). Its timer only runs during play, not in menus, pauses and dialogs.
//
// A flight continues below other screens, without a sound.
class UfoController : public Component {
public:
    struct Reward {
        int i_gem = 0;
        bool b_ad = false;  // offers a spin for a video
        int i_ad = 0;
        bool b_skip = false;
    };

    static inline VisibleInstance<UfoController> Instance;
    static inline Event<UFOReward> OnSpecialWheel{"UfoController.OnSpecialWheel"};  // a wheel with only this reward

    std::optional<Reward> currentReward;  // of the latest flight
    float f_elasped = 0, f_elasped_stage = 0;
    float f_times_perStage = 0;
    float f_currentInterval = 0;
    Ref<UITweenerAnimation> anim;  // "Play"
    Ref<UITweener> twn;            // runs for the whole flight
    Ref<UITweener> twn_finger;
    Ref<Hint> go_finger;
    float f_countdown_sfx = 0;  // remaining flight time in seconds
    Ref<SoundSource> sfx;
    Ref<SceneObject> go_ufo, go_container;
    Ref<SceneObject> go_sky;         // lower in stages, because their goals are shown above the board
    Ref<ParticleSystem> ps_touched;  // stays at the touched position
    Ref<UIViews> uiController;
    bool firstDailyUfo = false;  // the current flight is one of the free daily ones
    static inline bool d_disable = false;
    float stage_ufo_interval = 45, stage_ufo_num = 2;

    void Restart();
    void ResetWhenChooseLevel();
    void ChangeCurrentInterval();
    void RandomizeReward();
    static bool CanShowReward() { return true; }
    void ShowUFO();
    bool IsFlying() const { return f_countdown_sfx > 0; }
    void InitUfoStageSettingsFromRemote();
    void ShowSpecialWheel(UFOReward reward) { OnSpecialWheel(reward); }
    void Touched();  // hides the UFO with a ring of stars

#ifdef BUILD_DEVELOPMENT
    // Buttons of the given size on a debug panel (UfoControllerDebug.cpp).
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
    bool IsBoardOnTop() const { return !uiController || IsGamePlayed(uiController->currentViewEnum()); }
    void UpdateSpawnTimer();
    void UpdateFlight();
    void StartFlight();
    float AimsBottom() const;
    void FitAboveBoard();  // makes it smaller where there is little room
    void PointFinger();
    void Hide();
    void _OnStateChange(GameState from, GameState to);

    bool b_isFingerDue = false;  // waits until the player has moved and no other hint is shown
};
