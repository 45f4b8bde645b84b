#pragma once

#include "engine/base/Event.h"
#include "engine/data/Field.h"
#include "engine/scene/Component.h"
#include "game/records/AchievementProfile.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

struct MoveEvent;

// Medals: lifetime counters of the player's achievements. Each medal has three tiers with their own goal and reward.
// Counting continues beyond unclaimed tiers, so players can claim several tiers one after the other.
//
//   AchievementController::Instance->Add(AchievementController::s_ufo, 1, false);
//
// Merges in single play are counted here, everything else by the code that handles it. Counters stay in memory and are
// serialized only when the player's record is written to disk, so they don't slow down a move.
class AchievementController : public Component {
public:
    static inline Ref<AchievementController> Instance;
    static inline Event<std::string> OnCompletedAchievement{"AchievementController.OnCompletedAchievement"};

    static constexpr int TIERS = 3;
    static constexpr auto l_order = AchievementProfile::KEYS;
    static constexpr std::string_view s_ufo = l_order[0];     // saucers caught
    static constexpr std::string_view s_ad_num = l_order[1];  // videos watched
    static constexpr std::string_view s_s_num = l_order[2];   // stages won
    static constexpr std::string_view s_cont = "a_s16";  // times a player continued after getting stuck: no medal yet

    struct Item {
        std::string key;
        int i_current = 0;
        bool b_completed = false;  // the last goal was reached
        int i_watched = 0;         // number of claimed tiers
        void Bind(Binder& binder);
    };
    struct Data {
        std::vector<Item> l_items;  // in the order of their first count
        void Bind(Binder& binder);
    };
    Data data;
    std::map<std::string, AchievementProfile, std::less<>> d_profiles;  // current tier of each medal
    bool b_available = false;                                           // whether any tier can be claimed

    // Goals and rewards by tier, sorted like l_order. The configuration can change them.
    std::vector<int> count1FromRemote, count2FromRemote, count3FromRemote;
    std::vector<int> reward1FromRemote, reward2FromRemote, reward3FromRemote;

    AchievementController();
    void Init();  // loads the stored counters; nothing is saved before this

    // --- counting
    void Add(std::string_view key, int count, bool save);
    // Applies the server's count. Returns whether it differs from the stored one. Unknown keys are ignored.
    bool UpdateProgress(const std::string& key, int count);
    void Save();                       // immediately; otherwise saved with the player's record
    static void AddWatchedAdCounts();  // reports a watched video to the server
    static void WatchedAdsForSP() {}   // after a video in single play; no medal counts these yet

    // --- queries
    const AchievementProfile* GetProfile(std::string_view key) const;
    int GetCurrent(std::string_view key) const;
    int GetWatched(std::string_view key) const;
    bool HasCompleted(std::string_view key) const;  // goal of the current tier reached
    bool CanClaim(std::string_view key) const { return HasCompleted(key) && GetWatched(key) < TIERS; }
    int GetExpectedGemsAfter(std::string_view key) const;

    // --- claims, to be called in this order
    void AddWatched(std::string_view key);
    void GetRewardAndReset(std::string_view key);  // pays the tier shown by the current profile
    void UpdateData();                             // advances the profiles to the next tier

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    const Item* Find(std::string_view key) const;
    Item& FindOrAdd(std::string_view key);
    void Load();
    void SaveIfChanged();
    void OnMove(const MoveEvent& move);
    void InitDataFromCloud();
    void CacheAchievements();

    bool b_isLoaded = false;
    bool b_isChanged = false;  // since the last save
};
