#include "server/rooms/Rights.h"

#include "game/records/MatchMessages.h"
#include "server/rooms/Room.h"

#include <algorithm>

namespace {

// Bytes. The others' games parse each text in their main thread, and long ones would interrupt them. The master's also
// contain boards.
constexpr size_t MAX_CHAT_BYTES = 4 << 10;

bool HoldsSeat(const Room& room, const Room::Player& player, uint8_t kind, std::string_view payload) {
    const int seat = MatchRecord::Find(kind)->i_seatOffset;
    if (seat == MatchRecord::NO_SEAT) return false;
    const std::string& user = room.UserAtSeat(static_cast<uint8_t>(payload[static_cast<size_t>(seat)]));
    if (user.empty()) return false;
    return user == player.s_user || (room.Master() == player.i_number && !room.PlayerOf(user));
}

}  // namespace

namespace Rights {

bool MaySet(const Room& room, int player, const std::string& key) {
    const Room::Player* writer = room.PlayerOf(player);
    if (!writer) return false;
    const bool isMaster = room.Master() == player;
    if (key == "Open" || key == "player_entries" || key == "playerList" || key.starts_with("ai_")) return isMaster;
    return room.WasHere(key) && (isMaster || key == writer->s_user);
}

bool MaySend(const Room& room, int player, uint8_t code, uint8_t kind, std::string_view payload) {
    const Room::Player* sender = room.PlayerOf(player);
    const std::optional<MatchRecord> record = MatchRecord::Find(kind);
    if (!sender || !record || !record->HasLength(payload.size())) return false;
    if (code == OLDER_MATCHES_CODE) return true;
    const MatchRule rule = RuleOf(static_cast<NetMessageType>(code));
    if (rule.m_kind != kind) return false;
    switch (rule.m_sender) {
        case MatchRule::NOBODY: return false;
        case MatchRule::ANYBODY: return payload.size() <= MAX_CHAT_BYTES || room.Master() == player;
        case MatchRule::MASTER: return room.Master() == player;
        case MatchRule::SEAT: return HoldsSeat(room, *sender, kind, payload);
        case MatchRule::ONESELF: return payload == sender->s_user;
    }
    return false;
}

}  // namespace Rights
