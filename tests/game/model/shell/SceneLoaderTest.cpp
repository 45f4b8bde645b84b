#include "game/model/shell/SceneLoader.h"

#include "engine/draw/Atlas.h"
#include "engine/platform/Window.h"
#include "tests/support/SceneFixture.h"

namespace {

class SceneLoaderTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        SceneObject& object = SceneObject::Make("Shell");
        m_loader = &object.Add<SceneLoader>();
        Scenes::MakePersistent(object);
        Frames(1);
    }
    SceneLoader* m_loader = nullptr;
    int i_finished = 0;
    std::function<void()> m_finish = [this] { ++i_finished; };
};

// Uploads the texture to the graphics memory, as drawing does.
const Atlas& UploadTexture(const Atlas& atlas) {
    atlas.GetTexture()->Handle();
    return atlas;
}

TEST_F(SceneLoaderTest, AThemeSwitchFreesTheOldPicturesAndSurvivesAMissingScene) {
    ASSERT_TRUE(Window::Open({.i_width = 64, .i_height = 64}));
    Atlas& theme = Atlas::Make("theme_of_yesterday", Image(4, 4), {});
    UploadTexture(theme);
    ASSERT_TRUE(Atlas::Find("interface"));
    const Atlas& shared = UploadTexture(*Atlas::Find("interface"));
    bool wasCompleted = false;
    Tween::Float(0, 1, 5, [](float) {}).OnComplete([&] { wasCompleted = true; });

    m_loader->SetNextSceneParam("from", 3);
    m_loader->LoadScenesAdditive(m_finish, {"nowhere", "game_US"});
    EXPECT_TRUE(wasCompleted);
    EXPECT_EQ(std::any_cast<int>(m_loader->GetCurrentSceneParam("from")), 3);
    EXPECT_FALSE(m_loader->GetNextSceneParam("from").has_value());

    Frames(60);
    EXPECT_TRUE(Scenes::IsLoaded("loading"));
    EXPECT_FALSE(Scenes::IsLoaded("game_US"));
    Frames(10);
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    EXPECT_EQ(i_finished, 1);
    EXPECT_FALSE(theme.GetTexture()->IsLoaded());
    EXPECT_TRUE(shared.GetTexture()->IsLoaded());
}

TEST_F(SceneLoaderTest, TheFirstThemeLoadsImmediately) {
    m_loader->SetNextSceneParam("kept", 1);
    // The same scene twice: both must be loaded.
    m_loader->LoadScenesImmediateAtStart(m_finish, {"loading", "loading"});
    Frames(1);
    EXPECT_EQ(i_finished, 1);
    EXPECT_TRUE(m_loader->GetNextSceneParam("kept").has_value());
    EXPECT_FALSE(m_loader->HasCurrentSceneParam("kept"));
}

}  // namespace
