#pragma once

#include "game/model/player/LevelTables.h"
#include "game/rules/tuning/GameTuning.h"

#include <string>
#include <string_view>
#include <vector>

// The current tuning values, and lookups that also depend on the player's record, the packaged level tables or the game
// server.
struct GameSettings final : GameTuning, LevelTables {
    static GameSettings& Instance();                  // from GameSettingsController, otherwise one with the defaults
    static void SetInstance(GameSettings* settings);  // null: back to the defaults

    // --- Remote configuration (GameSettingsConfig.cpp). Invalid values are ignored.
    // Returns the current values as a record, to be overwritten by the fields of a document.
    GameConfig MakeConfig() const;
    void InitFromConfig(const GameConfig& remote);
    void InitUfoSettingsFromLocal();          // on startup
    static void InitUfoSettingsFromRemote();  // after a download

    // --- Depends on the player's record (GameSettingsLookups.cpp, as everything below)
    bool FreeUFO(bool afterClick) const;  // the next saucer; afterClick: the one just clicked
    bool FreeContinue() const;
    bool NoInterAds() const;

    // --- Player levels. Uses the game server's tables once they have arrived, before that the packaged ones.
    float GetMPExpForLvlUp(int lvl) const override;
    int GetMaxMPLvl() const override;
    float GetMPCoinMultiplier(int lvl) const;  // bonus: 0.15 is 15% more
    float GetMPCharExpMultiplier(int lvl) const;
    float GetAccumulatedMPExp(int lvl, float exp) const;
    float GetMPCharExp_FW(int lvl) const;  // for the first victory within eight hours
    float GetMPCoin_FW(int lvl) const;

    // --- Characters, by id, from the same tables
    float GetCharEnergyRefreshTime() const override;  // seconds
    int GetMaxCharEnergy() const override;
    int GetCharMaxLvl() const;
    int GetCharMaxLvl(std::string_view id) const override;
    float GetCharExpForLvlUp(std::string_view id, int lvl) const override;
    std::vector<std::string> GetCharSkinList(std::string_view id) const;  // those for sale

    // --- Editions of the game and their characters
    struct Games {
        static constexpr const char* US = "VeldariaUS";
        static constexpr const char* RU = "VeldariaRU";
        static constexpr const char* UK = "VeldariaUK";
    };
    // Only characters that the server knows
    std::vector<std::string> CharIDListByGameID(std::string_view gameId) const;
    std::string GetGameIDOfChar(std::string_view /*id*/) const { return Games::US; }
    bool IsCharLockedByGameID(std::string_view /*id*/, std::string_view /*gameId*/) const { return false; }
    std::vector<std::string> GetGameIDList() const { return {Games::US, Games::UK}; }
    std::string GetThemeFromCharID(std::string_view id) const;

    // --- Rewards by place, 1 to 4, from the same tables
    int GetRewardMPCoins(int place) const;
    float GetRewardExp(int place) const;
    float GetRewardCharExp(int place) const;
};
