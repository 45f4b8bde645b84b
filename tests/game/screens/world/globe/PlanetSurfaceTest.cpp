#include "game/screens/world/globe/PlanetSurface.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GlobeSimulator.h"
#include "tests/support/SceneFixture.h"

#include <thread>

namespace {

class PlanetPicture : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 200}));
        SceneObject& globe = *Template::MakeFrom("templates/world/Globe");
        m_surface = globe.GetInChildren<PlanetSurface>();
        while (!m_surface->IsRead()) std::this_thread::yield();
        m_camera = globe.GetInChildren<Camera>(true);
        m_camera->SetTarget(std::make_shared<RenderTexture>("planet", SIDE, SIDE, RenderTexture::Format{}));
        m_camera->SetEnabled(true);
    }
    Image Draw() {
        m_surface->OnLateFrame();
        Renderer::Draw(*m_camera);
        return m_camera->Target()->Read();
    }
    // Mean difference of a channel.
    static double Difference(const Image& a, const Image& b) {
        double sum = 0;
        constexpr int BYTES = SIDE * SIDE * 4;
        for (int i = 0; i < BYTES; ++i) sum += std::abs(a.Pixels()[i] - b.Pixels()[i]);
        return sum / BYTES;
    }

    static constexpr int SIDE = 200;
    PlanetSurface* m_surface = nullptr;
    Camera* m_camera = nullptr;
};

// The view of the sphere is kept until the camera changes.
TEST_F(PlanetPicture, FollowsTheCamera) {
    const Image whole = Draw();
    EXPECT_EQ(whole.At(SIDE / 2, SIDE / 2)[3], 255);
    EXPECT_EQ(whole.At(SIDE / 2, 10)[3], 0);

    m_camera->f_fieldOfView = 20;
    EXPECT_EQ(Draw().At(SIDE / 2, 10)[3], 255);
    m_camera->f_fieldOfView = 50;
    EXPECT_EQ(Difference(Draw(), whole), 0);

    // A camera that moves eastwards sees the same as one below which the planet turns westwards: the light moves along.
    const Quat turn = Quat::FromAxis({0, 1, 0}, 70), back = Quat::FromAxis({0, 1, 0}, -70);
    Earth::Instance->Object().SetLocalRotation(back);
    const Image turned = Draw();
    EXPECT_GT(Difference(turned, whole), 5);
    Earth::Instance->Object().SetLocalRotation({});
    SceneObject& eye = m_camera->Object();
    eye.SetLocalPosition(turn * eye.LocalPosition());
    eye.SetLocalRotation(turn * eye.LocalRotation());
    EXPECT_LT(Difference(Draw(), turned), 0.5);
}

// Screens that fade out over the title still show the globe, although it is drawn without a texture before.
TEST_F(PlanetPicture, StaysWhenTheSimulatorIsSwitchedOff) {
    GlobeSimulator& globe = *GlobeSimulator::Instance;
    for (int frame = 0; frame < 8; ++frame) {
        globe.RequestSize(SIDE);
        Frames(1);
    }
    ASSERT_TRUE(globe.HasPicture());
    EXPECT_TRUE(m_camera->b_drawsDirectly);
    globe.Object().SetActive(false);
    Frames(2);
    EXPECT_FALSE(m_camera->IsEnabled());
    EXPECT_EQ(globe.Picture()->Read().At(SIDE / 2, SIDE / 2)[3], 255);
}

}  // namespace
