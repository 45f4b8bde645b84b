#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/PortPoint.h"
#include "game/screens/world/globe/Vehicle.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"

namespace {

// Two ports, 30 degrees apart, on a rotating globe. Ships and planes travel 5 degrees a second.
class Traffic : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_earth = &SceneObject::Make("Earth").Add<Earth>();
        m_items = &SceneObject::Make("Items", &m_earth->Object());
        m_earth->container_itemsGenerated = m_items;
        m_ship = &MakeModel("Ship", false);
        m_plane = &MakeModel("Plane", true);
        m_from = &MakePort("from", 0);
        m_to = &MakePort("to", 30);
        m_from->toPorts = {m_to};
    }
    static Vehicle& MakeModel(const char* name, bool flies) {
        SceneObject& object = SceneObject::Make(name, nullptr, false);
        Vehicle& vehicle = object.Add<Vehicle>();
        vehicle.body = &SceneObject::Make("Body", &object);
        vehicle.refPos = &SceneObject::Make("Last", &object);
        vehicle.renders = {&vehicle.body->Add<SpriteRenderer>()};
        vehicle.airType = flies;
        vehicle.speed_min = vehicle.speed_max = 5;
        return vehicle;
    }
    PortPoint& MakePort(const char* id, float longitude) {
        SceneObject& object = SceneObject::Make(id, &m_earth->Object(), false);
        object.SetLocalPosition(GlobeMaths::Direction(longitude, 10));
        PortPoint& port = object.Add<PortPoint>();
        port.ID = id;
        port.type = PortType::Seaport;
        port.p_ships = {m_ship};
        port.p_planes = {m_plane};
        port.departureRate_min = port.departureRate_max = 1;
        return port;
    }
    Vehicle* First() const { return m_items->GetInChildren<Vehicle>(true); }
    size_t CountVehicles() const { return m_items->GetAllInChildren<Vehicle>(true).size(); }
    // Returns the seconds until the first vehicle departs from this port.
    double SecondsToDeparture(PortPoint& port) {
        port.Object().SetActive(true);
        const double start = Clock::GameTime();
        while (!First() && Clock::GameTime() < start + 130) Frames(1);
        return Clock::GameTime() - start;
    }

    Earth* m_earth = nullptr;
    SceneObject* m_items = nullptr;
    Vehicle *m_ship = nullptr, *m_plane = nullptr;
    PortPoint *m_from = nullptr, *m_to = nullptr;
};

TEST_F(Traffic, AShipKeepsItsCourseOnATurningGlobe) {
    m_earth->rotate = true;
    EXPECT_LT(SecondsToDeparture(*m_from), 62);
    Vehicle& ship = *First();
    const SceneObject& globe = m_earth->Object();
    const Vec3 start = m_from->Object().LocalPosition(), end = m_to->Object().LocalPosition();
    const double begin = Clock::GameTime();
    const float whole = Maths::Angle(start, end);
    const Vec3 pole = Maths::Cross(start, end).Normalised();
    for (int second = 1; second < 5; ++second) {
        Frames(60);
        const Vec3 place = globe.PointToLocal(ship.Object().Position());
        EXPECT_NEAR(Maths::Angle(start, place), 5 * (Clock::GameTime() - begin), 0.3);
        EXPECT_NEAR(Maths::Dot(place, pole), 0, 0.001f) << "not on the great circle";
        const Vec3 ahead = globe.VectorToLocal(ship.Object().Rotation() * Vec3{0, 0, 1});
        EXPECT_LT(Maths::Angle(ahead, Maths::Cross(pole, place)), 1) << "not facing the direction of travel";
        EXPECT_LT(Maths::Angle(ship.Object().Rotation() * Vec3{0, 1, 0}, ship.Object().Position()), 1);
    }
    const Ref<Vehicle> held = &ship;
    while (held && Clock::GameTime() < begin + 20) Frames(1);
    EXPECT_NEAR(Clock::GameTime() - begin, whole / 5 + 1.1, 0.1);
    EXPECT_EQ(m_items->ChildCount(), 0) << "its marker was left behind";
}

TEST_F(Traffic, APlaneClimbsAndComesDown) {
    m_from->type = PortType::Airport;
    m_plane->bodyOffsetY = -0.04f;
    m_plane->lift_min = m_plane->lift_max = 0.02f;
    SecondsToDeparture(*m_from);
    const Ref<Vehicle> plane = First();
    const auto height = [&] { return plane->body->LocalPosition().y; };
    EXPECT_NEAR(height(), -0.04f, 0.005f);
    Frames(65);
    EXPECT_FLOAT_EQ(height(), 0.02f);
    const float way = Maths::Angle(m_from->Object().Position(), m_to->Object().Position()) / 5;
    Frames(int((way - 1) * 60) - 70);
    EXPECT_FLOAT_EQ(height(), 0.02f) << "too early";
    Frames(70);
    EXPECT_NEAR(height(), -0.04f, 0.001f);
}

TEST_F(Traffic, FadesInAndOut) {
    SecondsToDeparture(*m_from);
    const Ref<Vehicle> ship = First();
    const auto alpha = [&] {
        const MaterialPtr& material = ship->renders[0]->SharedMaterial();
        return material ? material->GetColour("_Color").a : 1;
    };
    EXPECT_LT(alpha(), 0.1f);
    Frames(10);
    EXPECT_GT(alpha(), 0.1f);
    Frames(30);
    EXPECT_EQ(ship->renders[0]->SharedMaterial(), nullptr) << "the more expensive material is still used";
    while (!ship->renders[0]->SharedMaterial()) Frames(1);
    Frames(32);
    EXPECT_FLOAT_EQ(alpha(), 0);
}

TEST_F(Traffic, HiddenVehiclesArriveToo) {
    m_earth->DisAllowEffects();
    SecondsToDeparture(*m_from);
    EXPECT_EQ(CountVehicles(), 1u);
    m_from->Object().SetActive(false);
    Frames(60 * 8);
    EXPECT_EQ(m_items->ChildCount(), 0);
}

TEST_F(Traffic, GrowsWithBothCountries) {
    std::vector<GeoPoint*> points;
    for (int i = 0; i < 3; ++i) points.push_back(&SceneObject::Make("Point").Add<GeoPoint>());
    m_from->belongToGeoPoints = {points[0], points[1]};
    m_to->belongToGeoPoints = {points[2]};
    m_from->departureRate_min = 0.5f;
    m_from->departureRate_max = 1.5f;
    m_to->Object().SetActive(true);
    m_from->Object().SetActive(true);
    Frames(2);
    points[2]->setProsperity(1);
    points[0]->setProsperity(0.2f);
    points[1]->setProsperity(0.6f);
    EXPECT_FLOAT_EQ(m_from->prosperity, 0.4f);
    EXPECT_NEAR(m_from->getInterval("to"), 60 / 1.2, 0.001);
    for (GeoPoint* point : points) point->setProsperity(0);
    m_from->init();
    EXPECT_NEAR(m_from->getInterval("to"), 120, 0.001);
}

TEST_F(Traffic, PortsWithoutRoutesSendNothing) {
    m_from->departureRate_min = m_from->departureRate_max = 0;
    PortPoint& empty = MakePort("empty", 60);
    empty.toPorts = {m_to};
    empty.p_ships.clear();
    const int errors = Log::Count(Log::Level::Error);
    m_from->Object().SetActive(true);
    empty.Object().SetActive(true);
    Frames(60 * 130);
    EXPECT_EQ(CountVehicles(), 0u);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_FLOAT_EQ(m_from->prosperity, 0.5f);
}

// Departures that were missed while the globe was hidden must not all happen at once.
TEST_F(Traffic, MissedDeparturesAreRescheduled) {
    for (int i = 0; i < 20; ++i) {
        PortPoint& port = MakePort("more", 40 + float(i));
        port.ID += std::to_string(i);
        m_from->toPorts.push_back(&port);
    }
    m_from->Object().SetActive(true);
    Frames(2);
    m_from->Object().SetActive(false);
    Frames(60 * 60 * 5);
    m_from->Object().SetActive(true);
    Frames(70);
    EXPECT_LE(CountVehicles(), 2u);
}

// --- The game's globe

class WholeGlobe : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_globe = Template::MakeFrom("templates/world/Globe");
        ASSERT_TRUE(m_globe);
    }
    SceneObject* m_globe = nullptr;
};

TEST_F(WholeGlobe, SeaRoutesNeverCrossLand) {
    const Image ground = Image::LoadPng(Resources::FindFile("world/planet.png")->string());
    const auto isSea = [&](Vec3 place) {
        const float east = std::atan2(place.x, -place.z) / (2 * Maths::PI) + 0.5f;
        const float south = std::acos(place.y / place.Length()) / Maths::PI;
        const uint8_t* pixel =
            ground.At(int(east * float(ground.Width())) % ground.Width(), int(south * float(ground.Height())));
        return pixel[2] > pixel[0] + 40;
    };
    int routes = 0;
    for (const PortPoint* port : m_globe->GetAllInChildren<PortPoint>()) {
        if (port->type != PortType::Seaport) continue;
        for (const Ref<PortPoint>& target : port->toPorts) {
            ++routes;
            for (float t = 0; t <= 1; t += 0.005f) {
                const Vec3 place = Maths::Slerp(port->Object().Position(), target->Object().Position(), t);
                ASSERT_TRUE(isSea(place)) << port->ID << " to " << target->ID << " at " << t;
            }
        }
    }
    EXPECT_EQ(routes, 18);
}

TEST_F(WholeGlobe, VehiclesAreRemovedAfterArrival) {
    for (GeoPoint* point : m_globe->GetAllInChildren<GeoPoint>()) point->setProsperity(1);
    const SceneObject& items = *Earth::Instance->container_itemsGenerated;
    Clock::SetManualStep(0.25);
    int most = 0;
    for (int minute = 0; minute < 60; ++minute) {
        Frames(240);
        EXPECT_GT(items.ChildCount(), 0);
        most = std::max(most, items.ChildCount());
    }
    EXPECT_LT(most, 100);
    for (PortPoint* port : m_globe->GetAllInChildren<PortPoint>()) port->SetEnabled(false);
    Frames(240);
    EXPECT_EQ(items.ChildCount(), 0);
}

TEST_F(WholeGlobe, DoesntAllocateWithoutDepartures) {
    for (GeoPoint* point : m_globe->GetAllInChildren<GeoPoint>()) point->setProsperity(1);
    const SceneObject& items = *Earth::Instance->container_itemsGenerated;
    Frames(60 * 30);
    for (PortPoint* port : m_globe->GetAllInChildren<PortPoint>()) port->SetEnabled(false);
    Frames(120);
    const int before = items.ChildCount();
    ASSERT_GT(before, 0);
    long least = 999;  // minimum of all frames, because arrivals allocate
    for (int i = 0; i < 30; ++i) {
        const long taken = Allocations::Count();
        Frames(1);
        least = std::min(least, Allocations::Count() - taken);
    }
    EXPECT_EQ(least, 0);
}

}  // namespace
