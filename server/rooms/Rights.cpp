#include "server/rooms/Rights.h"

#include "engine/data/Json.h"
#include "game/rules/Messages.h"
#include "server/rooms/Room.h"

#include <algorithm>

namespace {

// Bytes. The others' games parse each text in their main thread, and long ones would interrupt them.
constexpr size_t MAX_CHAT_BYTES = 4 << 10;

// The match knows who runs the board at the moment (Match::RunnerOf).
bool HoldsSeat(const Room& room, const Room::Player& player, uint8_t kind, std::string_view payload) {
    const int seat = static_cast<uint8_t>(payload[MatchRecord::Find(kind)->SeatOffset()]);
    return room.Seats().contains(seat) && (room.SeatOf(player.s_user) == seat || room.Master() == player.i_number);
}

// Players write about themselves, and the master about computer players. Everybody who plays a match keeps their
// character.
bool MayWrite(const Room& room, const Room::Player& writer, const PlayerState& player) {
    const bool isOwn = player.s_uID == writer.s_user, isMaster = room.Master() == writer.i_number;
    if (!room.HasBegun()) return isOwn || (isMaster && MatchPlayers::IsComputerID(player.s_uID));
    const auto* before = room.Find<PlayerState>(player.s_uID);
    return isOwn && before && before->s_cID == player.s_cID && before->i_cLvl == player.i_cLvl;
}

// Games understand texts with boards, too, but never send any.
bool IsChat(std::string_view text) {
    const auto message = Json::ReadForeign<NetMessage_MSG>(text);
    return text.size() <= MAX_CHAT_BYTES && !(message && message->host_ghost_syncs);
}

}  // namespace

namespace Rights {

bool MaySet(const Room& room, int player, const Room::Value& value) {
    const Room::Player* writer = room.PlayerOf(player);
    if (!writer) return false;
    if (const auto* record = std::get_if<PlayerState>(&value)) return MayWrite(room, *writer, *record);
    const auto* seats = std::get_if<MatchPlayers::Seats>(&value);
    return room.Master() == player && (!seats || !room.HasBegun() || *seats == room.Seats());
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
