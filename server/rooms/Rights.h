#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class Room;

// Who may say what in a room. The table stands in Rights.cpp.
namespace Rights {

bool MaySet(const Room& room, int player, const std::string& key);
// Also whether the record is one of that kind at all.
bool MaySend(const Room& room, int player, uint8_t code, uint8_t kind, std::string_view payload);

}  // namespace Rights
