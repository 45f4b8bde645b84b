#pragma once

#include "engine/scene/VisibleInstance.h"
#include "game/screens/economy/wheel/WheelController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// The dialog of the prize wheel. The caller sets it up, adds the view Wheel, and closes it in `done`:
//
//   wheel.Init(rewards, chances, index, [this] { Pay(); }, 0.75f);       free spin
//   wheel.InitAD(rewards, chances, index, done, ad, adClose, 0.75f);     `ad` has to call StartWheel in the end
//
// It turns once per set-up. After that, and while a video is requested, only the panel for a won tool accepts input.
class WheelComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;
    using Rewards = std::vector<UFOReward>;
    using Chances = std::vector<float>;

    static inline VisibleInstance<WheelComponent> Instance;

    Ref<WheelController> wheel;
    Ref<GenericMenuViewBtn> btn, btn_AD, btn_AD_close;  // spin, spin for a video, decline
    Ref<SceneObject> go_ask;                            // panel for a won tool
    Ref<UITweenerAnimation> anim_ask;                   // "start", "close"
    Ref<SceneObject> go_yes, go_no, go_store;           // use, decline, keep
    Ref<GenericMenuViewBtn> btn_yes, btn_no, btn_store;
    // Explain why the tool can't be kept: the player already has 99 of it, or it can only be used now.
    Ref<SceneObject> lbl_propOverTip, lbl_propUseTip;
    Ref<SceneObject> go_noAD, go_AD, go_AD_close;
    Ref<LocalizedLabel> lbl_msg, lbl_title;

    void Init(const Rewards& rewards, const Chances& chances, int index, Action done, float wait);
    void InitAD(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad, Action adClose,
                float wait);
    // For a board without moves. `free`: no video is required.
    void InitContinue(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad, Action adClose,
                      float wait, bool free);

    void StartWheel();
    void RemoveCallbacks();
    void SetVideoRequested(bool isAsked);

    // --- panel for a won tool
    void ShowAskPanel(Action yes, Action no, int propCount);
    void ShowStorePanel(Action yes, Action store);
    void ShowStageStorePanel(Action store);

    void OnBeginShow() override;
    void OnBack() override;  // keeps a won tool; otherwise the player has to accept or decline
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void OnFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    struct Texts {
        const char *message, *title;
    };
    void Prepare(const Rewards& rewards, const Chances& chances, int index, Action done, float wait,
                 const Texts& texts);
    void OfferSpin(const char* reportedType);
    void OfferVideo(Action ad, Action adClose);
    void Finish();
    void OpenPanel(bool yes, bool no, bool store, Action confirm);
    Action WhenIdle(Action action);
    Action Once(Action action);
    void InitKeyboard();

    Action a_done, a_confirm;  // a_confirm: Enter, with no button chosen
    bool b_hasTurned = false;
    bool b_isVideoAsked = false;
    float f_sinceAsked = 0;
};
