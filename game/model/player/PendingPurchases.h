#pragma once

#include "game/records/PendingPurchase.h"

// Pending purchases of characters and skins. The game server grants them; the gems are deducted here when it has
// answered. Each purchase is noted in the player's record before the request. If the answer is lost, the next login
// shows whether the purchase succeeded, and it is paid then.
namespace PendingPurchases {

using Purchase = PendingPurchase;

// Ignores free items. Returns false on a disk error: don't ask the server then.
bool Add(Purchase purchase);
void Remove(const Purchase& purchase);  // the caller pays and saves
void StopAwaiting(const Purchase& purchase);
void PayDelivered();

}  // namespace PendingPurchases
