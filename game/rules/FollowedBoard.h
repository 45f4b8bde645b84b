#pragma once

#include "game/rules/GhostData.h"
#include "game/rules/TileMap.h"

#include <array>
#include <limits>
#include <optional>
#include <string>
#include <vector>

// A player's board in a match, as the server knows it: it follows the messages of whoever runs the board, by the same
// rules as the games of the others.
//
// The messages tell all slides, new tiles and landings in their order. What others do to the board (flasks, damaged
// stones, an exchange) reaches its player later than the server, and nobody else knows between which slides. Games tell
// it at once by a snapshot: one of these changes must lead from the known board to it.
class FollowedBoard {
public:
    struct Player {
        std::string s_character;
        int i_level = 1;
    };
    // What flies to a cell: a stone, or a bomb.
    struct Landing {
        Cell m_cell;
        int i_strength = 0;
        int i_bomb = 0;                                                             // 0: a stone
        double d_since = 0;                                                         // set by the referee
        static constexpr double EXCUSED = std::numeric_limits<double>::infinity();  // needn't be told
    };
    struct Flask {
        Cell m_cell;
        int i_type = 0, i_stype = 0;
        double d_since = 0;
    };
    // What the last slide allows its player to do to others.
    struct Earned {
        int i_skills = 0, i_throws = 0;
        int i_strength = 0;  // of thrown stones
        int i_damage = 0;    // to all stones
    };

    Earned m_earned;
    std::vector<Landing> l_landings;  // that haven't been told yet
    std::vector<Flask> l_flasks;
    int i_falls = 0;     // stones that have fallen on it by themselves
    int i_maxFalls = 0;  // can have fallen by now
    int i_explosions = 0;
    int i_damage = 0;  // that others may have done to its stones by Quiller's skill

    void Begin(const Player& player);  // empty
    bool IsEmpty() const { return m_tiles.Count() == 0; }
    // It changes without messages, so the next snapshot can't be checked.
    void Forget() { b_isKnown = false; }
    // Returns false if the message can't be true.
    bool Follow(const GhostData& data);
    // Whether something that has landed should have been told long ago. Call it every second.
    bool IsOverdue(double now);
    static constexpr double MAX_OMISSION = 15;  // seconds

    std::optional<GhostSync> Snapshot() const;  // nothing if it isn't known
    bool IsAwaited(Cell cell) const;            // whether something flies there
    bool TakeBomb(int bomb);                    // passed on; false if it isn't here
    static void Exchange(FollowedBoard& caster, FollowedBoard& other);

private:
    using Levels = std::array<int8_t, GhostSync::CELLS>;

    Levels Now() const;
    void Show(const GhostSync& sync);
    bool Explains(const Levels& told);
    bool HasLanded(const Flask& flask, const Levels& told) const;
    bool IsDamaged(const Levels& told);
    bool Change(const GhostEvent& change);
    bool Slide(const GhostEvent& change);
    void Earn(MoveArg& arg);
    bool Place(const CreateEventInfo& info);
    bool Remove(Cell cell, int level);
    bool TakeLanding(Cell cell, int strength, int bomb);
    bool Fall(const Tile& there);

    Player m_player;
    TileMap m_board;
    TileInstances m_tiles;
    bool b_isKnown = false;
    int i_holeCharge = 0;            // Mirelle's
    std::vector<Levels> l_history;   // the last boards, the newest last
    std::vector<Levels> l_received;  // those that an exchange may have brought
    double d_exchanged = 0;
    int i_hits = 0;  // falls that hit a stone or diamond, which costs no further cell
    double d_expectedHits = 0;
};
