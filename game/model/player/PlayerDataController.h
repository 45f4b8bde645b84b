#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/model/player/PlayerData.h"

struct InAppPurchaseInfo;

// Owns the player's record: loads, stores and repairs it, and refills hearts. A single object of the first scene, which
// lives for the whole run; startup calls Init once.
//
// Save stores the record in the preferences, WriteToDisk writes them to disk. Important changes do both
// (PlayerData::SaveAndWrite).
class PlayerDataController : public Component {
public:
    static inline Ref<PlayerDataController> Instance;

    // Raised before everything is written to disk: data kept outside the record must be stored in the preferences now.
    static inline Event<> OnWriteToDisk{"PlayerDataController.OnWriteToDisk"};
    static inline Event<> OnHeartsChanged{"PlayerDataController.OnHeartsChanged"};
    static inline Event<> OnGemsGranted{"PlayerDataController.OnGemsGranted"};       // by a pack
    static inline Event<int> OnSeenBuilding{"PlayerDataController.OnSeenBuilding"};  // level
    static inline Event<bool> OnQualityChanged{"PlayerDataController.OnQualityChanged"};
    static inline Event<int> OnMPLvlUp{"PlayerDataController.OnMPLvlUp"};  // new level
    static inline Event<std::string, int> OnCharReadyLvlUp{"PlayerDataController.OnCharReadyLvlUp"};

    PlayerData data;
    bool b_newSave = false;             // no stored record: a new player
    bool b_isRecordUnreadable = false;  // the stored record is unreadable: starts as a new player
    bool b_newVersion = false;          // the record was written by another version of the program

    void Init();
    void Save();
    void WriteToDisk();

    // --- Tickets, gems
    int getTicket() const { return data.i_Ticket; }
    bool IsDoubleCoin() const;
    int64_t GetDoubleCoinTimeLeft() const;  // seconds; negative after the end
    // Doubles gems from now on for that time. If the bonus is active and lasts longer, nothing changes. Doesn't save.
    static void ExtendDoubleCoin(float minutes);

    // Grants the countable items of a pack: gems, hearts, tools, continues (PlayerDataGoods.cpp).
    void _OnPurchaseSuccess(const InAppPurchaseInfo& info);

    // --- Trials. The callers save.
    void setTryTheme(const std::string& name);
    const std::string& getTryTheme() const { return data.s_headstart_theme; }
    void TrialTheme();
    void FinishTrialTheme();
    bool IsCanTrialTheme() const;
    bool IsTrialTheme() const { return data.b_isTrialTheme; }
    void Trial5_5();  // starts a new game
    void FinishTrial5_5();
    bool IsCanTrial5_5() const;
    bool IsTrial5_5() const { return data.b_isTrial5_5; }

    // --- Selected board size. Return whether the size changes (onlycheck: would change).
    bool UseExpandBoard4_4(bool onlycheck);
    bool UseExpandBoard5_5(bool onlycheck);
    bool UseExpandBoard6_6(bool onlycheck);
    void SetExpand4_4() { ChooseBoard(4); }
    void SetExpand5_5() { ChooseBoard(5); }
    void SetExpand6_6() { ChooseBoard(6); }

    // --- Hearts (PlayerDataHearts.cpp). They refill in real time, up to 5; gifts may exceed that.
    int GainHeart(int count, bool forceRefreshUI);  // both return the new count
    int ConsumeHeart(int consumeCount, bool forceRefreshUI);
    void HeartFullRightNow();
    int GetCurtHeartsCount() const { return data.i_heartCount; }
    bool isHeartFull() const { return data.i_heartCount >= GetConfigMaxHeartCount(); }
    int64_t GetNextHeartInterval() const;            // seconds; 0 if no refill is running
    std::string GetNextHeartIntervalFormat() const;  // "02:05"
    void UpdateHeartCount();                         // called in each frame
    void CalcHeartOnResume();                        // adds the hearts refilled during an absence
    Routine DelayCalcHeartOnResume(float delay);

    // --- Remotely configurable values (PlayerDataConfig.cpp)
    static constexpr int GetConfigMaxHeartCount() { return 5; }
    int64_t GetConfigTimeForOneHeart() const;  // seconds; shorter in development builds
    static int64_t ReadHeartSeconds();         // as configured for players
    int GetConfigTrialTheme() const;           // minimum seconds between two trials
    int GetConfigTrial5_5() const;
    int GetConfigNormalHeartCount() const;  // after a lost stage, players with at most this many are offered hearts
    float GetConfigShowAdRate() const;      // probability that these hearts are offered for a video
    int GetConfigThemePriceTicket() const;  // price of the next theme in tickets
    int GetConfigSkipAdMaxTimes() const;
    bool GetConfigHeadstartGem() const;
    int GetConfigStageInterval() const;  // minimum seconds between advertisements in stages

    // --- Skipped advertisements
    void RecordSkipAD() { ++i_skipADCount; }
    void ClearSkipAdTimes(int defCount) { i_skipADCount = defCount; }
    bool IsOverSkipAdTimes() const { return i_skipADCount > GetConfigSkipAdMaxTimes(); }

    void ReSetPlayerDataLanguage();  // sets the current language; doesn't save
    void ResetGallery();             // the caller saves

    // --- For developers, called by name
    void d_debug();  // deletes the record and the saved games
    void d_c();      // deletes everything
    void d_GainHeart() { GainHeart(1, false); }
    void d_ConsumeHeart() { ConsumeHeart(1, true); }
    void d_RefreshHeartUI() { OnHeartsChanged(); }
    void d_CalcHeartOnResume() { CalcHeartOnResume(); }

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    bool Load();  // returns false if there is no usable record
    void CompleteLoaded();
    void CreateNew();
    void NoticeNewVersion();
    bool RepairCountries();  // adds missing countries; returns whether there were any
    void AutoSave();
    void RepairStoredTimes();
    void ChooseBoard(int side);
    void CountMerge(SceneObject* tile, int level, bool stoneReduced);

    bool b_areHeartsPending = false;  // hearts refilled during an absence haven't been added yet
    double d_lastSavedTime = 0;       // real time at which everything was last known to be on disk
    int i_cachedCoins = 0;            // gems at the end of Init
    int i_skipADCount = 0;
};
