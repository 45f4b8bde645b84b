#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/model/player/PlayerData.h"

struct InAppPurchaseInfo;

// Owns the player's record: loads, stores and mends it, and lets hearts come back. One object of the
// first scene that lives for the whole run; start-up calls Init once.
//
// Save keeps the record among the preferences, WriteToDisk puts them on disk: what the player would
// mourn after a crash does both (PlayerData::SaveAndWrite).
class PlayerDataController : public Component {
public:
    static inline Ref<PlayerDataController> Instance;

    // Everything goes to disk: what is kept beside the record puts itself among the preferences now.
    static inline Event<> OnWriteToDisk{"PlayerDataController.OnWriteToDisk"};
    static inline Event<> OnHeartsChanged{"PlayerDataController.OnHeartsChanged"};
    static inline Event<> OnGemsGranted{"PlayerDataController.OnGemsGranted"};       // by a pack
    static inline Event<int> OnSeenBuilding{"PlayerDataController.OnSeenBuilding"};  // level
    static inline Event<bool> OnQualityChanged{"PlayerDataController.OnQualityChanged"};
    static inline Event<int> OnMPLvlUp{"PlayerDataController.OnMPLvlUp"};  // new level
    static inline Event<std::string, int> OnCharReadyLvlUp{"PlayerDataController.OnCharReadyLvlUp"};

    PlayerData data;
    bool b_newSave = false;       // nothing was stored: a new player
    bool b_isUnreadable = false;  // a record was stored, but can't be read: a new player all the same
    bool b_newVersion = false;    // another version of the program wrote the record

    void Init();
    void Save();
    void WriteToDisk();

    // --- Tickets, gems
    int getTicket() const { return data.i_Ticket; }
    void AddTicket(int count);
    void UsetTicket(int count);  // look first whether there are enough
    bool IsDoubleCoin() const;
    int64_t GetDoubleCoinTimeLeft() const;  // seconds; negative once over

    // The counted goods of a pack: gems, hearts, tools, continues (PlayerDataGoods.cpp).
    void _OnPurchaseSuccess(const InAppPurchaseInfo& info);

    // --- Trials. The callers save.
    void setTryTheme(const std::string& name);
    const std::string& getTryTheme() const { return data.s_headstart_theme; }
    void TrialTheme();
    void FinishTrialTheme();
    bool IsCanTrialTheme() const;
    bool IsTrialTheme() const { return data.b_isTrialTheme; }
    void Trial5_5();  // begins a new game
    void FinishTrial5_5();
    bool IsCanTrial5_5() const;
    bool IsTrial5_5() const { return data.b_isTrial5_5; }

    // --- The chosen board size. True when it changes, or would.
    bool UseExpandBoard4_4(bool onlycheck);
    bool UseExpandBoard5_5(bool onlycheck);
    bool UseExpandBoard6_6(bool onlycheck);
    void SetExpand4_4() { ChooseBoard(4); }
    void SetExpand5_5() { ChooseBoard(5); }
    void SetExpand6_6() { ChooseBoard(6); }

    // --- Hearts (PlayerDataHearts.cpp). They come back in real time, up to 5; gifts may exceed that.
    int GainHeart(int count, bool forceRefreshUI);  // both answer the new count
    int ConsumeHeart(int consumeCount, bool forceRefreshUI);
    void HeartFullRightNow();
    int GetCurtHeartsCount() const { return data.i_heartCount; }
    bool isHeartFull() const { return data.i_heartCount >= GetConfigMaxHeartCount(); }
    int64_t GetNextHeartInterval() const;            // seconds; 0 when none is on its way
    std::string GetNextHeartIntervalFormat() const;  // "02:05"
    void UpdateHeartCount();                         // each frame
    void CalcHeartOnResume();                        // those earned while away
    Routine DelayCalcHeartOnResume(float delay);

    // --- Values that can be changed from outside (PlayerDataConfig.cpp)
    static constexpr int GetConfigMaxHeartCount() { return 5; }
    int64_t GetConfigTimeForOneHeart() const;  // seconds; few for developers
    static int64_t ReadHeartSeconds();         // what players wait
    int GetConfigTrialTheme() const;           // seconds between two trials
    int GetConfigTrial5_5() const;
    int GetConfigNormalHeartCount() const;  // a lost stage offers hearts up to this many
    float GetConfigShowAdRate() const;      // the chance that a video pays them
    int GetConfigThemePriceTicket() const;  // of the next theme bought with tickets
    int GetConfigSkipAdMaxTimes() const;
    bool GetConfigHeadstartGem() const;
    int GetConfigStageInterval() const;  // seconds between advertisements in stages

    // --- Skipped advertisements
    void RecordSkipAD() { ++i_skipADCount; }
    void ClearSkipAdTimes(int defCount) { i_skipADCount = defCount; }
    bool IsOverSkipAdTimes() const { return i_skipADCount > GetConfigSkipAdMaxTimes(); }

    void ReSetPlayerDataLanguage();  // the language in force; doesn't save
    void ResetGallery();             // the caller saves

    // --- For developers, by name
    void d_debug();  // forgets the record and the saved games
    void d_c();      // forgets everything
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
    bool Load();  // false: there is no usable record
    void CompleteLoaded();
    void CreateNew();
    void NoticeNewVersion();
    bool AddCountries();  // what the record lacks of them; false: nothing
    void WriteWhatIsLate();
    void FollowClock();
    void ChooseBoard(int side);
    void CountMerge(SceneObject* tile, int level, bool stoneReduced);

    bool b_areHeartsLate = false;  // after an absence, until those earned in it are counted
    double d_keptTime = 0;         // when everything was on disk, in real time
    int i_cachedCoins = 0;         // gems at the end of Init
    int i_skipADCount = 0;
};
