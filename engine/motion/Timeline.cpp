#include "engine/motion/Timeline.h"

#include "engine/base/Log.h"
#include "engine/motion/Piece.h"

using Motion::Piece;
using Motion::PieceKind;

namespace {

double ValidSeconds(double seconds) { return std::isfinite(seconds) && seconds > 0 ? seconds : 0; }

// Commands affect only top-level timelines.
Piece* TopLevel(Piece* piece) {
    if (!piece) return nullptr;
    if (!Ensure(!piece->m_parent, "timelines: an appended one obeys its parent alone")) piece = nullptr;
    return piece;
}

// The length can't change once a parent or a step has used it.
Piece* Editable(Piece* piece) {
    if (!TopLevel(piece)) return nullptr;
    if (!Ensure(!piece->b_hasStepped, "timelines: it has begun, too late to build on")) return nullptr;
    return piece;
}

bool CanAdd(const Piece& parent, const Piece& child) {
    return Ensure(&parent != &child, "timelines: a sequence cannot hold itself") &&
           Ensure(!child.m_parent, "timelines: it has a parent already") &&
           Ensure(!child.b_hasStepped, "timelines: it has begun, too late to append");
}

void AddChild(Piece& parent, Piece& child, double at) {
    if (child.i_loops == ENDLESS) {
        Log::Warning("timelines: endless within a sequence, runs once");
        child.i_loops = 1;
    }
    Motion::Detach(child);
    child.b_isPaused = false;
    child.d_startTime = ValidSeconds(at);
    child.m_parent = &parent;
    child.m_previous = parent.m_last;
    (parent.m_last ? parent.m_last->m_next : parent.m_first) = &child;
    parent.m_last = &child;
    parent.d_lastStartTime = child.d_startTime;
    parent.d_duration = std::max(parent.d_duration, child.d_startTime + child.TotalDuration());
}

// A piece that can't be added must not run on its own.
void Add(Piece* parent, Piece* child, double at) {
    if (!child) {
        if (parent) parent->d_lastStartTime = ValidSeconds(at);
        return;
    }
    if (!parent) {
        if (!child->m_parent && !child->b_hasStepped) Motion::Release(*child);
        return;
    }
    if (CanAdd(*parent, *child)) AddChild(*parent, *child, at);
}

void AddCall(Piece* parent, MotionCall call, double at) {
    if (!parent) return;
    Piece& piece = Motion::Acquire(PieceKind::Call);
    piece.m_onStart = std::move(call);
    AddChild(*parent, piece, at);
}

}  // namespace

// --- handles

Timeline::Timeline(Piece* piece) : m_piece(piece), i_generation(piece->i_generation) {}

Piece* Timeline::Get() const { return m_piece && m_piece->i_generation == i_generation ? m_piece : nullptr; }

bool Timeline::IsActive() const { return Get(); }
bool Timeline::IsPlaying() const {
    const Piece* piece = Get();
    return piece && !piece->b_isPaused;
}
double Timeline::Duration() const {
    const Piece* piece = Get();
    return piece ? piece->TotalDuration() : 0;
}
double Timeline::Position() const {
    const Piece* piece = Get();
    return piece ? piece->d_position : 0;
}

void Timeline::Pause() const {
    if (Piece* piece = TopLevel(Get())) Motion::Pause(*piece);
}
void Timeline::Play() const {
    if (Piece* piece = TopLevel(Get())) Motion::Play(*piece);
}
void Timeline::GoTo(double seconds) const {
    if (Piece* piece = TopLevel(Get())) Motion::GoTo(*piece, seconds);
}
void Timeline::Complete() const {
    if (Piece* piece = TopLevel(Get())) Motion::CompleteNow(*piece);
}
void Timeline::Kill() const {
    if (Piece* piece = TopLevel(Get())) Motion::Release(*piece);
}

// --- settings

void Timeline::PutId(std::string_view id) const {
    if (Piece* piece = Get()) piece->s_id = id;
}
void Timeline::PutId(const Tracked* id) const {
    if (Piece* piece = Get()) piece->m_idObject = id;
}
void Timeline::PutTarget(const Tracked* target) const {
    if (Piece* piece = Get()) piece->m_target = target;
}
void Timeline::PutDelay(double seconds) const {
    if (Piece* piece = Editable(Get())) piece->d_delay = ValidSeconds(seconds);
}
void Timeline::PutLoops(int count, LoopKind kind) const {
    Piece* piece = Editable(Get());
    if (!piece) return;
    piece->i_loops = count < 0 ? ENDLESS : std::max(count, 1);
    piece->m_loopKind = kind;
}
void Timeline::PutUnscaled(bool unscaled) const {
    if (Piece* piece = Editable(Get())) piece->b_isUnscaled = unscaled;
}
void Timeline::PutOnStart(MotionCall call) const {
    if (Piece* piece = Get()) piece->m_onStart = std::move(call);
}
void Timeline::PutOnUpdate(MotionCall call) const {
    if (Piece* piece = Get()) piece->m_onUpdate = std::move(call);
}
void Timeline::PutOnComplete(MotionCall call) const {
    if (Piece* piece = Get()) piece->m_onComplete = std::move(call);
}

// --- tweens

Tween Tween::Make(double seconds, Motion::Sampler sampler) {
    Piece& piece = Motion::Acquire(PieceKind::Tween);
    piece.d_duration = ValidSeconds(seconds);
    piece.m_sample = std::move(sampler);
    Motion::Attach(piece);
    return Tween(&piece);
}

Tween Tween::SetEase(Ease ease) {
    if (Piece* piece = Get()) {
        piece->m_ease = ease;
        piece->b_hasCurve = false;
    }
    return *this;
}

Tween Tween::SetEase(const Curve& curve) {
    if (Piece* piece = Get()) {
        piece->m_curve = curve;
        piece->b_hasCurve = true;
    }
    return *this;
}

// --- sequences

Sequence Sequence::Make() {
    Piece& piece = Motion::Acquire(PieceKind::Sequence);
    Motion::Attach(piece);
    return Sequence(&piece);
}

void Sequence::MakeIfNone() {
    if (!m_piece) *this = Make();
}

Piece* Sequence::Open() {
    MakeIfNone();
    return Editable(Get());
}

Sequence Sequence::Append(const Timeline& added) {
    Piece* piece = Open();
    Add(piece, added.Get(), piece ? piece->d_duration : 0);
    return *this;
}

Sequence Sequence::AppendInterval(double seconds) {
    if (Piece* piece = Open()) {
        piece->d_lastStartTime = piece->d_duration;
        piece->d_duration += ValidSeconds(seconds);
    }
    return *this;
}

Sequence Sequence::AppendCallback(MotionCall call) {
    Piece* piece = Open();
    AddCall(piece, std::move(call), piece ? piece->d_duration : 0);
    return *this;
}

Sequence Sequence::Join(const Timeline& added) {
    Piece* piece = Open();
    Add(piece, added.Get(), piece ? piece->d_lastStartTime : 0);
    return *this;
}

Sequence Sequence::Insert(double at, const Timeline& added) {
    Add(Open(), added.Get(), at);
    return *this;
}

Sequence Sequence::InsertCallback(double at, MotionCall call) {
    AddCall(Open(), std::move(call), at);
    return *this;
}
