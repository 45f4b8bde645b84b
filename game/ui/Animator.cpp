#include "game/ui/Animator.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/ui/LeavesWindow.h"

REGISTER_COMPONENT(Animator);

void Animator::Track::LeaveWindow() {
    if (!b_leavesWindow || !m_object || !m_x) return;
    v3_beforeStart = v3_beyondEnd = {};
    const Vec3 start = PlaceAt(0), end = PlaceAt(m_x->Duration());
    const float radius = VisibleRadius(*m_object);
    v3_beforeStart = WayOutOfWindow(*m_object, radius, start, start - end);
    v3_beyondEnd = WayOutOfWindow(*m_object, radius, end, end - start);
}

Vec3 Animator::Track::PlaceAt(float time) const {
    Vec3 place = m_object->LocalPosition();
    if (m_x) place.x = m_x->At(time);
    if (m_y) place.y = m_y->At(time);
    if (!b_leavesWindow || !m_x) return place;
    const float fromMiddle = 2 * time / m_x->Duration() - 1;  // -1 to 1
    return place + (fromMiddle < 0 ? v3_beforeStart : v3_beyondEnd) * std::abs(fromMiddle * fromMiddle * fromMiddle);
}

void Animator::Track::ApplyAt(float time) const {
    if (!m_object) return;
    m_object->SetLocalPosition(PlaceAt(time));
    if (b_facesWay && m_x && m_y) {
        constexpr float TIME_STEP = 0.01f;
        const Vec3 way = PlaceAt(time + TIME_STEP) - PlaceAt(time - TIME_STEP);
        m_object->SetLocalEuler({0, 0, std::atan2(-way.x, way.y) / Maths::RADIANS_PER_DEGREE});
    }
    if (m_turn) m_object->SetLocalEuler({0, 0, m_turn->At(time)});
    if (m_scale) m_object->SetLocalScale(m_scale->At(time));
}

void Animator::Play(std::string_view state) {
    const auto found = std::ranges::find(l_states, state, &State::s_name);
    if (!Ensure(found != l_states.end(), "motion: '{}' has no state '{}'", Object().Path(), state)) return;
    i_state = static_cast<int>(found - l_states.begin());
    ++i_lastPlay;
    i_nextCall = 0;
    f_time = 0;
    for (Track& track : found->l_tracks) {
        track.LeaveWindow();
        track.ApplyAt(0);
        if (track.m_active && track.m_object) track.m_object->SetActive(*track.m_active);
    }
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return i_state < 0 ? none : l_states[static_cast<size_t>(i_state)].s_name;
}

void Animator::OnFrame() {
    if (i_state < 0 || Clock::FrameTime() <= 0) return;
    const State& state = l_states[static_cast<size_t>(i_state)];
    const int play = i_lastPlay;
    const Ref<Animator> self(this);
    float left = Clock::FrameTime() * speed;
    while (state.b_loops && state.f_duration > 0 && f_time + left >= state.f_duration) {
        left -= state.f_duration - f_time;
        RunCallsUntil(state.f_duration);
        if (!self || i_lastPlay != play) return;
        f_time = 0;
        i_nextCall = 0;
    }
    RunCallsUntil(std::min(f_time + left, state.f_duration));
    if (!self || i_lastPlay != play) return;
    for (const Track& track : state.l_tracks) track.ApplyAt(f_time);
}

// Makes the calls that are due up to that time.
void Animator::RunCallsUntil(float time) {
    const std::vector<Call>& calls = l_states[static_cast<size_t>(i_state)].l_calls;
    const int play = i_lastPlay;
    const Ref<Animator> self(this);
    f_time = time;
    while (i_nextCall < calls.size() && calls[i_nextCall].f_time <= time) {
        calls[i_nextCall++].m_call.Run();
        if (!self || i_lastPlay != play) return;
    }
}

// --- data

void Animator::Track::Bind(Binder& binder) {
    binder.Field("object", m_object);
    binder.Field("x", m_x);
    binder.Field("y", m_y);
    binder.Field("turn", m_turn);
    binder.Field("scale", m_scale);
    binder.Field("facesWay", b_facesWay);
    binder.Field("leavesWindow", b_leavesWindow);
    binder.Field("active", m_active);
}

void Animator::Call::Bind(Binder& binder) {
    binder.Field("time", f_time);
    m_call.Bind(binder);
}

void Animator::State::Bind(Binder& binder) {
    binder.Field("name", s_name);
    binder.Field("duration", f_duration);
    binder.Field("loops", b_loops);
    binder.Field("tracks", l_tracks);
    binder.Field("calls", l_calls);
}

void Animator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_states);
    FIELD(speed);
    binder.Method("Play", this, &Animator::Play);
}
