#pragma once

#include "game/rules/ChangeRecords.h"

#include <optional>
#include <string_view>

// What happened on a board of a match, as its owner's client tells the others: a change, a snapshot of the board
// before it, or both. A snapshot counts first.

// One change of a board.
struct GhostEvent {
    enum class Type { NONE, MOVE, REWIND, REMOVE, RENEW, UPGRADE, SHUFFLE, RETRY, FINISH, REMOVE_STONE };

    struct _mv {
        MoveDirection dir = MoveDirection::UP;
    };
    struct _rw {};
    struct _rm {
        int x = 0, y = 0;
    };
    struct _rs {
        int x = 0, y = 0;
    };
    struct _rn {};
    struct _rp {};
    struct _ug {
        int x = 0, y = 0;
    };
    struct _sf {
        GhostSync f, t;
    };

    std::optional<_mv> mv{};  // a slide; cr then holds what it created
    std::optional<_rw> rw{};  // one step undone
    std::optional<_rm> rm{};  // a tile removed
    std::optional<_rs> rs{};  // a stone removed
    std::optional<_rn> rn{};  // everything up to level 2 removed
    std::optional<_rp> rp{};  // stays at home, as does sf
    std::optional<_ug> ug{};  // one level up
    std::optional<_sf> sf{};
    std::optional<CreateEvent> cr{};
    bool retry = false;
    bool finish = false;

    // Bytes of the whole record stay below 256 up to its last marker, so a change holds no more new tiles than this.
    static constexpr size_t MOST_CREATES = 23, MOST_CREATES_WITH_SYNC = 7;

    std::string ToString() const;
};

struct GhostData {
    float t = 0;    // match time of the sender
    int index = 0;  // whose board: a seat; 0: nobody's
    std::optional<GhostEvent> ev;
    std::optional<GhostSync> sync;

    void Serialize(std::string& bytes, bool includeSync = true) const;  // appends
    // False, and nothing to be used, for what can't come from Serialize. Cells are checked against the largest
    // board only.
    bool Deserialize(std::string_view bytes);

    std::string ToString() const;
};
