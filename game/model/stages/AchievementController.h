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

// The medals: what a player did in all his games, counted for good. Each has three tiers with a goal and a
// reward of their own. Counting never stops at a tier; who is far ahead claims one after the other.
//
//   AchievementController::Instance->Add(AchievementController::s_ufo, 1, false);
//
// Merges of the single game are counted here, everything else by whoever sees it happen. A count is a number
// in memory; it becomes text whenever the player's record goes to disk, so it never weighs on a slide.
class AchievementController : public Component {
public:
    static inline Ref<AchievementController> Instance;
    static inline Event<std::string> OnCompletedAchievement{"AchievementController.OnCompletedAchievement"};

    static constexpr int TIERS = 3;
    static constexpr auto l_order = AchievementProfile::KEYS;
    static constexpr std::string_view s_ufo = l_order[0];     // saucers caught
    static constexpr std::string_view s_ad_num = l_order[1];  // videos watched
    static constexpr std::string_view s_s_num = l_order[2];   // stages won
    static constexpr std::string_view s_cont = "a_s16";       // stuck boards that went on: no medal yet

    struct Item {
        std::string key;
        int i_current = 0;
        bool b_completed = false;  // the last goal is reached
        int i_watched = 0;         // tiers that were claimed
        void Bind(Binder& binder);
    };
    struct Data {
        std::vector<Item> l_items;  // in the order in which they were first counted
        void Bind(Binder& binder);
    };
    Data data;
    std::map<std::string, AchievementProfile, std::less<>> d_profiles;  // the present tier of each
    bool b_available = false;                                           // a tier can be claimed

    // Goals and rewards by tier, in the order of l_order. The configuration may bring others.
    std::vector<int> count1FromRemote, count2FromRemote, count3FromRemote;
    std::vector<int> reward1FromRemote, reward2FromRemote, reward3FromRemote;

    AchievementController();
    void Init();  // reads the record; nothing is written before

    // --- counting
    void Add(std::string_view key, int count, bool save);
    // What the game server counted. True when it differs from what was stored. Unknown keys are ignored.
    bool UpdateProgress(const std::string& key, int count);
    void Save();                       // at once; else with the player's record
    static void AddWatchedAdCounts();  // tells the server of one more video
    static void WatchedAdsForSP() {}   // a video helped in the single game: no medal counts that yet

    // --- asking
    const AchievementProfile* GetProfile(std::string_view key) const;
    int GetCurrent(std::string_view key) const;
    int GetWatched(std::string_view key) const;
    bool HasCompleted(std::string_view key) const;  // the present tier
    bool CanClaim(std::string_view key) const { return HasCompleted(key) && GetWatched(key) < TIERS; }
    int GetExpectedGemsAfter(std::string_view key) const;

    // --- claiming, in this order
    void AddWatched(std::string_view key);
    void GetRewardAndReset(std::string_view key);  // pays the tier that the profile still shows
    void UpdateData();                             // the next tier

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
    bool b_isChanged = false;  // since it was stored
};
