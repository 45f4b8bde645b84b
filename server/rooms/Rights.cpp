#include "server/rooms/Rights.h"

#include "game/records/MatchMessages.h"
#include "game/records/PlayerState.h"
#include "server/ClientJson.h"
#include "server/rooms/Room.h"

#include <algorithm>

namespace {

// Bytes. The others' games parse each text in their main thread, and long ones would interrupt them.
constexpr size_t MAX_CHAT_BYTES = 4 << 10;

bool HoldsSeat(const Room& room, const Room::Player& player, uint8_t kind, std::string_view payload) {
    const int seat = MatchRecord::Find(kind)->i_seatOffset;
    if (seat == MatchRecord::NO_SEAT) return false;
    const std::string& user = room.UserAtSeat(static_cast<uint8_t>(payload[static_cast<size_t>(seat)]));
    if (user.empty()) return false;
    const Room::Player* present = room.PlayerOf(user);
    return user == player.s_user || (room.Master() == player.i_number && (!present || present->b_isBack));
}

// During a match, everybody keeps their seat and character, and the computer only replaces players who are away.
bool KeepsPlayers(const Room& room, const std::string& key, const Room::Json& value) {
    if (!room.HasBegun()) return true;
    if (key == Room::SEATS_KEY) return Room::ReadSeats(value) == room.Seats();
    const auto read = [](const Room::Json& text, PlayerState& record) {
        return text.is_string() && ReadClientRecord(text.get<std::string>(), record);
    };
    PlayerState before, after;
    if (!read(room.Property(key), before)) return true;
    const bool isSame = read(value, after) && after.s_cID == before.s_cID && after.i_cLvl == before.i_cLvl;
    return isSame && !(room.PlayerOf(key) && (after.b_AI || after.b_disconnected));
}

// Games understand texts with boards, too, but never send any.
bool IsChat(std::string_view text) {
    const Room::Json message = Room::Json::parse(text, nullptr, false);
    const auto boards = message.is_object() ? message.find("host_ghost_syncs") : message.end();
    return text.size() <= MAX_CHAT_BYTES && (boards == message.end() || boards->is_null());
}

}  // namespace

namespace Rights {

bool MaySet(const Room& room, int player, const std::string& key, const Room::Json& value) {
    const Room::Player* writer = room.PlayerOf(player);
    if (!writer || !KeepsPlayers(room, key, value)) return false;
    const bool isMaster = room.Master() == player;
    if (key == "Open" || key == Room::SEATS_KEY || key == "playerList" || key.starts_with("ai_")) return isMaster;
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
        case MatchRule::ANYBODY: return IsChat(payload);
        case MatchRule::MASTER: return room.Master() == player;
        case MatchRule::SEAT: return HoldsSeat(room, *sender, kind, payload);
        case MatchRule::ONESELF: return payload == sender->s_user;
    }
    return false;
}

// Games only remove players who don't play the match.
bool MayKick(const Room& room, int player, int other) {
    return room.Master() == player && player != other && !room.IsPlaying(other);
}

}  // namespace Rights
