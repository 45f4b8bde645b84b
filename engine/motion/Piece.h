#pragma once

#include "engine/motion/Timeline.h"

#include <string>

// The inner side of timelines: pieces from a pool, and the player that walks them. Nobody outside
// engine/motion needs this.
namespace Motion {

enum class PieceKind : uint8_t { Call, Tween, Sequence };

// One pass of the parent takes a piece through these once.
enum class Phase : uint8_t {
    Waiting,
    Running,
    Ended,  // a tween that showed its last value and has its completion call ahead
    Done,
};

// What starts anew each time a piece is taken from the pool.
struct PieceState {
    PieceKind m_kind = PieceKind::Call;
    Phase m_phase = Phase::Waiting;
    LoopKind m_loopKind = LoopKind::Restart;
    Ease m_ease = DEFAULT_EASE;
    bool b_hasCurve = false;
    bool b_isReversed = false;  // runs from its end to its start in this pass of the parent
    bool b_hasFrom = false;     // the sampler knows where the value began
    bool b_isUnscaled = false;
    bool b_isPaused = false;
    bool b_hasStepped = false;  // closed for further pieces
    bool b_isAlive = false;
    bool b_isMarked = false;  // ran when everything was asked to complete
    int i_loops = 1;
    int i_pass = 0;
    int i_sinceFrame = 0;  // gains time only in other frames
    int i_busy = 0;        // walks of it on the stack: not to be used again yet
    int i_orders = 0;      // grows with each order from outside; a walk that sees it change stops

    double d_at = 0;  // begin within one pass of the parent
    double d_delay = 0;
    double d_duration = 0;  // of one pass
    double d_position = 0;  // only of those that run by themselves
    double d_lastAt = 0;    // where the piece that was added last begins

    Piece* m_parent = nullptr;
    Piece* m_first = nullptr;  // pieces in the order in which they were added
    Piece* m_last = nullptr;
    Piece* m_next = nullptr;  // beside it in the parent, or in the free list
    Piece* m_previous = nullptr;
    int i_index = -1;  // among those that run by themselves

    Ref<const Tracked> m_target;
    Ref<const Tracked> m_idObject;
};

struct Piece : PieceState {
    uint32_t i_generation = 0;
    Sampler m_sample;
    MotionCall m_onStart;  // of a call: the call itself
    MotionCall m_onUpdate;
    MotionCall m_onComplete;
    std::string s_id;  // this and the curve keep their storage from use to use
    Curve m_curve{std::vector<Curve::Key>{}};

    double PlayedSeconds() const;  // all passes, without the delay
    double Length() const { return d_delay + PlayedSeconds(); }
    double Lead() const { return b_isReversed ? 0 : d_delay; }
    bool IsPassReversed() const;
    double BeginIn(const Piece& parent) const;  // within the parent's present pass
    float FactorAt(double local) const;         // eased
};

// Within a microsecond counts as reached: rounding must never cost a frame.
constexpr double TOLERANCE = 1e-6;

// --- the pool
Piece& Take(PieceKind kind);  // alive, on its own
void Release(Piece& piece);   // handles read none at once; its memory waits for walks to end
void Recycle(Piece& piece);   // only for walks that held it
void Reserve(int pieces);

// --- those that run by themselves
void Attach(Piece& piece);
void Detach(Piece& piece);

// --- orders, safe from within any callback
void Pause(Piece& piece);
void Play(Piece& piece);
void CompleteNow(Piece& piece);
void MoveTo(Piece& piece, double seconds);

}  // namespace Motion
