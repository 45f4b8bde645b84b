#include "server/rooms/Rights.h"

#include "game/records/MatchTypes.h"
#include "server/rooms/Room.h"

#include <algorithm>
#include <array>

namespace {

enum class Who {
    Nobody,
    Anybody,
    Master,
    Seat,    // the player of the seat named in the record; the master for computer players and players who left
    Oneself  // the text must be the sender's user ID
};

// Bytes. The others' games parse each text in their main thread, and long ones would interrupt them. The master's also
// contain boards.
constexpr size_t MAX_CHAT = 4 << 10;

constexpr int TEXT = 0, NUMBER = 1, ANY = -1;

struct Right {
    int i_code;
    Who m_who;
    int i_kind;
};

constexpr std::array<Right, 17> l_rights{{
    {0, Who::Anybody, TEXT},   // chat
    {1, Who::Seat, 238},       // a board's record
    {2, Who::Master, NUMBER},  // start
    {3, Who::Nobody, ANY},     // 3, 4, 5 and 7 are no longer used
    {4, Who::Nobody, ANY},     //
    {5, Who::Nobody, ANY},     //
    {6, Who::Seat, 244},       // a skill
    {7, Who::Nobody, ANY},     //
    {8, Who::Master, 239},     // start
    {9, Who::Seat, 240},       // a stone
    {10, Who::Seat, 241},      // a bomb
    {11, Who::Seat, 242},      // finished
    {12, Who::Seat, 243},      // a character
    {13, Who::Master, TEXT},   // the state of the match for a returning player
    {14, Who::Master, 239},    // rematch
    {15, Who::Oneself, TEXT},  // vote for a rematch
    {16, Who::Seat, 237},      // a flask
}};

bool IsWhole(uint8_t kind, size_t size) {
    if (kind == TEXT) return true;
    if (kind == NUMBER) return size == sizeof(double);
    const MatchType* type = MatchType::Find(kind);
    return type && size >= type->i_minLength && size <= type->i_maxLength;
}

bool HoldsSeat(const Room& room, const Room::Player& player, uint8_t kind, std::string_view payload) {
    const MatchType* type = MatchType::Find(kind);
    if (!type || type->i_seat < 0) return false;
    const std::string& user = room.UserOf(static_cast<uint8_t>(payload[static_cast<size_t>(type->i_seat)]));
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
    if (!sender || !IsWhole(kind, payload.size())) return false;
    if (code >= l_rights.size()) return true;
    const Right& right = l_rights[code];
    if (right.i_kind != ANY && right.i_kind != kind) return false;
    switch (right.m_who) {
        case Who::Nobody: return false;
        case Who::Anybody: return payload.size() <= MAX_CHAT || room.Master() == player;
        case Who::Master: return room.Master() == player;
        case Who::Seat: return HoldsSeat(room, *sender, kind, payload);
        case Who::Oneself: return payload == sender->s_user;
    }
    return false;
}

}  // namespace Rights
