#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

// Records the simulated input that a component receives, frame by frame.
class InputRecorder : public Component {
public:
    void OnFrame() override {
        for (const Touch& touch : Input::Touches()) {
            constexpr std::string_view PHASES = "BMSEC";
            s_phases += PHASES[static_cast<size_t>(touch.m_phase)];
            v2_last = touch.v2_position;
        }
        if (Input::WentDown(Key::Left)) s_phases += '<';
        s_typed += Input::TypedText();
    }
    std::string s_phases, s_typed;
    Vec2 v2_last;
};
REGISTER_COMPONENT(InputRecorder);

namespace {

TEST(InputCommands, ActLikeRealInput) {
    Input::Reset();
    Input::SetSizes({720, 1280}, {720, 1280});
    const auto pollBefore = std::exchange(Frame::GetSteps().m_pollInput, Input::BeginFrame);
    auto& watcher = SceneObject::Make("Watcher").Add<InputRecorder>();

    EXPECT_EQ(Driver::Execute("tap 100 80"), R"({"ok":true})");
    EXPECT_EQ(watcher.s_phases, "BE");
    EXPECT_EQ(watcher.v2_last, (Vec2{100, 1200})) << "the driver's positions begin at the top left";

    watcher.s_phases.clear();
    Driver::Execute("drag 0 0 100 200 0.05");
    EXPECT_EQ(watcher.s_phases, "BMMME");
    EXPECT_EQ(watcher.v2_last, (Vec2{100, 1080}));

    watcher.s_phases.clear();
    Driver::Execute("key Left");
    Driver::Execute("type two words");
    Driver::Execute("key Enter");
    EXPECT_EQ(watcher.s_phases, "<");
    EXPECT_EQ(watcher.s_typed, "two words\n");

    Frame::ReportPause(true);
    EXPECT_EQ(Driver::Execute("key Left"), R"({"ok":false,"error":"the game is paused and ignores input"})");
    Frame::ReportPause(false);
    EXPECT_FALSE(Input::HasPending());

    Frame::GetSteps().m_pollInput = pollBefore;
    Scenes::Clear();
    Input::Reset();
}

}  // namespace
