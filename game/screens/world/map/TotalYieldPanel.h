#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Pictures.h"
#include "game/model/world/BuildingInfo.h"
#include "game/model/world/BuildingRef.h"
#include "game/model/world/MapReward.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <vector>

// Collects all that a country's buildings hold: once, or twice after a video. It lies within the world map,
// which opens and closes it.
//
// The goods are the player's and saved before anything flies; what follows only shows it.
class TotalYieldPanel : public Component {
public:
    static inline Event<> OnOpen{"TotalYieldPanel.OnOpen"};
    static inline Event<> OnGranted{"TotalYieldPanel.OnGranted"};
    static inline Event<> OnClose{"TotalYieldPanel.OnClose"};

    Ref<GenericMenuViewBtn> adBtn, closeBtn;
    Ref<Grid> leftGrid, RightGrid;  // the goods; the other one stays empty
    Ref<SceneObject> centerGridTrans;
    std::string s_rewardItem;  // the template of one kind
    Ref<SpriteWidget> spr_bg_Ad;

    // Seconds ahead of the flights; for doubled goods until they double, and from there on.
    float dur_singleValue = 0.2f, dur_doubleValueA = 0.15f, dur_doubleValueB = 0.35f;
    bool tweeningReward = false;  // the goods fly: it can't be closed again

    void Init(std::vector<MapReward> rewardLi, std::vector<MapReward> mergerLi, std::vector<BuildingRef> buildInfoLi);
    void WatchAds();
    void Close();
    void Reward(int plusRate);
    void CloseYield();
    SceneObject* trans_AdBtn() const { return adBtn ? &adBtn->Object() : nullptr; }

    void OnCreate() override;
    void OnFrame() override { CountStores(); }
    void Bind(Binder& binder) override;

private:
    void ShowRewards();
    void CountStores();
    void Grant(int plusRate) const;
    void FlyRewards(bool isDouble) const;
    void ChangeAdBtnColor();
    void ReportVantorCollectShow() const;
    void ReportReward(bool isAD) const;

    std::vector<MapReward> localRewardLi, localMergerRewardLi;  // by building, by kind
    std::vector<BuildingRef> localBuildingInfoLi;               // as the first list
    std::vector<Merger_RewardMap> localMergerMapLi;
    bool isRewarding = false;  // a video was asked for
};
