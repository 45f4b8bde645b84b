#pragma once

#include "engine/base/Dictionary.h"
#include "engine/base/Event.h"
#include "game/records/SaleItem_Remote.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <string>
#include <vector>

class PlayerData;

// One character as the server sent it last.
struct CharData_Remote {
    int i_energy = 0, i_exp = 0, i_lvl = 0;
    std::string s_sID;  // the skin in use
    std::vector<std::string> l_sIDs;
    double t_rest = 0;  // milliseconds: the running refill counts from here
    SaleItem_Remote upgradeSale;

    // True when the record has changed in a way that is saved. A character that it lacks is added.
    bool DecodeJson(const std::string& cID, const nlohmann::ordered_json& character, PlayerData& data);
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

// The player as the game server knows him: each member as it was sent last. What a reply holds goes into the
// player's record; a broken one changes nothing there or here.
class PlayerData_Remote {
public:
    // The character that the player looks at: a reply about a bought skin doesn't name it. Without an answer it is
    // the chosen one.
    static inline std::function<std::string()> SelectedCharID;
    // What the server counted for a medal: its key and the sum.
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
    Dictionary<std::string, SaleItem_Remote> d_charSaleItems;
    std::vector<SaleItem_Remote> l_charSaleItems;

    // reset: characters, counted videos and achievements that the reply lists replace those of the record.
    // Throws std::invalid_argument when a member is of a wrong kind.
    PlayerData_Remote& DecodeJson(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    // The record's part for matches, as the server would send it: for one that has lost it.
    static std::string Describe(const PlayerData& data);
    static bool CheckSkinResponseData(const nlohmann::ordered_json& chars);

private:
    bool DecodeAchievements(const nlohmann::ordered_json& user, bool reset);
    bool DecodeVideos(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    bool DecodeCharacters(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    bool DecodeMembers(const nlohmann::ordered_json& user, PlayerData& data, bool reset);
    void DecodeSales(const nlohmann::ordered_json& user, PlayerData& data);
};
