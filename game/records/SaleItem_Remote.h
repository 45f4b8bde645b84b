#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

class PlayerData;

// A sale in the game server's format.
struct SaleItem_Remote {
    std::string s_ID;               // id of the character or skin
    std::string s_saleID;           // id of the sale
    std::string s_iap;              // the store's product
    double d_start = 0, d_end = 0;  // milliseconds
    float f_multiplier = 0.5f;      // price factor

    // Stores the sale in the player's record, either as a global or as a personal one.
    bool DecodeJson(const std::string& id, const std::string& saleID, const nlohmann::ordered_json& sale,
                    PlayerData& data, bool global);
};
