#pragma once

#include "server/rooms/Room.h"

// Which player may send what in a room. The rules of messages are in game/records/MatchMessages.h.
namespace Rights {

bool MaySet(const Room& room, int player, const Room::Value& value);
bool MayKick(const Room& room, int player, int other);
// Returns false for malformed records, too.
bool MaySend(const Room& room, int player, uint8_t code, uint8_t kind, std::string_view payload);

}  // namespace Rights
