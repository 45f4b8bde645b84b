#include "game/match/rooms/MessageCodes.h"

#include "engine/base/Bytes.h"
#include "engine/data/Json.h"
#include "game/match/GC_Multiplayer.h"
#include "game/records/Chars.h"
#include "game/records/MatchTypes.h"

#include <bit>
#include <cmath>

namespace {

enum Kind : uint8_t {
    TEXT = 0,
    NUMBER = 1,
    FLASK = 237,
    BOARD = 238,
    START = 239,
    STONE = 240,
    BOMB = 241,
    FINISH = 242,
    CHARACTER = 243,
    SKILL = 244,
};

constexpr MessageCodes::Problem WRONG_KIND = "another kind of record";
constexpr MessageCodes::Problem WRONG_LENGTH = "a length that no such record has";
constexpr MessageCodes::Problem NOBODY = "nobody sits there";
constexpr MessageCodes::Problem WRONG_NUMBER = "a number out of its range";
constexpr MessageCodes::Problem WRONG_TEXT = "a text that tells no match";

bool IsBetween(int value, int lowest, int highest) { return value >= lowest && value <= highest; }

MessageCodes::Problem CheckForm(const MatchPayload& payload, Kind kind) {
    if (payload.i_kind != kind) return WRONG_KIND;
    const MatchType* type = MatchType::Find(kind);
    const size_t length = payload.s_bytes.size();
    return length < type->i_minLength || length > type->i_maxLength ? WRONG_LENGTH : nullptr;
}

template <class Write>
MatchPayload Record(Kind kind, Write write) {
    MatchPayload payload{kind, {}};
    ByteWriter writer(payload.s_bytes);
    write(writer);
    return payload;
}

void WritePass(ByteWriter& writer, const NetMessage_SRV_PASS& message) {
    writer.Float(message.time);
    for (const int value : {message.i_from, message.i_to, message.x_from, message.y_from, message.x_to, message.y_to}) {
        writer.Byte(value);
    }
}

void ReadPass(ByteReader& reader, NetMessage_SRV_PASS& message) {
    message.time = reader.Float();
    for (int* value :
         {&message.i_from, &message.i_to, &message.x_from, &message.y_from, &message.x_to, &message.y_to}) {
        *value = reader.Byte();
    }
}

bool IsOwner(int seat) { return IsBetween(seat, 0, 4); }

bool IsSound(const GhostSync& sync) {
    constexpr int NOBODY_IN_A_BYTE = 255;
    for (size_t i = 0; i < GhostSync::CELLS; ++i) {
        if (sync.lvls[i] == GhostSync::NO_CELL) continue;
        const bool hasID = !sync.ids[i].empty();
        if (hasID != (sync.lvls[i] != 0)) return false;
        if (hasID && sync.belong[i] != NOBODY_IN_A_BYTE && !IsOwner(sync.belong[i])) return false;
    }
    return true;
}

bool IsSound(const CreateEventInfo& info) {
    return IsOwner(info.belong) && (info.level == Tile::LEVEL_BOMB) == (info.bID > 0);
}

bool IsSound(const GhostData& data) {
    if (!std::isfinite(data.t) || (data.sync && !IsSound(*data.sync))) return false;
    return !data.ev || !data.ev->cr ||
           std::ranges::all_of(data.ev->cr->l_creates, [](const CreateEventInfo& info) { return IsSound(info); });
}

}  // namespace

// --- Players

int MessageCodes::SeatOf(const std::string& uID) const {
    const PlayerState* player = m_match.GetPlayerByID(uID);
    return player ? player->i_index : 0;
}

bool MessageCodes::Sits(int seat) const { return IsBetween(seat, 1, 4) && m_match.GetPlayerByIndex(seat); }

bool MessageCodes::IDOf(int seat, std::string& uID) const {
    if (!Sits(seat)) return false;
    uID = m_match.GetPlayerByIndex(seat)->s_uID;
    return true;
}

// --- Boards

MatchPayload MessageCodes::Write(const NetMessage_SYNC& message) {
    MatchPayload payload{BOARD, {}};
    message.ghostData.Serialize(payload.s_bytes);
    return payload;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SYNC& message) const {
    if (const Problem problem = CheckForm(payload, BOARD)) return problem;
    if (!message.ghostData.Deserialize(payload.s_bytes)) return "no record of a board";
    if (!IsSound(message.ghostData)) return WRONG_NUMBER;
    return Sits(message.ghostData.index) ? nullptr : NOBODY;
}

// --- Skills and characters

MatchPayload MessageCodes::Write(const NetMessage_SKILL& message) const {
    constexpr size_t MAX_PLAYERS = 5;
    return Record(SKILL, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.uID));
        writer.Byte(Skill::ToIndex(message.ID));
        writer.Byte(message.lvl);
        for (size_t i = 0; i < std::min(message.players.size(), MAX_PLAYERS); ++i) writer.Byte(message.players[i]);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SKILL& message) const {
    if (const Problem problem = CheckForm(payload, SKILL)) return problem;
    ByteReader reader(payload.s_bytes);
    if (!IDOf(reader.Byte(), message.uID)) return NOBODY;
    message.ID = Skill::ToID(reader.Byte());
    message.lvl = reader.Byte();
    if (message.ID.empty() || !IsBetween(message.lvl, 1, 3)) return WRONG_NUMBER;
    message.players.clear();
    while (reader.Left() > 0) {
        message.players.push_back(reader.Byte());
        if (!Sits(message.players.back())) return NOBODY;
    }
    return nullptr;
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_CHAR& message) const {
    return Record(CHARACTER, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.uID));
        writer.Byte(Chars::ToIndex(message.cID));
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_CHAR& message) const {
    if (const Problem problem = CheckForm(payload, CHARACTER)) return problem;
    ByteReader reader(payload.s_bytes);
    if (!IDOf(reader.Byte(), message.uID)) return NOBODY;
    const int character = reader.Byte();
    message.cID = Chars::ToID(character);
    return IsBetween(character, 1, static_cast<int>(Chars::ids.size())) ? nullptr : WRONG_NUMBER;
}

// --- Start and finish

MatchPayload MessageCodes::Write(const NetMessage_SRV_FINISH& message) const {
    return Record(FINISH, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.ID));
        writer.Float(message.f_time);
        writer.Byte(message.b_win ? 1 : 0);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_FINISH& message) const {
    if (const Problem problem = CheckForm(payload, FINISH)) return problem;
    ByteReader reader(payload.s_bytes);
    if (!IDOf(reader.Byte(), message.ID)) return NOBODY;
    message.f_time = reader.Float();
    message.b_win = reader.Byte() == 1;
    return std::isfinite(message.f_time) ? nullptr : WRONG_NUMBER;
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_START& message) {
    return Record(START, [&](ByteWriter& writer) { writer.Float(message.time); });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_START& message) const {
    if (const Problem problem = CheckForm(payload, START)) return problem;
    message.time = ByteReader(payload.s_bytes).Float();
    return std::isfinite(message.time) ? nullptr : WRONG_NUMBER;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, double& number) {
    if (payload.i_kind != NUMBER) return WRONG_KIND;
    if (payload.s_bytes.size() != sizeof(double)) return WRONG_LENGTH;
    ByteReader reader(payload.s_bytes);
    const auto high = static_cast<uint64_t>(static_cast<uint32_t>(reader.Int32())) << 32;
    number = std::bit_cast<double>(high | static_cast<uint32_t>(reader.Int32()));
    return std::isfinite(number) ? nullptr : WRONG_NUMBER;
}

// --- Objects passed between boards

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_STONE& message) {
    return Record(STONE, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Byte(message.level);
        writer.Byte(message.belong);
        writer.Byte(static_cast<int>(message.type));
    });
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_BOMB& message) {
    return Record(BOMB, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Float(message.bomb_timer);
        writer.Int32(message.i_bID);
        writer.Byte(message.b_new ? 1 : 0);
    });
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_FLASK& message) {
    return Record(FLASK, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Byte(message.i_type);
        writer.Byte(message.i_stype);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_STONE& message) const {
    constexpr int STRONGEST = 97;  // diamonds and bombs have the codes after that
    if (const Problem problem = CheckForm(payload, STONE)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.level = reader.Byte();
    message.belong = reader.Byte();
    message.type = static_cast<IndicatorType>(reader.Byte());
    if (!Sits(message.i_from) || !Sits(message.i_to) || !Sits(message.belong)) return NOBODY;
    const bool isStone = message.type == IndicatorType::Stone || message.type == IndicatorType::Blackhole;
    return isStone && std::isfinite(message.time) && IsBetween(message.level, 1, STRONGEST) ? nullptr : WRONG_NUMBER;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_BOMB& message) const {
    if (const Problem problem = CheckForm(payload, BOMB)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.bomb_timer = reader.Float();
    message.i_bID = reader.Int32();
    message.b_new = reader.Byte() == 1;
    if (!Sits(message.i_from) || !Sits(message.i_to)) return NOBODY;
    const bool isRight = std::isfinite(message.time) && std::isfinite(message.bomb_timer) && message.bomb_timer >= 0;
    return isRight && message.i_bID > 0 ? nullptr : WRONG_NUMBER;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_FLASK& message) const {
    if (const Problem problem = CheckForm(payload, FLASK)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.i_type = reader.Byte();
    message.i_stype = reader.Byte();
    if (!Sits(message.i_from) || !Sits(message.i_to)) return NOBODY;
    const bool isFlask = IsBetween(message.i_type, 0, 2) && IsBetween(message.i_stype, 0, 3);
    return isFlask && std::isfinite(message.time) ? nullptr : WRONG_NUMBER;
}

// --- JSON messages

MatchPayload MessageCodes::Write(const NetMessage_MSG& message) { return {TEXT, Json::Write(message)}; }

MatchPayload MessageCodes::Write(const NetMessage_SRV_REJOIN& message) { return {TEXT, Json::Write(message)}; }

namespace {

bool AreSound(const std::vector<GhostIDSync_Serialized>& syncs) {
    return std::ranges::all_of(syncs, [](const GhostIDSync_Serialized& entry) {
        GhostIDSync sync;
        return sync.Deserialize(entry) && IsSound(sync.sync);
    });
}

bool IsSound(const PlayerState& player) {
    const bool isCharacter = std::ranges::find(Chars::ids, player.s_cID) != Chars::ids.end();
    return isCharacter && !player.s_uID.empty() && IsBetween(player.i_index, 1, 4) && IsBetween(player.i_cLvl, 1, 3) &&
           std::isfinite(player.f_finish) && std::isfinite(player.f_idleTimer);
}

bool IsSound(const PassState& pass, const std::vector<PlayerState>& players) {
    const auto plays = [&players](const std::string& uID) {
        return std::ranges::find(players, uID, &PlayerState::s_uID) != players.end();
    };
    const bool isKind = IsBetween(static_cast<int>(pass.type), 0, static_cast<int>(PassState::Type::Flask_C)) &&
                        IsBetween(pass.i_stype, 0, 3);
    return isKind && std::isfinite(pass.timer) && plays(pass.s_from) && plays(pass.s_to);
}

}  // namespace

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_MSG& message) const {
    if (payload.i_kind != TEXT) return WRONG_KIND;
    if (!Json::Read(payload.s_bytes, message)) return WRONG_TEXT;
    return !message.host_ghost_syncs || AreSound(*message.host_ghost_syncs) ? nullptr : WRONG_TEXT;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_REJOIN& message) const {
    if (payload.i_kind != TEXT) return WRONG_KIND;
    if (!Json::Read(payload.s_bytes, message)) return WRONG_TEXT;
    const std::vector<PlayerState>& players = message.l_players;
    const bool isMatch =
        message.room && std::isfinite(message.room->f_startTime) && IsBetween(static_cast<int>(players.size()), 1, 4);
    const bool isSound =
        isMatch && AreSound(message.l_sync) &&
        std::ranges::all_of(players, [](const PlayerState& player) { return IsSound(player); }) &&
        std::ranges::all_of(message.room->l_pass, [&](const PassState& pass) { return IsSound(pass, players); }) &&
        std::ranges::all_of(message.room->l_bombs, [](const BombState& bomb) { return std::isfinite(bomb.f_timer); });
    return isSound ? nullptr : WRONG_TEXT;
}
