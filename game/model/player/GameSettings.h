#pragma once

#include "game/model/player/LevelTables.h"
#include "game/rules/tuning/GameTuning.h"

#include <string>
#include <string_view>
#include <vector>

// The tuning record of the running game, with the questions whose answers depend on more than its numbers: the
// player's record, the packaged tables of levels and the game server.
struct GameSettings final : GameTuning, LevelTables {
    static GameSettings& Instance();  // that of GameSettingsController, else one with the code's own values
    static void SetInstance(GameSettings* settings);  // none: back to the code's own

    // --- Values from outside (GameSettingsConfig.cpp). What can't be used changes nothing.
    // A record in which whatever a document leaves out has the value in force.
    GameConfig MakeConfig() const;
    void InitFromConfig(const GameConfig& remote);
    void InitUfoSettingsFromLocal();          // at the start
    static void InitUfoSettingsFromRemote();  // after a download, for the record in force

    // --- What depends on the player's record (GameSettingsLookups.cpp; the same below)
    bool FreeUFO(bool afterClick) const;  // for new players, and the next one
    bool FreeContinue() const;
    bool NoInterAds() const;

    // --- Levels of the player. The game server's tables answer once it has sent them, before that the packaged ones.
    float GetMPExpForLvlUp(int lvl) const override;
    int GetMaxMPLvl() const override;
    float GetMPCoinMultiplier(int lvl) const;  // a bonus: 0.15 is 15% more
    float GetMPCharExpMultiplier(int lvl) const;
    float GetAccumulatedMPExp(int lvl, float exp) const;
    float GetMPCharExp_FW(int lvl) const;  // for the first win in eight hours
    float GetMPCoin_FW(int lvl) const;

    // --- Characters, by id; the same tables
    float GetCharEnergyRefreshTime() const override;  // seconds
    int GetMaxCharEnergy() const override;
    int GetCharMaxLvl() const;
    int GetCharMaxLvl(std::string_view id) const override;
    float GetCharExpForLvlUp(std::string_view id, int lvl) const override;
    std::vector<std::string> GetCharSkinList(std::string_view id) const;  // those on offer

    // --- Editions of the game and their characters
    struct Games {
        static constexpr const char* US = "VeldariaUS";
        static constexpr const char* RU = "VeldariaRU";
        static constexpr const char* UK = "VeldariaUK";
    };
    std::vector<std::string> CharIDListByGameID(std::string_view gameId) const;  // only those the server knows
    std::string GetGameIDOfChar(std::string_view /*id*/) const { return Games::US; }
    bool IsCharLockedByGameID(std::string_view /*id*/, std::string_view /*gameId*/) const { return false; }
    std::vector<std::string> GetGameIDList() const { return {Games::US, Games::UK}; }
    std::string GetThemeFromCharID(std::string_view id) const;

    // --- Rewards by finishing place, 1 to 4; the same tables
    int GetRewardMPCoins(int place) const;
    float GetRewardExp(int place) const;
    float GetRewardCharExp(int place) const;
};
