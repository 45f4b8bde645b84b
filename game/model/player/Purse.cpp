#include "game/model/player/Purse.h"

#include "game/model/player/PlayerData.h"

#include <algorithm>

namespace Purse {

bool Has(const Amount& amount) {
    const PlayerData& player = PlayerData::Instance();
    return player.i_coins >= amount.i_gems && player.i_Ticket >= amount.i_tickets;
}

void Give(const Amount& amount, Saving saving) {
    PlayerData& player = PlayerData::Instance();
    PlayerData::AddClamped(player.i_coins, std::max(amount.i_gems, 0));
    PlayerData::AddClamped(player.i_Ticket, std::max(amount.i_tickets, 0));
    if (saving == Saving::Now) PlayerData::SaveAndWrite();
}

bool Take(const Amount& amount, Saving saving) {
    if (amount.i_gems < 0 || amount.i_tickets < 0 || !Has(amount)) return false;
    PlayerData& player = PlayerData::Instance();
    player.i_coins -= amount.i_gems;
    player.i_Ticket -= amount.i_tickets;
    if (saving == Saving::Now) PlayerData::SaveAndWrite();
    return true;
}

}  // namespace Purse
