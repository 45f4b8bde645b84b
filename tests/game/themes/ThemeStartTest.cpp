#include "engine/sound/SoundSource.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/UIController_Global.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class ThemeStart : public GameFixture {};

// Other controllers rely on the order of these steps.
TEST_F(ThemeStart, StepsHappenInTheExpectedFrames) {
    Scenes::Clear();
    int frame = 0, placeIn = 0, secondStage = 0;
    Tracked listener;
    ThemeController::OnFinishChangingTheme.Add(&listener, std::function<void()>([&] { placeIn = frame; }));
    UIController_Global::OnFirstTheme.Add(&listener, std::function<void()>([&] { secondStage = frame; }));
    const auto hasBegun = [] {
        return GameController::Instance && GameController::Instance->m_state != GameState::Init;
    };
    const auto hasMusic = [] {
        return std::ranges::any_of(Scenes::FindAll<SoundSource>(true),
                                   [](const SoundSource* source) { return source->IsPlaying(); });
    };
    int begun = 0, music = 0;
    Scenes::Load("first");
    for (frame = 1; frame < 200 && !music; ++frame) {
        Frames(1);
        if (!begun && hasBegun()) begun = frame;
        if (hasMusic()) music = frame;
    }
    ASSERT_GT(placeIn, 0);
    EXPECT_EQ(secondStage, placeIn + 3);
    EXPECT_EQ(begun, placeIn + 4);
    EXPECT_EQ(music, placeIn + 5);
}

}  // namespace
