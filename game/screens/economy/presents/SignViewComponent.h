#pragma once

#include "game/screens/economy/presents/SignInItem.h"
#include "game/ui/Delivery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <string>
#include <vector>

class Grid;

// The sign-in calendar with seven daily rewards. It opens automatically on the title screen when a new reward is
// available, or from the top bar. SignInController manages the days; this screen displays them and animates the
// rewards.
class SignViewComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> getRewardBtn, adGetRewardtn, closeBtn;  // claim, claim with a video, close
    Ref<Grid> btnGrid;
    std::vector<Ref<SignInItem>> signInItems;
    Ref<SceneObject> toast;  // shows the reward just received
    Ref<SpriteWidget> toastRewardSprite;
    Ref<Label> toastLabel, signBtnLabel, lbl_ad;
    Ref<SceneObject> tray;  // shown while a tool flies to it

    int hasSignTimes = 0;
    bool canClickSignBtn = false, canClickADSignBtn = false;
    float rate = 2, timer = 0;  // duration of the toast and time since it appeared, in seconds
    bool startShowToast = false;
    std::string Entrance = "2";  // 1: opened automatically, 2: from the top bar

    void RefreshUI();
    void UpdateADBtn();
    void NoAdClickReward();
    void WatchAD();
    void ADClickReward();
    void Btn_Close();

    void OnBack() override { Btn_Close(); }
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishHide() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void OpenWhenDue();
    void Init();
    void InitCallbacks();
    void ShowDays();
    void ShowButtons();
    void ReportCheckInShow() const;
    void GetRewardAnim(int multiple);
    void ShowRewardToast(int signTimes, const std::string& key, int rewardNums);
    void FlyTool(SceneObject* icon, CounterKind tool);

    bool b_isDue = false;  // opens by itself as soon as the title is free
    bool b_isVideoAsked = false;
    std::string s_date;  // the displayed date
};
