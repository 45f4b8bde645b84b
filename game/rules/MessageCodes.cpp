#include "game/rules/MessageCodes.h"

#include "engine/base/Bytes.h"
#include "engine/data/Json.h"
#include "game/records/Chars.h"
#include "game/records/MatchMessages.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/MatchPlayers.h"
#include "game/rules/TileMap.h"
#include "game/rules/tuning/DebugSettings.h"

#include <cmath>

namespace {

using MatchPlayers::IsBetween;
using enum MatchRecord::Kind;

constexpr MessageCodes::Problem WRONG_KIND = "wrong kind of record";
constexpr MessageCodes::Problem WRONG_LENGTH = "invalid length";
constexpr MessageCodes::Problem EMPTY_SEAT = "no player has this seat";
constexpr MessageCodes::Problem WRONG_NUMBER = "number out of range";
constexpr MessageCodes::Problem WRONG_TEXT = "invalid text";
constexpr MessageCodes::Problem WRONG_CHARACTER = "the character can't do that";

constexpr int MAX_BOMB_ID = 4000;         // four players count 1000 each (MatchPlayers.cpp)
constexpr float MAX_FUSE_SECONDS = 60;    // seconds; bombs explode earlier
constexpr float MAX_FLIGHT_SECONDS = 10;  // seconds before or after the start
constexpr int MAX_CHARGE = 1000;          // moves since a bomb was passed on

// Stronger stones become diamonds.
bool IsValidStrength(int points) { return IsBetween(points, 1, DebugSettings::Instance().i_surv_stone2dia_lvl - 1); }

MessageCodes::Problem CheckFormat(const MatchPayload& payload, MatchRecord::Kind kind) {
    if (payload.i_kind != kind) return WRONG_KIND;
    return MatchRecord::Find(kind)->HasLength(payload.s_bytes.size()) ? nullptr : WRONG_LENGTH;
}

template <class Write>
MatchPayload MakePayload(MatchRecord::Kind kind, Write write) {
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

bool IsValidOwner(int seat) { return IsBetween(seat, 0, 4); }

bool IsValidTile(int level, int bID) {
    if (level == Tile::LEVEL_BOMB) return IsBetween(bID, 1, MAX_BOMB_ID);
    return level >= 0 || level == Tile::LEVEL_DIAMOND || IsValidStrength(-level);
}

bool IsValid(const GhostSync& sync) {
    constexpr int NO_OWNER_BYTE = 255;
    for (size_t i = 0; i < GhostSync::CELLS; ++i) {
        if (sync.lvls[i] == GhostSync::NO_CELL) continue;
        const bool hasID = !sync.ids[i].empty();
        if (hasID != (sync.lvls[i] != 0) || !IsValidTile(sync.lvls[i], sync.bids[i])) return false;
        if (hasID && sync.belong[i] != NO_OWNER_BYTE && !IsValidOwner(sync.belong[i])) return false;
    }
    return true;
}

bool IsValid(const CreateEventInfo& info) {
    return IsValidOwner(info.belong) && IsValidTile(info.level, info.bID) &&
           (info.level == Tile::LEVEL_BOMB) == (info.bID > 0);
}

bool IsValid(const GhostData& data) {
    if (!std::isfinite(data.t) || (data.sync && !IsValid(*data.sync))) return false;
    return !data.ev || !data.ev->cr ||
           std::ranges::all_of(data.ev->cr->l_creates, [](const CreateEventInfo& info) { return IsValid(info); });
}

}  // namespace

// --- Players

const PlayerState* MessageCodes::PlayerAt(int seat) const {
    const auto found = std::ranges::find_if(l_players, [seat](const auto& player) { return player->i_index == seat; });
    return found == l_players.end() || seat == 0 ? nullptr : found->get();
}

int MessageCodes::SeatOf(const std::string& uID) const {
    const auto found = std::ranges::find_if(l_players, [&uID](const auto& player) { return player->s_uID == uID; });
    return found == l_players.end() ? 0 : (*found)->i_index;
}

bool MessageCodes::FindID(int seat, std::string& uID) const {
    const PlayerState* player = PlayerAt(seat);
    if (player) uID = player->s_uID;
    return player != nullptr;
}

bool MessageCodes::HasCharacter(int seat, std::string_view cID) const {
    const PlayerState* player = PlayerAt(seat);
    return player && player->s_cID == cID;
}

// --- Boards

MatchPayload MessageCodes::Write(const NetMessage_SYNC& message) {
    MatchPayload payload{BOARD, {}};
    message.ghostData.Serialize(payload.s_bytes);
    return payload;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SYNC& message) const {
    if (const Problem problem = CheckFormat(payload, BOARD)) return problem;
    if (!message.ghostData.Deserialize(payload.s_bytes)) return "no record of a board";
    if (!IsValid(message.ghostData)) return WRONG_NUMBER;
    return IsSeatTaken(message.ghostData.index) ? nullptr : EMPTY_SEAT;
}

// --- Skills and characters

MatchPayload MessageCodes::Write(const NetMessage_SKILL& message) const {
    constexpr size_t MAX_PLAYERS = 5;
    return MakePayload(SKILL, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.uID));
        writer.Byte(Skill::ToIndex(message.ID));
        writer.Byte(message.lvl);
        for (size_t i = 0; i < std::min(message.players.size(), MAX_PLAYERS); ++i) writer.Byte(message.players[i]);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SKILL& message) const {
    if (const Problem problem = CheckFormat(payload, SKILL)) return problem;
    ByteReader reader(payload.s_bytes);
    const int seat = reader.Byte();
    if (!FindID(seat, message.uID)) return EMPTY_SEAT;
    message.ID = Skill::ToID(reader.Byte());
    message.lvl = reader.Byte();
    if (message.ID.empty() || message.lvl != Skill::LEVEL) return WRONG_NUMBER;
    if (message.ID != Character::SkillOf(PlayerAt(seat)->s_cID)) return WRONG_CHARACTER;
    message.players.clear();
    while (reader.Left() > 0) {
        message.players.push_back(reader.Byte());
        if (!IsSeatTaken(message.players.back())) return EMPTY_SEAT;
    }
    return nullptr;
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_CHAR& message) const {
    return MakePayload(CHARACTER, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.uID));
        writer.Byte(Chars::ToIndex(message.cID));
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_CHAR& message) const {
    if (const Problem problem = CheckFormat(payload, CHARACTER)) return problem;
    ByteReader reader(payload.s_bytes);
    if (!FindID(reader.Byte(), message.uID)) return EMPTY_SEAT;
    const int character = reader.Byte();
    message.cID = Chars::ToID(character);
    return IsBetween(character, 1, static_cast<int>(Chars::ids.size())) ? nullptr : WRONG_NUMBER;
}

// --- Start and finish

MatchPayload MessageCodes::Write(const NetMessage_SRV_FINISH& message) const {
    return MakePayload(FINISH, [&](ByteWriter& writer) {
        writer.Byte(SeatOf(message.ID));
        writer.Float(message.f_time);
        writer.Byte(message.b_win ? 1 : 0);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_FINISH& message) const {
    if (const Problem problem = CheckFormat(payload, FINISH)) return problem;
    ByteReader reader(payload.s_bytes);
    if (!FindID(reader.Byte(), message.ID)) return EMPTY_SEAT;
    message.f_time = reader.Float();
    message.b_win = reader.Byte() == 1;
    return std::isfinite(message.f_time) && message.f_time >= 0 ? nullptr : WRONG_NUMBER;
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_START& message) {
    return MakePayload(START, [&](ByteWriter& writer) { writer.Float(message.time); });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_START& message) const {
    if (const Problem problem = CheckFormat(payload, START)) return problem;
    message.time = ByteReader(payload.s_bytes).Float();
    return std::isfinite(message.time) ? nullptr : WRONG_NUMBER;
}

// --- Objects passed between boards

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_STONE& message) {
    return MakePayload(STONE, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Byte(message.level);
        writer.Byte(message.belong);
        writer.Byte(static_cast<int>(message.type));
    });
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_BOMB& message) {
    return MakePayload(BOMB, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Float(message.bomb_timer);
        writer.Int32(message.i_bID);
        writer.Byte(message.b_new ? 1 : 0);
    });
}

MatchPayload MessageCodes::Write(const NetMessage_SRV_PASS_FLASK& message) {
    return MakePayload(FLASK, [&](ByteWriter& writer) {
        WritePass(writer, message);
        writer.Byte(message.i_type);
        writer.Byte(message.i_stype);
    });
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_STONE& message) const {
    if (const Problem problem = CheckFormat(payload, STONE)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.level = reader.Byte();
    message.belong = reader.Byte();
    message.type = static_cast<IndicatorType>(reader.Byte());
    if (!IsSeatTaken(message.i_from) || !IsSeatTaken(message.i_to) || message.belong != message.i_from)
        return EMPTY_SEAT;
    const bool isStone = message.type == IndicatorType::Stone, isHole = message.type == IndicatorType::Blackhole;
    if (!(isStone || isHole) || !std::isfinite(message.time) || !IsValidStrength(message.level)) return WRONG_NUMBER;
    return HasCharacter(message.i_from, isHole ? Chars::mirelle : Chars::hathren) ? nullptr : WRONG_CHARACTER;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_BOMB& message) const {
    if (const Problem problem = CheckFormat(payload, BOMB)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.bomb_timer = reader.Float();
    message.i_bID = reader.Int32();
    message.b_new = reader.Byte() == 1;
    if (!IsSeatTaken(message.i_from) || !IsSeatTaken(message.i_to)) return EMPTY_SEAT;
    const bool isRight = std::isfinite(message.time) && IsBetween(message.bomb_timer, 0, MAX_FUSE_SECONDS);
    if (!isRight || !IsBetween(message.i_bID, 1, MAX_BOMB_ID)) return WRONG_NUMBER;
    const int maker = GameUtilsBase::Bomb2Index(message.i_bID);
    if (message.b_new && maker != message.i_from) return EMPTY_SEAT;
    return HasCharacter(maker, Chars::renkin) ? nullptr : WRONG_CHARACTER;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_PASS_FLASK& message) const {
    if (const Problem problem = CheckFormat(payload, FLASK)) return problem;
    ByteReader reader(payload.s_bytes);
    ReadPass(reader, message);
    message.i_type = reader.Byte();
    message.i_stype = reader.Byte();
    if (!IsSeatTaken(message.i_from) || !IsSeatTaken(message.i_to)) return EMPTY_SEAT;
    const bool isFlask = IsBetween(message.i_type, 0, 2) && IsBetween(message.i_stype, 0, 3);
    if (!isFlask || !std::isfinite(message.time)) return WRONG_NUMBER;
    return HasCharacter(message.i_from, Chars::baszel) ? nullptr : WRONG_CHARACTER;
}

// --- JSON messages

MatchPayload MessageCodes::Write(const NetMessage_MSG& message) { return {TEXT, Json::Write(message)}; }

MatchPayload MessageCodes::Write(const NetMessage_SRV_REJOIN& message) { return {TEXT, Json::Write(message)}; }

namespace {

bool AreValid(const std::vector<GhostIDSync_Serialized>& syncs) {
    return std::ranges::all_of(syncs, [](const GhostIDSync_Serialized& entry) {
        GhostIDSync sync;
        return sync.Deserialize(entry) && IsValid(sync.sync);
    });
}

// Boards differ in size, so landing checks the cells again.
bool IsValid(const PassState& pass, const std::vector<PlayerState>& players) {
    const auto plays = [&players](const std::string& uID) {
        return std::ranges::find(players, uID, &PlayerState::s_uID) != players.end();
    };
    const auto isCell = [](int x, int y) {
        return IsBetween(x, 0, TileMap::MAX_SIDE - 1) && IsBetween(y, 0, TileMap::MAX_SIDE - 1);
    };
    using Type = PassState::Type;
    const bool isKind =
        IsBetween(static_cast<int>(pass.type), 0, static_cast<int>(Type::Flask_C)) && IsBetween(pass.i_stype, 0, 3);
    const bool isThing = pass.type == Type::Stone  ? IsValidStrength(pass.level)
                         : pass.type == Type::Bomb ? IsBetween(pass.s_bID, 1, MAX_BOMB_ID)
                                                   : true;
    return isKind && isThing && IsValidOwner(pass.belong) &&
           IsBetween(pass.timer, -MAX_FLIGHT_SECONDS, MAX_FLIGHT_SECONDS) && isCell(pass.x_from, pass.y_from) &&
           isCell(pass.x_to, pass.y_to) && plays(pass.s_from) && plays(pass.s_to);
}

bool IsValid(const BombState& bomb) {
    return IsBetween(bomb.i_bID, 1, MAX_BOMB_ID) && IsBetween(bomb.f_timer, 0, MAX_FUSE_SECONDS) &&
           IsBetween(bomb.i_charge, 0, MAX_CHARGE);
}

}  // namespace

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_MSG& message) const {
    if (payload.i_kind != TEXT) return WRONG_KIND;
    const auto read = Json::ReadForeign<NetMessage_MSG>(payload.s_bytes);
    if (!read) return WRONG_TEXT;
    message = *read;
    return !message.host_ghost_syncs || AreValid(*message.host_ghost_syncs) ? nullptr : WRONG_TEXT;
}

MessageCodes::Problem MessageCodes::Read(const MatchPayload& payload, NetMessage_SRV_REJOIN& message) const {
    if (payload.i_kind != TEXT) return WRONG_KIND;
    const auto read = Json::ReadForeign<NetMessage_SRV_REJOIN>(payload.s_bytes);
    if (!read) return WRONG_TEXT;
    message = *read;
    const std::vector<PlayerState>& players = message.l_players;
    const bool isMatch =
        message.room && std::isfinite(message.room->f_startTime) && IsBetween(static_cast<int>(players.size()), 1, 4);
    const auto isAlone = [&players](const PlayerState& player) {
        return std::ranges::count(players, player.i_index, &PlayerState::i_index) == 1;
    };
    const bool isSound =
        isMatch && std::ranges::all_of(players, isAlone) && AreValid(message.l_sync) &&
        std::ranges::all_of(players,
                            [](const auto& player) { return MatchPlayers::IsValid(player) && player.i_index > 0; }) &&
        std::ranges::all_of(message.room->l_pass, [&](const auto& pass) { return IsValid(pass, players); }) &&
        std::ranges::all_of(message.room->l_bombs, [](const auto& bomb) { return IsValid(bomb); });
    return isSound ? nullptr : WRONG_TEXT;
}
