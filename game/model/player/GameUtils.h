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

// What the places of a match bring or cost, one row a kind.
enum class EliminationBonus { A, B, C, D, E, F, G };

// Static helpers that many parts of the game share. Each group lives in a source file of its own.
// Those that know nothing but their arguments, and the rules, are inherited.
class GameUtils : public GameUtilsBase {
public:
    // --- Versions (GameUtilsVersions.cpp)
    static int VersionNumber(std::string_view version);  // "2.1.0": 2010000; compare equal numbers of parts
    static bool CheckVersion(std::string_view version, std::string_view minAndroid, std::string_view miniOS);

    // --- Matches (GameUtilsMatches.cpp)
    using GameUtilsBase::BombBelongsTo;
    static bool BombBelongsTo(int bombID, const std::string& playerID);
    static Colour PlayerIndexToColor(int seat);
    static std::string BonusText(int rank, EliminationBonus bonus);  // "+ 20%"

    // --- Characters and editions (GameUtilsCharacters.cpp)
    static std::string GameID(std::string_view bundleID);  // what follows the last point
    static std::string GameID();                           // of the running edition
    static bool IsCharLocked(std::string_view characterID);
    static bool IsCharOwned(std::string_view characterID);

    // --- Prices (GameUtilsPrices.cpp)
    // The store tells product and receipt; both are empty for what is paid in the game.
    using Purchased = std::function<void(const std::string& productID, const std::string& receipt)>;
    static bool IsAffordable(const PriceData& price);
    // Pays at once and says how it ended; the store answers later. Videos can't be paid here: they fail.
    static void MakePurchase(const PriceData& price, Purchased success = {}, std::function<void()> fail = {},
                             std::function<void()> cancel = {});
    static void SaveAndReportG();                           // gems changed: to disk and to the game server
    static bool CanShowBundle(std::string_view productID);  // on offer, and still of use to the player

    // --- Pictures (GameUtilsWidgets.cpp). Labels may be none.
    static void SetWidgetByUFOReward(SpriteWidget& sprite, Label* label, UFOReward reward, Label* alwaysShown,
                                     std::string_view theme);
    static void SetWidgetBySkill(SpriteWidget& sprite, std::string_view skill);
    static std::string AchSpriteName(std::string_view achievementID);

    // --- Reports (GameUtilsReports.cpp)
    static std::string FormatScoreForReport(int score);  // the event for its range: "sg_game_score_1000"
};
