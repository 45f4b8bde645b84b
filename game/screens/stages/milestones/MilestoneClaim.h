#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>

// Base class of the two dialogs that announce a milestone: its gems, or a multiple of them for a video. The caller sets
// both amounts. The game doesn't open them at present; developers can with "d_open".
class MilestoneClaim : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;

    void RefreshUI();
    void RefreshRewardAdsBtnStates();
    void d_open();

    void addListeners() override;
    void OnCreate() override;
    void OnBack() override { ClaimPlainly(); }
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

protected:
    void Open(int level, int rewardNum, int adRewardMut, Action ok, Action ad, const Action& onWindowShow);
    virtual std::string Describe() const = 0;
    virtual const char* ReportName() const = 0;
    virtual void ReportClaim(bool /*forVideo*/) const {}
    virtual void OpenForTrial(int rewardNum, int adRewardMut, Action ok, Action ad) = 0;

    int _level = 0;

private:
    void ClaimPlainly();
    void ClaimForVideo();
    void End(const Action& pay, const Ref<GenericMenuViewBtn>& from);

    Ref<GenericMenuViewBtn> btn_ok, btn_ad;
    Ref<SpriteWidget> adsSprite;
    Ref<Label> lbl_title, lbl_des, lbl_reward, lbl_adReward;
    int _rewardNum = 0, _adRewardMut = 0;
    Action _a_ok, _a_ad;
    bool b_isWatching = false;
};

// A building reached for the first time.
class KeshAchiComponent : public MilestoneClaim {
public:
    void Init(int level, int buildLevel, int rewardNum, int adRewardMut, Action _ok, Action _ad,
              const Action& _onWindowShow);
    void Bind(Binder& binder) override;

private:
    std::string Describe() const override;
    const char* ReportName() const override { return "building"; }
    void OpenForTrial(int rewardNum, int adRewardMut, Action ok, Action ad) override;

    Ref<Sprite2DWidget> spr_building;
    int _buildLevel = 0;
};

// A score reached.
class KeshAchiScoreComponent : public MilestoneClaim {
public:
    void Init(int level, int score, int rewardNum, int adRewardMut, Action _ok, Action _ad,
              const Action& _onWindowShow);
    void Bind(Binder& binder) override;

private:
    std::string Describe() const override;
    const char* ReportName() const override { return "score"; }
    void ReportClaim(bool forVideo) const override;
    void OpenForTrial(int rewardNum, int adRewardMut, Action ok, Action ad) override;

    Ref<Label> lbl_score;  // shown instead of a picture
    int _score = 0;
};
