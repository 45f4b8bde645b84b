#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

class Binder;
class MapRewardItem;
struct Merger_RewardMap;

// One building of the player: what it is raised to, and since when it fills its store. Nothing ticks here:
// every amount follows from lastCollectTime, the clock and the numbers below, whenever it is asked.
//
// Screens pay and credit, then call: the gems of an upgrade are gone before UPStar or UPNormalLevel, and
// what CollectLogicOnly takes out of the store belongs to the player. Each of these saves; use PlayerData::OneWrite.
//
// The record lives within the player's country data; hold it by a BuildingRef.
class BuildingInfo {
public:
    int buildLevel = 0;     // the board's tile that stands for it; merging it counts towards stars
    int starLevel = 0;      // 0 to 5
    std::string giftType;   // a name of WorldMapReward
    int genNum = 0;         // units a yield, by star
    int reqMergeTimes = 0;  // merges that the next star needs
    int upgradeStarGemsPrice = 0;
    int buildNormalLevel = 0;    // 0 to 16
    int storeLimit = 0;          // by level
    float generateTime = 0;      // seconds a yield, by level
    double lastCollectTime = 0;  // since when it yields, Unix seconds; 0: it doesn't
    int upgradeLevelGemPrice = 0;
    int lastUIMergeTimes = 0;  // merges that the player saw last

    int CurrentMergeTimes() const { return currentMergeTimes; }
    void SetCurrentMergeTimes(int times) { currentMergeTimes = std::min(times, reqMergeTimes); }
    bool IsBuildLock() const { return isBuildLock; }
    void SetIsBuildLock(bool isLocked);  // an unlocked one begins to yield
    std::string countryName() const;     // "US" and 0 after an error when the player doesn't hold it
    int buildIndex() const;

    // --- The store
    int GenTimesALL_Need() const;  // yields that fill it
    int GenTimes_Had() const;      // yields since lastCollectTime, at most those
    int Gen_NumProgress() const { return GenTimes_Had() * genNum; }
    int CurrentCollectNum() const;  // units in it
    int LastColelctNum() const;     // units before the latest yield
    // Seconds to the next yield and until it is full. -1: locked; 0: full.
    int CurrentCollectTimeRemain();
    int CurrentCollectTimeRemain_CollectAll();

    // --- What the player could do. A locked record with a timer loses it when CanCollect asks.
    bool CanCollect();
    bool IsFullToCollect() { return CanCollect() && CurrentCollectNum() == storeLimit; }
    bool MergeEnough() const;
    bool CanUpgradeStar() const;
    bool CanUpgradeLevel() const;
    bool YieldsTool() const;  // neither gems nor tickets

    // --- Changes
    void UPStar();
    void UPNormalLevel();
    void RestartTiming();
    void ClearTiming();
    void CheatTiming();      // for developers: a full store
    void UseCacheTiming();   // the running period goes on, unless the store was over-full
    int CollectLogicOnly();  // empties the store and returns what was in it

    // --- Collect effects: defined among the screens, for whom they fly
    // Collects this building alone, dropping the running period, and shows it. The first call credits.
    void Collect(MapRewardItem* rewardItem, const std::function<void()>& rewardCallBack,
                 std::function<void()> vfxCallBack, bool isDouble);
    // Changes nothing of the player. The call runs when doubled goods leap.
    static void Collect_WithOutLogic(const Merger_RewardMap& info, bool isDouble, std::function<void()> vfxCallBack);

    // --- Marks among the preferences: each building is unveiled once
    void SetTweenedBuilding() const;
    bool CanPlayTweenBuilding() const;
    void SetSkipFullReward() const;
    bool CanPlayCollectVFX() const;
    void ClearSkipFullReward() const;

    // Sets right what no program wrote. Returns whether anything was wrong.
    bool Repair(std::string_view country, int index);
    void Bind(Binder& binder);

private:
    void TakeStarValues(std::string_view country, int index);
    void TakeLevelValues(std::string_view country, int index);
    double Elapsed() const;
    bool IsFull() const;

    bool isBuildLock = false;
    int currentMergeTimes = 0;
    friend class CountryBuildingData;
};
