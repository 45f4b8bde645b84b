#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

class PlayerData;

// A sale as the game server sends it.
struct SaleItem_Remote {
    std::string s_ID;               // of the character or the skin
    std::string s_saleID;           // of the sale
    std::string s_iap;              // the store's product
    double d_start = 0, d_end = 0;  // milliseconds
    float f_multiplier = 0.5f;      // of the price

    // Puts the sale into the record, among those for everybody or among the player's own.
    bool DecodeJson(const std::string& id, const std::string& saleID, const nlohmann::ordered_json& sale,
                    PlayerData& data, bool global);
};
