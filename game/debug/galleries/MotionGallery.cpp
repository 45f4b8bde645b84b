/*
 * Plays a set of tweeners from the scene together with timelines built in code, and draws easing
 * curves as lines. Forwards and Backwards start the set and send two markers along their lanes;
 * Forwards also shakes the board. Each new movement replaces the previous marker timeline and
 * begins where the markers are. The time scale belongs to the global clock, so it affects more
 * than this scene until it is set back to 1 on destruction.
 */
#include "game/debug/galleries/MotionGallery.h"

#include "engine/data/Binder.h"
#include "game/ui/MyAnimationCurvePreset.h"

REGISTER_COMPONENT(MotionGallery);
REGISTER_COMPONENT(CurveLine);

namespace {

constexpr const char* SET_NAME = "Show";

// Moves the mark from its current x to the given one in one second. The lambdas hold their own
// reference because they run after this function has returned. The setter writes y as 0, so a mark
// has to lie on the zero line of its parent.
Tween MoveAlong(SceneObject& mark, float to, Ease ease) {
    const Ref<SceneObject> held(&mark);
    return Tween::Float([held] { return held->LocalPosition().x; }, [held](float x) { held->SetLocalPosition({x, 0}); },
                        to, 1)
        .SetTarget(&mark)
        .SetEase(ease);
}

}  // namespace

void MotionGallery::OnFirstFrame() {
    Reset();
    Forwards();
}

// The set must exist, as callers check first. Empty references count as arrived, and the
// comparison is exact: a member stopped at 0.99 is not at 1.
bool MotionGallery::IsAt(float factor) const {
    const auto& members = m_sets->Get(SET_NAME)->twns;
    return std::all_of(members.begin(), members.end(),
                       [factor](const Ref<UITweener>& member) { return !member || member->tweenFactor() == factor; });
}

void MotionGallery::Forwards() {
    // From the current position or from the start.
    if (m_sets && m_sets->Contains(SET_NAME)) m_sets->Play(SET_NAME, true, IsAt(1));
    MoveMarks(f_laneLength);
    // Ends a shake that is still running, so that the next one doesn't start from a tilted board.
    m_shake.Complete();
    if (m_board) m_shake = Tween::ShakeRotation(*m_board, 0.6, {0, 0, 5}, 12);
}

void MotionGallery::Backwards() {
    if (m_sets && m_sets->Contains(SET_NAME)) m_sets->Play(SET_NAME, false, IsAt(0));
    MoveMarks(0);
}

void MotionGallery::Reset() {
    if (m_sets) m_sets->Finish(SET_NAME, false);
    // Starts a movement to 0 and completes it at once, which makes the markers jump to the start
    // instead of gliding.
    MoveMarks(0);
    m_markSequence.Complete();
    m_shake.Complete();
}

void MotionGallery::Stop() {
    if (m_sets) m_sets->Stop(SET_NAME);
    // Kill leaves the markers where they are, whereas Complete would take them to their target.
    m_markSequence.Kill();
}

void MotionGallery::SetTimeScale(float scale) { Clock::SetTimeScale(scale); }

void MotionGallery::MoveMarks(float to) {
    // Two timelines would otherwise write the same x in turn.
    m_markSequence.Kill();
    if (!m_quadOut || !m_cubicOut) return;
    // With a time scale of 0 the timeline uses unscaled time, so the markers move even while the
    // clock stands still. This is decided when the movement starts. Join runs both markers side by
    // side, which makes their easings comparable.
    m_markSequence = Sequence()
                         .SetUnscaled(Clock::TimeScale() == 0)
                         .Append(MoveAlong(*m_quadOut, to, Ease::QuadOut))
                         .Join(MoveAlong(*m_cubicOut, to, Ease::CubicOut));
}

void MotionGallery::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("sets", m_sets);
    binder.Field("board", m_board);
    binder.Field("quadOut", m_quadOut);
    binder.Field("cubicOut", m_cubicOut);
    binder.Field("way", f_laneLength);
    binder.Method("Forwards", this, &MotionGallery::Forwards);
    binder.Method("Backwards", this, &MotionGallery::Backwards);
    binder.Method("Reset", this, &MotionGallery::Reset);
    binder.Method("Stop", this, &MotionGallery::Stop);
    binder.Method("SetTimeScale", this, &MotionGallery::SetTimeScale);
}

// --- CurveLine

void CurveLine::OnFieldsChanged() {
    Widget::OnFieldsChanged();
    m_curve = MyAnimationTool::MyAnimationCurvePreset::Get(s_preset);
}

void CurveLine::OnFill(Geometry& geometry) {
    constexpr int PARTS = 48;
    const Rect area = Area();
    // Part 0 is the left edge, 24 the middle and 48 the right edge. The value isn't limited, so a
    // curve that exceeds 1 rises out of the area.
    const auto pointAt = [&](int part) {
        const float time = static_cast<float>(part) / PARTS;
        return Vec3{area.x + area.width * time, area.y + area.height * m_curve.At(time)};
    };
    const auto across = [&](int part) {  // half the line's width, perpendicular to its direction
        // The direction comes from the two neighbouring points; at the ends, the point itself
        // replaces the missing neighbour. A level line has the direction (1, 0), so its side is
        // (0, 1), scaled to 3 for a thickness of 6.
        const Vec3 way = pointAt(std::min(part + 1, PARTS)) - pointAt(std::max(part - 1, 0));
        return Vec3{-way.y, way.x}.Normalised() * (f_thickness / 2);
    };
    const Colour colour = geometry.TintColour();
    geometry.SetTexture(Texture::White());
    for (int part = 0; part < PARTS; ++part) {
        const Vec3 from = pointAt(part), to = pointAt(part + 1);
        // Neighbouring quads compute the same side at their common point, so the line has no gaps
        // where it bends.
        const Vec3 fromSide = across(part), toSide = across(part + 1);
        geometry.AddQuad({from - fromSide, to - toSide, to + toSide, from + fromSide}, {},
                         {colour, colour, colour, colour});
    }
}

void CurveLine::Bind(Binder& binder) {
    Widget::Bind(binder);
    binder.Field("preset", s_preset);
    binder.Field("thickness", f_thickness);
}
