#pragma once

#include "engine/base/Dictionary.h"
#include "engine/base/Event.h"
#include "game/records/SaleItem_Remote.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <string>
#include <vector>

class PlayerData;

// A character as last sent by the server.
struct CharData_Remote {
    int i_energy = 0, i_exp = 0, i_lvl = 0;
    std::string s_sID;  // current skin
    std::vector<std::string> l_sIDs;
    double t_rest = 0;  // start of the current energy refill, in milliseconds
    SaleItem_Remote upgradeSale;

    // Adds the character to the record if missing. Returns whether saved values have changed.
    bool DecodeJson(const std::string& cID, const nlohmann::ordered_json& character, PlayerData& data,
                    double clockLead);
    bool DecodeJsonJValue(const std::string& cID, const nlohmann::ordered_json& value, PlayerData& data);
};

struct AdItem_Remote {
    std::string s_ID;
    int i_count = 0;
};
struct AdCatergory_Remote {
    std::string s_catergory;
    std::vector<AdItem_Remote> l_items;
};
struct AchItem_Remote {
    std::string key;
    int i_current = 0;
};

// The player's account as last sent by the game server. Replies are applied to the player's record; a malformed reply
// changes neither.
class PlayerData_Remote {
public:
    // The character that the player is viewing, for replies about a bought skin, which don't name it. If null, the
    // selected character.
    static inline std::function<std::string()> SelectedCharID;
    // A medal's key and its total as counted by the server.
    static inline Event<std::string, int> OnProgress{"PlayerData_Remote.OnProgress"};

    Dictionary<std::string, int> d_achProgress;
    std::vector<AchItem_Remote> l_achProgress;
    std::string s_hash;
    Dictionary<std::string, Dictionary<std::string, int>> d_adItems;
    std::vector<AdCatergory_Remote> l_adCatergories;
    int i_mpCoins = 0;
    Dictionary<std::string, CharData_Remote> d_chars;
    std::vector<CharData_Remote> l_chars;
    int i_exp = 0;
    bool b_google = false, b_ios = false;
    int i_coins = 0;  // gems
    std::string s_lastChar;
    int i_lvl = 0;
    std::string s_name;
    int i_room = 0;
    double d_winBonus = 0;  // milliseconds
    // How many seconds the game's clock is ahead of the server's; 0: the same clock, or unknown. The record's times are
    // those of the game.
    double d_clockLead = 0;
    Dictionary<std::string, SaleItem_Remote> d_charSaleItems;
    std::vector<SaleItem_Remote> l_charSaleItems;

    // reset: characters, video counts and achievements in the reply replace those of the record.
    // Throws std::invalid_argument if a member has the wrong type.
    PlayerData_Remote& DecodeJson(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    // Returns the record's multiplayer data in the server's format, to restore an account that the server has lost.
    static std::string Describe(const PlayerData& data);
    static bool CheckSkinResponseData(const nlohmann::ordered_json& chars);

private:
    bool DecodeAchievements(const nlohmann::ordered_json& user, bool reset);
    bool DecodeVideos(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    bool DecodeCharacters(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    bool DecodeMembers(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    void DecodeSales(const nlohmann::ordered_json& user, PlayerData& data);
};
