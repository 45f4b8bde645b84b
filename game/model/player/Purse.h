#pragma once

// The player's gems and tickets. Only these functions change them: a test rejects other code that does. (The coins of
// matches belong to the game server.)
//
//   Purse::Give({.i_gems = 30}, Purse::Saving::Now);
//
//   if (!Purse::Take({.i_gems = price}, Purse::Saving::ByCaller)) return;
//   ++player.upgrade_count;
//   PlayerData::SaveAndWrite();    // payment and goods in one write: a crash loses both or neither
namespace Purse {

struct Amount {
    int i_gems = 0, i_tickets = 0;
    bool operator==(const Amount&) const = default;
};

// Now: writes the record to disk, or at the end of an open PlayerData::SaveBatch.
// ByCaller: the caller saves, together with what else belongs to the payment or reward.
enum class Saving { Now, ByCaller };

bool Has(const Amount& amount);
void Give(const Amount& amount, Saving saving);
bool Take(const Amount& amount, Saving saving);  // returns false, and takes nothing, if the player has less

}  // namespace Purse
