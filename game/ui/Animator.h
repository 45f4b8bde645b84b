#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/AuthoredCalls.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Plays one of its named states: objects follow curves over time, and methods are called at given times. Every call is
// made once per loop, in order, even if a frame is long. A new state drops the pending calls of the previous one. A
// state that doesn't loop stops at its end.
class Animator : public Component {
public:
    // Properties without a curve don't change. Local units, degrees; one scale curve serves all axes.
    struct Track {
        Ref<SceneObject> m_object;
        std::optional<Curve> m_x = {}, m_y = {}, m_turn = {}, m_scale = {};
        bool b_facesWay = false;  // rotated so that its upper end points forward
        // Both ends of the path lie outside the window, whatever its shape. The middle stays the same.
        bool b_leavesWindow = false;
        std::optional<bool> m_active = {};            // set when the state begins
        Vec3 v3_beforeStart = {}, v3_beyondEnd = {};  // lengthen the path; set by LeaveWindow
        void LeaveWindow();
        Vec3 PlaceAt(float time) const;
        void ApplyAt(float time) const;
        void Bind(Binder& binder);
    };
    struct Call {
        float f_time = 0;
        AuthoredCall m_call;
        void Bind(Binder& binder);
    };
    struct State {
        std::string s_name;
        float f_duration = 1;
        bool b_loops = false;
        std::vector<Track> l_tracks = {};
        std::vector<Call> l_calls = {};  // must be sorted by time
        void Bind(Binder& binder);
    };

    std::vector<State> l_states;
    float speed = 1;

    void Play(std::string_view state);  // from its start; an unknown state is logged and ignored
    const std::string& CurrentState() const;
    float Time() const { return f_time; }

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void RunCallsUntil(float time);

    int i_state = -1;
    int i_lastPlay = 0;  // detects a call that plays another state
    size_t i_nextCall = 0;
    float f_time = 0;
};
