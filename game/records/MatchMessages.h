#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>

// What the players of a match send each other, and who may send it. Games and server share these lists.
//
// To add a message, add its code to NetMessageType: without a row in RuleOf, the development build fails. Then add its
// fields to game/rules/Messages.h, a Write and a Read to MessageCodes, and a line to MatchMessenger::Dispatch. If it
// harms other players, game/rules/Referee.cpp must know what the rules demand before it.

enum class NetMessageType : uint8_t {
    MSG,
    SYNC,
    START,
    ELM_START,
    ELM_STAGE,
    ELM_END,
    SKILL,
    PATTERN,
    SRV_START,
    SRV_PASS_STONE,
    SRV_PASS_BOMB,
    SRV_FINISH,
    SRV_CHAR,
    SRV_REJOIN,
    SRV_RESTART,
    SRV_VOTE_RESTART,
    SRV_PASS_FLASK,
};
constexpr uint8_t OLDER_MATCHES_CODE = 32;  // the code of all messages of game/older/, which anybody may send

// Seconds by which the time in a message may differ from the receiver's clock. A larger difference means that the
// sender's clock is wrong.
constexpr int MAX_MESSAGE_DELAY = 10;

// The content of a message. Kind 0 is text, and the others are binary records.
struct MatchPayload {
    uint8_t i_kind = 0;
    std::string s_bytes;
};

// The form of a message's content.
struct MatchRecord {
    enum Kind : uint8_t {
        TEXT = 0,
        FLASK = 237,
        BOARD = 238,
        START = 239,
        STONE = 240,
        BOMB = 241,
        FINISH = 242,
        CHARACTER = 243,
        SKILL = 244,
    };
    static constexpr int NO_SEAT = -1;

    size_t i_minLength, i_maxLength;  // bytes
    int i_seatOffset = NO_SEAT;       // offset of the byte with the sender's seat

    size_t SeatOffset() const { return static_cast<size_t>(i_seatOffset); }
    bool HasLength(size_t length) const { return length >= i_minLength && length <= i_maxLength; }
    static constexpr std::optional<MatchRecord> Find(uint8_t kind);  // nothing if unknown
};

constexpr std::optional<MatchRecord> MatchRecord::Find(uint8_t kind) {
    switch (static_cast<Kind>(kind)) {
        case TEXT: return MatchRecord{0, std::numeric_limits<size_t>::max()};
        case FLASK: return MatchRecord{12, 12, 4};
        case BOARD: return MatchRecord{7, 10000, 4};
        case START: return MatchRecord{4, 4};
        case STONE: return MatchRecord{13, 13, 4};
        case BOMB: return MatchRecord{19, 19, 4};
        case FINISH: return MatchRecord{6, 6, 0};
        case CHARACTER: return MatchRecord{2, 2, 0};
        case SKILL: return MatchRecord{3, 8, 0};
    }
    return {};
}

struct MatchRule {
    enum Sender {
        NOBODY,
        ANYBODY,
        MASTER,
        SEAT,    // the player of the seat named in the record; the master for computer players and players who left
        ONESELF  // the text must be the sender's user ID
    };
    Sender m_sender = NOBODY;
    MatchRecord::Kind m_kind = MatchRecord::TEXT;
};

constexpr MatchRule RuleOf(NetMessageType type) {
    using enum NetMessageType;
    switch (type) {
        case MSG: return {MatchRule::ANYBODY, MatchRecord::TEXT};  // chat
        case SYNC: return {MatchRule::SEAT, MatchRecord::BOARD};   // changes on a board
        case START:
        case ELM_START:
        case ELM_STAGE:
        case ELM_END:
        case PATTERN: return {};  // no longer used
        case SKILL: return {MatchRule::SEAT, MatchRecord::SKILL};
        case SRV_START: return {MatchRule::MASTER, MatchRecord::START};
        case SRV_PASS_STONE: return {MatchRule::SEAT, MatchRecord::STONE};
        case SRV_PASS_BOMB: return {MatchRule::SEAT, MatchRecord::BOMB};
        case SRV_FINISH: return {MatchRule::SEAT, MatchRecord::FINISH};
        case SRV_CHAR: return {MatchRule::SEAT, MatchRecord::CHARACTER};
        case SRV_REJOIN: return {MatchRule::MASTER, MatchRecord::TEXT};  // the match's state, for a returning player
        case SRV_RESTART: return {MatchRule::MASTER, MatchRecord::START};
        case SRV_VOTE_RESTART: return {MatchRule::ONESELF, MatchRecord::TEXT};
        case SRV_PASS_FLASK: return {MatchRule::SEAT, MatchRecord::FLASK};
    }
    return {};
}
