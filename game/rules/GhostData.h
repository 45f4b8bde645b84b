#pragma once

#include "game/rules/ChangeRecords.h"

#include <optional>
#include <string_view>

// A message about a board, sent by the client that runs it: a change, a snapshot of the board before it, or both. The
// snapshot is applied first.
//
// The messages tell everything that happens to a board, in its order: whoever follows them has the same board.

// A change of a board.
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
    struct _fl {
        int type = 0, stype = 0;  // 1 and 2: B and C (flasks A change nothing); 0 to 3
        int x = 0, y = 0;
        int from = 0;  // the thrower's seat
    };

    std::optional<_mv> mv{};  // slide; cr contains the new tiles
    std::optional<_rw> rw{};  // undo
    std::optional<_rm> rm{};  // removed tile
    std::optional<_rs> rs{};  // removed stone
    std::optional<_rn> rn{};  // removed all tiles up to level 2
    std::optional<_rp> rp{};  // never sent, like sf
    std::optional<_ug> ug{};  // upgraded tile
    std::optional<_sf> sf{};
    std::optional<CreateEvent> cr{};
    std::optional<_fl> fl{};  // flask that has landed
    int damage = 0;           // to all stones, by the merges of others while Quiller's skill is active
    bool retry = false;
    bool finish = false;

    // Markers are single bytes, which limits the number of new tiles in a change.
    static constexpr size_t MAX_CREATES = 23, MAX_CREATES_WITH_SYNC = 7;

    std::string ToString() const;
};

struct GhostData {
    float t = 0;    // the sender's match time
    int index = 0;  // seat of the board's owner; 0: none
    std::optional<GhostEvent> ev;
    std::optional<GhostSync> sync;

    void Serialize(std::string& bytes, bool includeSync = true) const;  // appends
    // Returns false for invalid data; the result must not be used then. Cells are only checked against the largest
    // board.
    bool Deserialize(std::string_view bytes);

    std::string ToString() const;
};
