#pragma once

#include "game/screens/economy/presents/SignInItem.h"
#include "game/ui/Delivery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <string>
#include <vector>

class Grid;

// The calendar of seven presents. It opens by itself on the title when a new date's present waits, and from the
// top bar. SignInController knows the days; this shows them and lets the goods fly.
class SignViewComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> getRewardBtn, adGetRewardtn, closeBtn;  // once, for a video, none
    Ref<Grid> btnGrid;
    std::vector<Ref<SignInItem>> signInItems;
    Ref<SceneObject> toast;  // what was just received
    Ref<SpriteWidget> toastRewardSprite;
    Ref<Label> toastLabel, signBtnLabel, lbl_ad;
    Ref<SceneObject> tray;  // while a tool flies there

    int hasSignTimes = 0;
    bool canClickSignBtn = false, canClickADSignBtn = false;
    float rate = 2, timer = 0;  // seconds that the toast stays, that it has stayed
    bool startShowToast = false;
    std::string Entrance = "2";  // 1 by itself, 2 from the top bar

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
    void OpenByItself();
    void Init();
    void InitCallbacks();
    void ShowDays();
    void ShowButtons();
    void ReportCheckInShow() const;
    void GetRewardAnim(int multiple);
    void ShowRewardToast(int signTimes, const std::string& key, int rewardNums);
    void FlyTool(SceneObject* icon, Counted tool);

    bool b_isVideoAsked = false;
    std::string s_date;  // that is shown
};
