#pragma once

#include "engine/base/Event.h"
#include "game/model/world/BuildShopCellData.h"
#include "game/model/world/CountryBuildingData.h"
#include "game/records/AdData.h"
#include "game/records/CharData.h"
#include "game/records/Countries.h"
#include "game/records/DailyDeals.h"
#include "game/records/PendingPurchase.h"
#include "game/records/PendingReward.h"
#include "game/records/SaleData.h"
#include "game/records/ThemeRecords.h"
#include "game/records/UFOReward.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class Binder;
struct KeshGameAchi1Reward;
struct ResultData;

// All persistent data of the player. PlayerDataController owns the only record, loads it and writes it. Code that
// changes a field also saves:
//
//   PlayerData::Instance().b_askedRating = true;
//   PlayerData::Save();           // stored in the preferences
//   PlayerData::SaveAndWrite();   // also written to disk immediately
//
// Gems (i_coins) and tickets are given and taken by Purse.h.
// The initial values below are those of an empty record; a new player's record (Default) differs in a few.
// PlayerDataFields.cpp defines the names and the order of the stored fields. Times are Unix seconds.
class PlayerData {
public:
    static inline Event<> OnNewHighestLevel{"PlayerData.OnNewHighestLevel"};  // of a theme; above 2
    static inline Event<> OnNewHighestScore{"PlayerData.OnNewHighestScore"};
    // With a number, for players who haven't entered a name. The device's user name stays private.
    static constexpr const char* NEW_PLAYER_NAME = "Player";
    static constexpr double FIRST_WIN_INTERVAL = 8 * 60 * 60;  // seconds between two bonuses for a first victory
    static inline bool d_disableSave = false;                  // for developers: disables saving

    // The current record. Without a controller, a temporary one that is never stored.
    static PlayerData& Instance();
    static PlayerData Default();

    bool FinishInit = false;             // loaded or created; before that, new high scores aren't announced
    std::vector<int> l_mergedBuildings;  // number of merges into each level
    int i_coins = 2000;                  // gems
    std::optional<CountryBuildingData> countryBuildingData;
    int i_hLevel = 2;                 // obsolete: use GetCurrentHighestLevel
    bool SelectedDefaultMap = false;  // a theme was chosen at least once
    bool LevelVersionCheck = false;   // set by each save; missing in records of the old format
    std::vector<ThemeData> l_theme;
    bool b_allTheme = false;
    bool b_showedTutorial = false;
    bool b_ufoOnce = false;
    bool b_playedOnce = false;
    bool b_notif = true;
    std::string s_lang;
    double d_dailyReward = 0;
    double d_dailyUfoTime = 0;
    int i_completedGames = 0;
    int i_completedGamesThisVersion = 0;
    int i_watchedAds = 0;   // since the last update of the program
    std::string s_version;  // program version that last wrote the record
    double d_creationTime = 0;
    bool b_askedRating = false;
    double d_askForRatingTime = 0;
    bool b_ratingLater = false;
    float f_sen = 0.3f;  // minimum length of a swipe in centimetres
    int i_surv_rm_stone = 0;
    int i_surv_rm_building = 0;

    // --- Themes and the shop of building tiles
    std::string s_theme = "US";
    bool b_multiTheme = true;
    bool b_pendingTheme = false;  // the player hasn't chosen the first theme yet
    std::vector<ThemeProperties> AllThemeProperties;
    std::vector<std::string> l_purchasedThemes;
    std::optional<std::vector<BuildShopCellData>> cellDatas_BuildShop;

    // --- Gems and reward wheels. Each wheel draws from a seed and the number of draws so far
    double d_doubleCoin = 0;  // end of the double-gems bonus
    int seed_free = 0, pos_free = 0;
    int seed_free_type = 0, pos_free_type = 0;
    int seed_AD = 0, pos_AD = 0;
    int seed_AD_type = 0, pos_AD_type = 0;
    int i_owedGift = 0;                // won stage whose gift box is still to be chosen; 0: none
    int i_owedGiftAttempts = 1;        // at that stage: the gift is larger after the first
    std::vector<int> l_pendingPrizes;  // UFOReward values drawn but not yet granted; see PendingPrizes

    // --- Owned tools
    int rewind_count = 0;
    int remove_count = 0;
    int renew_count = 0;
    int upgrade_count = 0;
    int reorderBuilding_count = 0;

    // --- Owned board sizes
    bool b_remove_ads = false;
    bool b_iap_expand_5_5 = false;
    bool b_iap_expand_6_6 = false;
    bool b_iap_expand_all = false;

    // --- Hearts and tickets
    int i_heartCount = 5;
    double d_nextHeartTime = -1;  // negative: no refill is running
    int i_Ticket = 0;
    bool b_showTicket = false;
    bool b_buyTicket = false;
    bool b_first_single = false;
    bool b_first_stage = false;
    bool b_first_multi = false;
    int ticketBuyThemeTimes = 0;  // themes bought with tickets
    int64_t firstLoginTime = 0;
    bool firstLoginFlag = false;
    bool twoDayRententionFlag = false;

    // --- Trials and the chosen board size (at most one is set)
    bool b_isTrialTheme = false;
    bool b_isTrial5_5 = false;
    bool b_expand_use_6_6 = false;
    bool b_expand_use_5_5 = false;
    bool b_expand_use_4_4 = true;
    double l_lastTrailThemeTime = -1;
    double l_lastTrail5_5Time = -1;
    std::string s_headstart_theme;  // theme of the current trial
    std::string s_theme_before_trail = "US";
    bool isOlderTrailPlayer = false;

    // --- Daily deals
    bool bShowTipDailyDeals = true;
    bool bRefeshDailyDeals = true;
    int64_t tickes_dailyDealsEndTime = 0;
    std::vector<DailyDeals> RandomResult;
    int stageTimes = 0;

    // --- Usage, and the recommendations that follow from it
    int i_ufo_clicked = 0;
    int i_cont_used = 0;
    float f_game_time = 0;  // total seconds of play
    int i_headstart = 0;
    int i_headstart_b = 0;
    int i_headstart_dc = 0;
    int i_item_used = 0;
    bool b_rec_bundle1 = false;
    bool b_rec_bundle1_else_headstart = false;
    bool b_rec_bundle1_else_doublegem = false;
    bool b_rec_bundle2 = false;
    bool b_rec_bundle3 = false;
    bool b_rec_freeItemTwoTimes = false;
    bool b_rec_freeItemFiveTimes = false;
    bool b_rec_freeItemTwoTimesUpgrade = false;

    // --- Owned goods
    bool b_new_player_free = true;
    bool b_bundle1 = false;
    bool b_bundle2 = false;
    bool b_bundle3 = false;
    bool b_headstartBuilding = false;
    bool b_doubleGem = false;
    bool b_freeItemTwoTimes = false;
    bool b_freeItemFiveTimes = false;
    bool b_tripleDaily = false;
    double d_rec_bundle1_else = 0;
    double d_rec_bundle2_bundle3 = 0;
    bool b_boughtIAP = false;
    bool b_justBoughtIAP = false;

    // --- Matches
    int i_mpCoins = 0;  // separate currency for matches
    std::string s_name;
    bool b_hasEnteredName = false;
    int i_mpLv = 1;
    float f_mpExp = 0;
    std::string s_cID;  // selected character and skin
    std::string s_csID;
    double d_firstWin = 0;
    std::vector<CharData> l_charData;  // owned characters
    std::string s_hash;
    std::vector<AdData> l_adCount;
    std::vector<SaleData> l_globalSales;
    std::vector<SaleData> l_sales;
    std::vector<PendingReward>
        l_pendingRewards;  // rewards that the game server hasn't confirmed yet; see ClientServerPendingRewards.cpp
    std::vector<PendingPurchase> l_pendingPurchases;

    void Validate();  // repairs a loaded record
    // Removes oversized values from the account data: no game server accepts them back. Returns whether there were any.
    bool RepairSizes();
    // Corrects times that were stored while the clock was wrong. Every stored time that something waits for must be
    // listed in this function. Returns whether any was changed.
    bool RepairTimes(double now);

    static void Save();          // stores the record without waiting for the disk
    static void SaveAndWrite();  // stores the record and writes it to disk
    void Write();                // writes the stored record to disk

    // Postpones saving: while any instance exists, nothing is stored; the last one to end stores everything at once.
    // Keeps a payment and its purchase together:
    //
    //   const PlayerData::SaveBatch together;
    class SaveBatch {
    public:
        SaveBatch() { ++i_openBatches; }
        ~SaveBatch();
        SaveBatch(const SaveBatch&) = delete;
        SaveBatch& operator=(const SaveBatch&) = delete;

    private:
        friend PlayerData;
        static inline int i_openBatches = 0;
        static inline bool b_isSaveDue = false;
    };

    // Adds without overflow.
    static void AddClamped(int& count, int more);

    // --- Best score and levels
    int I_hScore() const { return i_hScore; }
    void RaiseHighScore(int score);                                    // ignores lower scores
    int GetCurrentHighestLevel(std::string_view theme) const;          // at least 2
    void SetCurrentHighestLevel(int level, const std::string& theme);  // ignored in stage mode
    int GetTotalHighestLevel() const;
    void AddMerged(int level);
    void ClearMerged();

    // --- Themes
    ThemeProperties& RetrieveThemeProperties(const std::string& theme);  // created if missing
    void UpgradeThemeLevel(const std::string& theme);
    void UnlockTheme(const std::string& theme);
    bool IsThemeUnlocked(std::string_view theme) const;
    std::vector<std::string>& getUseTheme();  // themes available for a trial

    // --- "New" marks of buildings in the gallery; stored outside the record
    static bool AnyUnseenBuilding(const std::string& theme);
    static bool HasSeenBuilding(int level, const std::string& theme);
    static void SetSeenBuilding(int level, const std::string& theme);
    static void ForgetSeenBuildings();               // of all themes
    static bool HasSeenTool(std::string_view tool);  // whether its explanation was shown
    static void SetSeenTool(std::string_view tool);

    // --- Multiplayer level
    bool CanLvlUp() const;
    void LvlUp();
    void AddExp(float experience);
    void AddMPCoins(int count) { AddClamped(i_mpCoins, count); }

    // --- Characters, by id
    CharData* GetCharData(std::string_view id);  // null if not owned
    void UnlockChar(const std::string& id);      // resets a character that is already owned to level 1
    void UnlockCharSkin(std::string_view id, const std::string& skin);
    bool IsCharLocked(std::string_view id) const;
    bool IsCharSkinLocked(std::string_view id, std::string_view skin) const;
    bool CanLvlUpChar(std::string_view id);
    void LvlUpChar(std::string_view id);
    void AddCharExp(const std::string& id, float experience);
    void FullyRefillCharEnergy();
    void FullyRefillCharEnergy(std::string_view id);
    void FinishSurvAd(const std::string& id, const ResultData& result);

    // --- Tools and items. All functions save and write, except the one for milestones.
    int GetPropItem(UFOReward type, int defValue) const;
    void SetPropItem(UFOReward type, int value);
    void AddPropItem(UFOReward type, int value);
    void SetPropItem(const KeshGameAchi1Reward& reward);  // adds; the caller saves
    static void UnlockBundle1();
    static void UnlockBundle2();
    static void UnlockBundle3();
    bool IsUserHasPay() const;

    // --- Advertising, sales
    int GetCurrentAdCount(std::string_view id) const;
    void UpdateAdCount(const std::string& id, int count);
    void AddGlobalSaleData(const SaleData& sale);
    void AddSaleData(const SaleData& sale);
    double d_rec_bundle1_else_real() const { return std::max(d_creationTime, d_rec_bundle1_else); }
    double d_rec_bundle2_bundle3_real() const { return std::max(d_creationTime, d_rec_bundle2_bundle3); }

    // High-quality graphics. The default depends on the device.
    bool b_quality() const;
    void SetQuality(bool isHigh);

    void Bind(Binder& binder);

private:
    int* PropItem(UFOReward type);

    int i_hScore = 0;
    std::vector<std::string> l_canUseThemes = Country::Codes();
    mutable bool _quality = false, _quality_cached = false;
};
