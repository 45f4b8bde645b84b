#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/GeoPointSystem.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/themes/DistortionEffect.h"
#include "tests/support/SceneFixture.h"

namespace {

// A globe with four places, 60, 150 and 30 degrees apart. Records all events of the camera's flights.
class Flight : public SceneFixture, public IGlobePanel {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        Window::Close();                          // left by another test; its size couldn't be changed here
        Screen::SetSizeWithoutWindow(720, 1280);  // the close view depends on it
        IGlobePanel::Instance = this;
        m_earth = &SceneObject::Make("Earth").Add<Earth>();
        SceneObject& points = SceneObject::Make("Points", &m_earth->Object(), false);
        GeoPointSystem& system = points.Add<GeoPointSystem>();
        for (const auto& [id, longitude] : {std::pair{"A", 0.0f}, {"B", 60.0f}, {"C", -150.0f}, {"D", -180.0f}}) {
            GeoPoint& point = SceneObject::Make(id, &points).Add<GeoPoint>();
            point.ID = id;
            point.size = 6;
            point.Object().SetLocalPosition(GlobeMaths::Direction(longitude, 0));
            system.geoPoints.push_back(&point);
        }
        points.SetActive(true);
        SceneObject& object = SceneObject::Make("Camera", nullptr, false);
        object.SetLocalPosition({0, 0, -4.4f});
        m_camera = &object.Add<Camera>();
        m_camera->f_fieldOfView = 50;
        m_effect = &object.Add<DistortionEffect>();
        m_effect->SetEnabled(false);
        m_globe = &object.Add<GeoCamController>();
        m_globe->zoomEffect = m_effect;
        m_globe->earth = m_earth;
        object.SetActive(true);
        GeoCamController::beforeEnterFade.Add(m_globe, [this] { Note("begins"); });
        GeoCamController::jumpOutFade.Add(m_globe, [this] { Note("ends"); });
        GeoCamController::beforeFoucus.Add(m_globe, [this] { Note("zooms"); });
        GeoCamController::afterFoucusOver.Add(m_globe, [this] { Note("over"); });
        GeoCamController::OnGeoCamSwitchDistantView.Add(m_globe, [this](bool far) { Note(far ? "far" : "near"); });
        Frames(2);
    }
    void TearDown() override {
        GeoCamController::startWaiting = false;
        SceneFixture::TearDown();
        IGlobePanel::Instance = nullptr;
    }

    void Note(const std::string& what) { s_log += (s_log.empty() ? "" : " ") + what; }
    std::string TakeLog() { return std::exchange(s_log, {}); }

    void ActiveSimulator(bool active) override { Note(active ? "on" : "off"); }
    void ChangeCountryID(const std::string& id, const std::string& next, const std::string& last) override {
        Note(last + "<" + id + ">" + next);
    }
    bool PickBuildings(const std::string&) override { return true; }
    void OpenWorldMap() override { Note("map"); }

    // Returns the seconds until the callback is called, or -1 if it isn't.
    double FlyTo(const std::string& id, bool direct = false) {
        bool hasLanded = false;
        m_globe->FocusTargetGeoPoint(
            id, [&] { hasLanded = true, Note(m_effect->IsEnabled() || !m_globe->IsIdle() ? "early" : "call"); },
            direct);
        const double start = Clock::GameTime();
        for (int i = 0; i < 600 && !hasLanded; ++i) Frames(1);
        return hasLanded ? Clock::GameTime() - start : -1;
    }
    void Settle() { Frames(180); }
    void UseSceneValues() {
        m_globe->zoomMoveOverlap = 0.35f;
        m_globe->maxMoveTime = 1.2f;
    }
    float AngleTo(const char* id) {
        for (const Ref<GeoPoint>& point : GeoPointSystem::Instance->geoPoints) {
            if (point->ID == id) return Maths::Angle(m_camera->Object().Position(), point->Object().Position());
        }
        return 999;
    }

    Earth* m_earth = nullptr;
    Camera* m_camera = nullptr;
    DistortionEffect* m_effect = nullptr;
    GeoCamController* m_globe = nullptr;
    std::string s_log;
};

constexpr double FLIGHT_TOLERANCE = 0.06;  // tolerance: each phase begins one or two frames after it was requested

TEST_F(Flight, EventsHaveAFixedOrder) {
    EXPECT_GT(FlyTo("A"), 0);
    EXPECT_EQ(TakeLog(), "on begins D<A>B near map zooms call ends off over");
    EXPECT_FALSE(m_earth->rotate);
    Settle();
    EXPECT_NEAR(FlyTo("B"), 0.7, FLIGHT_TOLERANCE) << "the zoom has ended, but the camera is still moving";
    EXPECT_EQ(TakeLog(), "on begins A<B>C zooms map zooms call ends off over");
    EXPECT_GT(AngleTo("B"), 1);
    Settle();
    EXPECT_LT(AngleTo("B"), 0.01f);
    EXPECT_FLOAT_EQ(m_camera->f_fieldOfView, 18);
}

TEST_F(Flight, ArrivesBeforeTheZoomEndsWithTheScenesSettings) {
    UseSceneValues();
    EXPECT_NEAR(FlyTo("B"), 1.55, FLIGHT_TOLERANCE);
    EXPECT_NEAR(FlyTo("A"), 1.9, FLIGHT_TOLERANCE);
    EXPECT_LT(AngleTo("A"), 0.01f);
    m_globe->moveTimePerDegree = 0.01f;  // makes the distance matter: 150 degrees must still take as long as 30
    const double far = FlyTo("C"), near = FlyTo("D");
    EXPECT_NEAR(far, near, FLIGHT_TOLERANCE);
    EXPECT_LT(far, 1.2);
    EXPECT_LT(AngleTo("D"), 0.01f);
    const Vec3 ahead = m_camera->Object().Rotation() * Vec3{0, 0, 1};
    EXPECT_LT(Maths::Angle(ahead, -m_camera->Object().Position()), 0.01f);
}

TEST_F(Flight, ArrowsWrapAround) {
    UseSceneValues();
    FlyTo("D");
    TakeLog();
    m_globe->focusNextGeoPoint({}, {}, false, false);
    EXPECT_EQ(TakeLog(), "on begins D<A>B");
    Settle();
    TakeLog();
    m_globe->focusNextGeoPoint({}, {}, true, false);
    EXPECT_EQ(TakeLog(), "on begins C<D>A");
}

TEST_F(Flight, WaitsBeforeZoomingWhileRequested) {
    UseSceneValues();
    GeoCamController::startWaiting = true;
    m_globe->FocusTargetGeoPoint("B");
    Settle();
    EXPECT_LT(AngleTo("B"), 0.01f);
    EXPECT_FLOAT_EQ(m_camera->f_fieldOfView, 50);
    GeoCamController::startWaiting = false;
    Settle();
    EXPECT_FLOAT_EQ(m_camera->f_fieldOfView, 18);
}

TEST_F(Flight, DirectFlightsOnlyZoom) {
    m_globe->FocusTargetGeoPoint("C", {}, true);
    Frames(2);
    EXPECT_LT(AngleTo("C"), 0.01f);
    EXPECT_GT(m_camera->f_fieldOfView, 45);
    Settle();
    EXPECT_FLOAT_EQ(m_camera->f_fieldOfView, 18);
}

TEST_F(Flight, ReturningReportsItsProgress) {
    UseSceneValues();
    FlyTo("B");
    TakeLog();
    std::vector<float> ratios;
    m_globe->ResetView([&] { Note("starts"); }, [&] { Note("call"); }, true, [&](float r) { ratios.push_back(r); });
    EXPECT_TRUE(m_earth->rotate);
    Settle();
    EXPECT_EQ(TakeLog(), "begins on far starts off call ends");
    ASSERT_GT(ratios.size(), 50u);
    EXPECT_LT(ratios.front(), 0.05f);
    EXPECT_TRUE(std::is_sorted(ratios.begin(), ratios.end()));
    EXPECT_FLOAT_EQ(ratios.back(), 1);
    EXPECT_FLOAT_EQ(m_camera->f_fieldOfView, 50);

    // The camera is already there. Listeners still get both the first and the last event.
    m_globe->ResetView({}, [&] { Note("call"); }, true, {});
    EXPECT_EQ(TakeLog(), "begins ends");
}

// Two zooms of a flight may overlap. The field of view must not flicker between them.
TEST_F(Flight, TheLatestZoomWins) {
    FlyTo("A");
    Settle();
    m_globe->FocusTargetGeoPoint("B");
    Frames(6);
    float before = m_camera->f_fieldOfView;
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        EXPECT_LE(std::abs(m_camera->f_fieldOfView - before), 1.5f);
        before = m_camera->f_fieldOfView;
    }
}

TEST_F(Flight, OnlyOneControllerExists) {
    SceneObject& second = SceneObject::Make("Second");
    second.Add<GeoCamController>();
    EXPECT_TRUE(second.IsDestroyed());
    Frames(2);
    EXPECT_EQ(GeoCamController::Instance, m_globe);
    const int before = Log::Count(Log::Level::Error);
    m_globe->FocusTargetGeoPoint("");
    m_globe->FocusTargetGeoPoint("nowhere");
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(Log::Count(Log::Level::Error), before);
}

}  // namespace
