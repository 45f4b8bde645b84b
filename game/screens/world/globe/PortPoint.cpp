#include "game/screens/world/globe/PortPoint.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/Vehicle.h"

#include <limits>

REGISTER_COMPONENT(PortPoint);

namespace {

constexpr double NEVER = std::numeric_limits<double>::infinity();
constexpr float IMMEDIATE_SHARE = 0.2f;  // share of all plans that start with an immediate departure

}  // namespace

// While the globe is disabled nothing departs; missed departures are skipped.
void PortPoint::OnEnable() {
    Listen(GeoPoint::OnProsperityUpdated, &PortPoint::onGeoPointProsperityUpdated);
    if (b_hasStarted) OnFirstFrame();
}

void PortPoint::OnDisable() { StopRoutine(SHIP_ROUTINE); }

void PortPoint::OnFirstFrame() {
    b_hasStarted = true;
    init();
    generateShip();
}

void PortPoint::init() {
    _p_vehicles = type == PortType::Seaport ? p_ships : p_planes;
    float sum = 0;
    int count = 0;
    for (const Ref<GeoPoint>& point : belongToGeoPoints) {
        if (point) sum += point->prosperity, ++count;
    }
    prosperity = count > 0 ? sum / float(count) : 0.5f;

    int index = 0;
    for (const Ref<PortPoint>& target : toPorts) {
        if (!target) continue;
        const float combined = (target->prosperity + prosperity) * 0.5f;
        _portID_combinedProsperity_map[target->ID] = combined;
        _portID_rateDeparture_map[target->ID] = Maths::Lerp(departureRate_min, departureRate_max, combined);
        const double interval = getInterval(target->ID);
        Random& random = Random::Effects();
        const double first = random.Value() < IMMEDIATE_SHARE ? 0 : double(random.Value()) * interval;
        _portID_nextDeparture_map[target->ID] = interval < NEVER ? Clock::GameTime() + first + index * interval : NEVER;
        ++index;
    }
}

double PortPoint::getInterval(const std::string& portID) const {
    const auto rate = _portID_rateDeparture_map.find(portID);
    return rate != _portID_rateDeparture_map.end() && rate->second > 0 ? 60 / double(rate->second) : NEVER;
}

Routine PortPoint::generateShipRoutine() {
    if (toPorts.empty() || !Ensure(!_p_vehicles.empty(), "globe: port '{}' has no vehicles to send", ID)) co_return;
    for (;;) {
        for (const Ref<PortPoint>& target : toPorts) {
            if (!target) continue;
            double& next = _portID_nextDeparture_map[target->ID];
            if (next >= Clock::GameTime()) continue;
            Send(*target);
            next = Clock::GameTime() + getInterval(target->ID);
        }
        co_await Seconds{1};
    }
}

void PortPoint::Send(PortPoint& target) {
    const Ref<Vehicle>& model = _p_vehicles[size_t(Random::Effects().Int(0, int(_p_vehicles.size())))];
    const Earth* earth = Earth::Instance;
    if (!model || !earth || !earth->container_itemsGenerated) return;
    SceneObject& copy = model->Object().Copy(earth->container_itemsGenerated.Get(), true, true);
    const Vec3 up = Object().Position() - earth->Object().Position();
    copy.SetPosition(Object().Position());
    copy.SetRotation(Quat::Between({0, 1, 0}, up));
    Vehicle& vehicle = *copy.Get<Vehicle>();
    vehicle.setCourse(*this, target);
    vehicle.depart();
}

void PortPoint::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(ID);
    FIELD(type);
    FIELD(belongToGeoPoints);
    FIELD(toPorts);
    FIELD(departureRate_min);
    FIELD(departureRate_max);
    FIELD(p_ships);
    FIELD(p_planes);
    binder.Field("prosperity", prosperity, {.readOnly = true});
    binder.Method("generateShip", this, &PortPoint::generateShip);
}
