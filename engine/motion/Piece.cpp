/*
 * Keeps the pool of pieces and does the time arithmetic of a single piece. Acquire takes pieces
 * from a free list linked through m_next; when it is empty, the pool grows by a deque element,
 * which never changes its address. Release ends a piece for its handles at once, while Recycle
 * resets it with its children and returns them to the list.
 */
#include "engine/motion/Piece.h"

#include <deque>
#include <limits>

namespace Motion {
namespace {

// Never freed, because handles may be read during static destruction.
std::deque<Piece>& Pool() {
    static auto* pool = new std::deque<Piece>;
    return *pool;
}

Piece* m_firstFree = nullptr;

void AddToPool(Piece& piece) {
    piece.m_next = m_firstFree;
    m_firstFree = &piece;
}

float ApplyEase(Ease ease, float factor) {
    const float rest = 1 - factor;
    switch (ease) {
        case Ease::Linear: return factor;
        case Ease::QuadOut: return 1 - rest * rest;
        case Ease::CubicOut: return 1 - rest * rest * rest;
    }
    return factor;
}

// i_generation lies outside PieceState, so the reset in Recycle doesn't turn it back.
void InvalidateHandles(Piece& piece) {
    piece.b_isAlive = false;
    ++piece.i_generation;
    for (Piece* child = piece.m_first; child; child = child->m_next) InvalidateHandles(*child);
}

}  // namespace

double Piece::PlayDuration() const {
    if (i_loops != ENDLESS) return d_duration * i_loops;
    // An endless loop without duration would never finish a step.
    return d_duration > TOLERANCE ? std::numeric_limits<double>::infinity() : 0;
}

// A reversed piece counts its passes from the last one: with 2 loops back and forth, i_pass 0 is
// pass 1, which goes back, and the two reversals cancel out.
bool Piece::IsPassReversed() const {
    const int pass = b_isReversed ? i_loops - 1 - i_pass : i_pass;
    const bool goesBack = m_loopKind == LoopKind::BackAndForth && pass % 2 == 1;
    return goesBack != b_isReversed;
}

// In a reversed parent of 10 seconds, a piece of 3 seconds that starts at 2 starts at 10 - 2 - 3 =
// 5.
double Piece::StartTimeIn(const Piece& parent) const {
    return b_isReversed ? parent.d_duration - d_startTime - TotalDuration() : d_startTime;
}

float Piece::FactorAt(double local) const {
    const double played = PlayDuration();
    double passed = std::clamp(local - LeadingDelay(), 0.0, played);
    if (b_isReversed) passed = played - passed;

    double pass = b_isReversed ? 0 : i_loops - 1;
    double factor = b_isReversed ? 0 : 1;
    if (d_duration > 0) {
        pass = std::floor(passed / d_duration);
        factor = passed / d_duration - pass;
    }
    // At the end of 2 passes the division gives pass 2 with factor 0, which becomes pass 1 with
    // factor 1.
    if (i_loops != ENDLESS && pass >= i_loops) {
        pass = i_loops - 1;
        factor = 1;
    }
    if (m_loopKind == LoopKind::BackAndForth && std::fmod(pass, 2) == 1) factor = 1 - factor;
    const auto raw = static_cast<float>(factor);
    return b_hasCurve ? m_curve.At(raw) : ApplyEase(m_ease, raw);
}

void Reserve(int pieces) {
    while (static_cast<int>(Pool().size()) < pieces) AddToPool(Pool().emplace_back());
}

Piece& Acquire(PieceKind kind) {
    if (!m_firstFree) AddToPool(Pool().emplace_back());
    Piece& piece = *m_firstFree;
    m_firstFree = piece.m_next;
    piece.m_next = nullptr;
    piece.m_kind = kind;
    piece.b_isAlive = true;
    return piece;
}

void Recycle(Piece& piece) {
    for (Piece* child = piece.m_first; child;) {
        // Read before the child is recycled, which links its m_next into the free list.
        Piece* next = child->m_next;
        Recycle(*child);
        child = next;
    }
    piece.m_sample.Clear();
    piece.m_onStart.Clear();
    piece.m_onUpdate.Clear();
    piece.m_onComplete.Clear();
    piece.s_id.clear();
    static_cast<PieceState&>(piece) = {};
    AddToPool(piece);
}

void Release(Piece& piece) {
    Detach(piece);
    InvalidateHandles(piece);
    // Otherwise the last LoopGuard on the piece recycles it.
    if (piece.i_activeLoops == 0) Recycle(piece);
}

}  // namespace Motion
