#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/BuildingInfo.h"
#include "game/model/world/BuildingRef.h"
#include "game/model/world/MapReward.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <vector>

// Collects everything that a country's buildings have in storage: once, or twice for a video. It is part of the world
// map, which opens and closes it.
//
// The rewards are granted and saved before the animation starts.
class TotalYieldPanel : public Component {
public:
    static inline Event<> OnOpen{"TotalYieldPanel.OnOpen"};
    static inline Event<> OnGranted{"TotalYieldPanel.OnGranted"};
    static inline Event<> OnClose{"TotalYieldPanel.OnClose"};

    Ref<GenericMenuViewBtn> adBtn, closeBtn;
    Ref<Grid> leftGrid, RightGrid;  // one of them holds the rewards, the other is empty
    Ref<SceneObject> centerGridTrans;
    std::string s_rewardItem;  // template for one kind of reward
    Ref<SpriteWidget> spr_bg_Ad;

    // Seconds before the flights start; for doubled rewards, before and after the doubling.
    float dur_singleValue = 0.2f, dur_doubleValueA = 0.15f, dur_doubleValueB = 0.35f;
    bool tweeningReward = false;  // rewards are flying: the dialog can't be closed

    void Init(std::vector<MapReward> rewardLi, std::vector<MapReward> mergerLi, std::vector<BuildingRef> buildInfoLi);
    void WatchAds();
    void Close();
    void Reward(int plusRate);
    void CloseYield();
    SceneObject* trans_AdBtn() const { return adBtn ? &adBtn->Object() : nullptr; }

    void OnCreate() override;
    void OnFrame() override { UpdateStoredCounts(); }
    void Bind(Binder& binder) override;

private:
    void ShowRewards();
    void UpdateStoredCounts();
    void Grant(int plusRate) const;
    void FlyRewards(bool isDouble) const;
    void ChangeAdBtnColor();
    void ReportVantorCollectShow() const;
    void ReportReward(bool isAD) const;

    std::vector<MapReward> localRewardLi, localMergerRewardLi;  // per building, and merged per kind
    std::vector<BuildingRef> localBuildingInfoLi;               // in the order of the first list
    std::vector<Merger_RewardMap> localMergerMapLi;
    bool isRewarding = false;  // a video was requested
};
