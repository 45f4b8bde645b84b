#pragma once

#include "engine/scene/Shown.h"
#include "game/screens/economy/wheel/WheelController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// The dialog around the wheel. Whoever opens it sets it up, adds the view Wheel, and closes it when `done` runs:
//
//   wheel.Init(rewards, chances, index, [this] { Pay(); }, 0.75f);       turns for nothing
//   wheel.InitAD(rewards, chances, index, done, ad, adClose, 0.75f);     ad ends in StartWheel
//
// It turns once for each set-up. From then on, and while a video is asked for, only the panel that follows a won
// tool answers.
class WheelComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;
    using Rewards = std::vector<UFOReward>;
    using Chances = std::vector<float>;

    static inline Shown<WheelComponent> Instance;

    Ref<WheelController> wheel;
    Ref<GenericMenuViewBtn> btn, btn_AD, btn_AD_close;  // turn, turn for a video, leave it
    Ref<SceneObject> go_ask;                            // the panel
    Ref<UITweenerAnimation> anim_ask;                   // "start", "close"
    Ref<SceneObject> go_yes, go_no, go_store;           // use it, leave it, keep it
    Ref<GenericMenuViewBtn> btn_yes, btn_no, btn_store;
    Ref<SceneObject> lbl_propOverTip, lbl_propUseTip;  // one holds 99 already; it can't be kept
    Ref<SceneObject> go_noAD, go_AD, go_AD_close;
    Ref<LocalizedLabel> lbl_msg, lbl_title;

    void Init(const Rewards& rewards, const Chances& chances, int index, Action done, float wait);
    void InitAD(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad, Action adClose,
                float wait);
    // No move is left. Free: no video is needed.
    void InitContinue(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad, Action adClose,
                      float wait, bool free);

    void StartWheel();
    void RemoveCallbacks();
    void HoldForVideo(bool isAsked);

    // --- after a tool was won
    void ShowAskPanel(Action yes, Action no, int propCount);
    void ShowStorePanel(Action yes, Action store);
    void ShowStageStorePanel(Action store);

    void OnBeginShow() override;
    void OnBack() override {}  // what was offered is taken or declined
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
    Action WhileFree(Action action);
    Action Once(Action action);
    void InitKeyboard();

    Action a_done, a_confirm;  // a_confirm: Enter, with no button chosen
    bool b_hasTurned = false;
    bool b_isVideoAsked = false;
    float f_sinceAsked = 0;
};
