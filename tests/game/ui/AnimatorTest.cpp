#include "game/ui/Animator.h"

#include "engine/data/Binder.h"
#include "tests/support/SceneFixture.h"

namespace {

using AnimatorTest = SceneFixture;

// Records the calls that it receives.
class CallRecorder : public Component {
public:
    std::string s_log;
    void Note(std::string word) {
        s_log += word;
        if (word == "!") Object().Get<Animator>()->Play("rest");
    }
    void Bind(Binder& binder) override {
        Component::Bind(binder);
        binder.Method("Note", this, &CallRecorder::Note);
    }
};
REGISTER_COMPONENT(CallRecorder);

Animator::Call MakeCall(float time, SceneObject& receiver, const char* word) {
    Animator::Call call;
    call.f_time = time;
    call.m_call.m_object = &receiver;
    call.m_call.s_method = "Note";
    call.m_call.l_arguments = {word};
    return call;
}

TEST_F(AnimatorTest, CallsRunOncePerLoopEvenInLongFrames) {
    SceneObject& object = SceneObject::Make("Bomb");
    CallRecorder& recorder = object.Add<CallRecorder>();
    Animator& animator = object.Add<Animator>();
    Animator::State turn{.s_name = "turn", .f_duration = 1, .b_loops = true};
    turn.l_calls = {MakeCall(0.2f, object, "a"), MakeCall(0.8f, object, "b")};
    turn.l_tracks.push_back({.m_object = &object, .m_x = Curve({{0, 0, 0, 10}, {1, 10, 10, 0}})});
    Animator::State once{.s_name = "once", .f_duration = 1};
    once.l_calls = {MakeCall(0.1f, object, "!"), MakeCall(0.1f, object, "never")};
    animator.l_states = {turn, once, {.s_name = "rest"}};

    animator.speed = 2;
    animator.Play("turn");
    Frames(3);
    EXPECT_EQ(recorder.s_log, "");
    Frames(24);
    EXPECT_EQ(recorder.s_log, "ab");
    EXPECT_NEAR(object.LocalPosition().x, 10 * animator.Time(), 1e-3f);
    animator.speed = 135;  // two and a quarter loops in one frame
    Frames(1);
    EXPECT_EQ(recorder.s_log, "ababab");

    recorder.s_log.clear();
    animator.speed = 60;
    animator.Play("once");
    Frames(3);
    EXPECT_EQ(recorder.s_log, "!");  // calls of the previous state are dropped
    EXPECT_EQ(animator.CurrentState(), "rest");
}

}  // namespace
