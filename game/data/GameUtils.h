#pragma once

#include "game/core/rules/Tile.h"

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
class GameUtils {
public:
    // --- The board (game/core/rules/GameUtilsBoard.cpp)
    static TileType GetTileType(int level);
    static int TileTypeSpToLvl(TileType type);                   // diamond and bomb only
    static int TileTypeStoneToLvl(int level) { return -level; }  // strength to level code and back
    static int Tile2Int(int x, int y) { return x * 6 + y; }
    static Cell Int2Tile(int i) { return {i / 6, i % 6}; }
    // Whether the moving tile may merge into the one in its way.
    static bool IsMergeable(const Tile& tile_last, const Tile& tile);
    // The way of a cell in a quarter turn: past the corner "first" to "final". Gives the length of its
    // ring's side.
    static int RotateBoard(int size, int x, int y, Cell& first, Cell& final, bool anticlockwise);

    // --- Matches (GameUtilsMatches.cpp). Seats go from 1 to 4; a bomb's id tells its owner's.
    static int VersionNumber(std::string_view version);  // "2.1.0": 2010000; compare equal numbers of parts
    static bool CheckVersion(std::string_view version, std::string_view minAndroid, std::string_view miniOS);
    static bool BombBelongsTo(int bombID, int seat) { return bombID % 4 == seat % 4; }
    static bool BombBelongsTo(int bombID, const std::string& playerID);
    static int Bomb2Index(int bombID) { return bombID % 4 == 0 ? 4 : bombID % 4; }
    // The others, as seen from the own seat: 1 is the next one.
    static int GetRelativeIndex(int own, int other) { return other - own + (other < own ? 4 : 0); }
    static int GetIndexFromRelative(int own, int relative) { return own + relative - (own + relative > 4 ? 4 : 0); }
    static Colour PlayerIndexToColor(int seat);
    static std::string BonusText(int rank, EliminationBonus bonus);  // "+ 20%"

    // --- Characters and editions (GameUtilsCharacters.cpp)
    static int cID2Index(std::string_view characterID);            // "c1" to "c4": 0 to 3, others 0
    static std::string Index2CID(int index);                       // and back; goes round
    static std::string DefaultSkin(std::string_view characterID);  // of "c1": "s1_1"
    static std::string GameID(std::string_view bundleID);          // what follows the last point
    static std::string GameID();                                   // of the running edition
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
