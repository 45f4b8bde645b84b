#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

class Binder;
class MapRewardItem;
struct Merger_RewardMap;

// A building of the player: its levels, and the time since which it fills its store. There is no timer: all amounts are
// computed on request from lastCollectTime, the clock and the numbers below.
//
// The screens handle payment and rewards before they call these functions: they deduct the price before UPStar or
// UPNormalLevel, and grant the items before CollectLogicOnly. Each of these saves.
//
// The record is part of the player's country data; to keep a reference to it, use BuildingRef.
class BuildingInfo {
public:
    int buildLevel = 0;     // level of the board's tile for it; merging such tiles counts towards stars
    int starLevel = 0;      // 0 to 5
    std::string giftType;   // a name of WorldMapReward
    int genNum = 0;         // units per yield, depends on the star level
    int reqMergeTimes = 0;  // merges required for the next star
    int upgradeStarGemsPrice = 0;
    int buildNormalLevel = 0;    // 0 to 16
    int storeLimit = 0;          // depends on the level
    float generateTime = 0;      // seconds per yield, depends on the level
    double lastCollectTime = 0;  // start of the production, in Unix seconds; 0: not producing
    int upgradeLevelGemPrice = 0;
    int lastUIMergeTimes = 0;  // merge count last shown to the player

    int CurrentMergeTimes() const { return currentMergeTimes; }
    void SetCurrentMergeTimes(int times) { currentMergeTimes = std::min(times, reqMergeTimes); }
    bool IsBuildLock() const { return isBuildLock; }
    void SetIsBuildLock(bool isLocked);  // unlocking starts the production
    std::string countryName() const;     // "US" and index 0, after an error, if the player doesn't own it
    int buildIndex() const;

    // --- The store
    int GenTimesALL_Need() const;  // number of yields that fill it
    int GenTimes_Had() const;      // number of yields since lastCollectTime, at most GenTimesALL_Need
    int Gen_NumProgress() const { return GenTimes_Had() * genNum; }
    int CurrentCollectNum() const;  // units in the store
    int LastColelctNum() const;     // units before the last yield
    // Seconds until the next yield, and until the store is full. -1: locked; 0: full.
    int CurrentCollectTimeRemain();
    int CurrentCollectTimeRemain_CollectAll();

    // --- Possible actions. CanCollect also resets the timer of a locked building.
    bool CanCollect();
    bool IsFullToCollect() { return CanCollect() && CurrentCollectNum() == storeLimit; }
    bool MergeEnough() const;
    bool CanUpgradeStar() const;
    bool CanUpgradeLevel() const;
    bool YieldsTool() const;  // anything but gems or tickets

    // --- Changes
    void UPStar();
    void UPNormalLevel();
    void RestartTiming();
    void ClearTiming();
    void CheatTiming();      // for developers: a full store
    void UseCacheTiming();   // the running period goes on, unless the store was over-full
    int CollectLogicOnly();  // empties the store and returns what was in it

    // --- Collecting with effects; implemented by the screens that show them
    // Collects only this building and shows the effect. Discards the progress of the current yield. The first callback
    // credits the reward.
    void Collect(MapRewardItem* rewardItem, const std::function<void()>& rewardCallBack,
                 std::function<void()> vfxCallBack, bool isDouble);
    // Shows only the effect. The callback runs when doubled items jump.
    static void Collect_WithOutLogic(const Merger_RewardMap& info, bool isDouble, std::function<void()> vfxCallBack);

    // --- Flags in the preferences: the unveiling of each building is shown once
    void SetTweenedBuilding() const;
    bool CanPlayTweenBuilding() const;
    void SetSkipFullReward() const;
    bool CanPlayCollectVFX() const;
    void ClearSkipFullReward() const;

    // Corrects invalid values. Returns whether there were any.
    bool Repair(std::string_view country, int index);
    void Bind(Binder& binder);

private:
    void UpdateStarValues(std::string_view country, int index);
    void UpdateLevelValues(std::string_view country, int index);
    double Elapsed() const;
    bool IsFull() const;

    bool isBuildLock = false;
    int currentMergeTimes = 0;
    friend class CountryBuildingData;
};
