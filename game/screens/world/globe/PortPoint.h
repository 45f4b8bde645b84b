#pragma once

#include "engine/base/Enums.h"
#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <vector>

class GeoPoint;
class Vehicle;

enum class PortType { Airport, Seaport };

// A harbour or airport on the globe. It sends ships or planes to other ports; the frequency depends on the prosperity
// of both countries and is computed again whenever that changes.
class PortPoint : public Component {
public:
    std::string ID;
    PortType type = PortType::Airport;
    std::vector<Ref<GeoPoint>> belongToGeoPoints;
    std::vector<Ref<PortPoint>> toPorts;
    float departureRate_min = 0, departureRate_max = 0;  // per minute, to each port
    std::vector<Ref<Vehicle>> p_ships, p_planes;         // templates

    float prosperity = 0.5f;  // average of its countries

    void init();
    void generateShip() { StartRoutine(generateShipRoutine(), SHIP_ROUTINE); }
    double getInterval(const std::string& portID) const;  // seconds

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    static constexpr const char* SHIP_ROUTINE = "generateShipRoutine";

    void onGeoPointProsperityUpdated(GeoPoint* /*geoPoint*/, float /*value*/) { init(); }
    Routine generateShipRoutine();
    void Send(PortPoint& target);

    std::vector<Ref<Vehicle>> _p_vehicles;  // the templates for this kind of port
    std::map<std::string, float> _portID_combinedProsperity_map, _portID_rateDeparture_map;
    std::map<std::string, double> _portID_nextDeparture_map;  // game time
    bool b_hasStarted = false;
};

constexpr EnumNames<PortType> NamesOf(PortType) { return {"Airport", "Seaport"}; }
