#pragma once

#include "game/rules/GameUtilsBase.h"

#include <functional>
#include <string>
#include <string_view>

class Label;
class SpriteWidget;
struct Colour;
struct PriceData;
enum class UFOReward;

// Bonuses and costs by place in a match, one row per kind.
enum class EliminationBonus { A, B, C, D, E, F, G };

// Static helpers used throughout the game, each group in its own source file. Helpers that depend only on their
// arguments and the rules are inherited.
class GameUtils : public GameUtilsBase {
public:
    // --- Versions (GameUtilsVersions.cpp)
    // "2.1.0": 2010000; compare only versions with the same number of parts
    static int VersionNumber(std::string_view version);
    static bool CheckVersion(std::string_view version, std::string_view minAndroid, std::string_view miniOS);

    // --- Matches (GameUtilsMatches.cpp)
    using GameUtilsBase::BombBelongsTo;
    static bool BombBelongsTo(int bombID, const std::string& playerID);
    static Colour PlayerIndexToColor(int seat);
    static std::string BonusText(int rank, EliminationBonus bonus);  // "+ 20%"

    // --- Characters and editions (GameUtilsCharacters.cpp)
    static std::string GameID(std::string_view bundleID);  // the part after the last dot
    static std::string GameID();                           // of the running edition
    static bool IsCharLocked(std::string_view characterID);
    static bool IsCharOwned(std::string_view characterID);

    // --- Prices (GameUtilsPrices.cpp)
    // Product and receipt come from the store; both are empty for purchases with game currency.
    using Purchased = std::function<void(const std::string& productID, const std::string& receipt)>;
    static bool IsAffordable(const PriceData& price);
    // Pays immediately and reports the result; purchases in the store are reported later. Fails for prices in videos.
    static void MakePurchase(const PriceData& price, Purchased success = {}, std::function<void()> fail = {},
                             std::function<void()> cancel = {});
    static void SaveAndReportG();  // after a change of gems: writes to disk and reports to the game server
    static bool CanShowBundle(std::string_view productID);  // available, and still useful to the player

    // --- Pictures (GameUtilsWidgets.cpp). Labels may be null.
    static void SetWidgetByUFOReward(SpriteWidget& sprite, Label* label, UFOReward reward, Label* alwaysShown,
                                     std::string_view theme);
    static void SetWidgetBySkill(SpriteWidget& sprite, std::string_view skill);
    static std::string AchSpriteName(std::string_view achievementID);

    // --- Reports (GameUtilsReports.cpp)
    static std::string FormatScoreForReport(int score);  // the event name for its range: "sg_game_score_1000"
};
