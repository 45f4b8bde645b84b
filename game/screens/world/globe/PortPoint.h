#pragma once

#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <vector>

class GeoPoint;
class Vehicle;

enum class PortType { Airport, Seaport };

// A harbour or airport of the globe. It sends ships or planes to other ports, the more the better the
// countries at both ends do, and plans anew whenever one of them changes.
class PortPoint : public Component {
public:
    std::string ID;
    PortType type = PortType::Airport;
    std::vector<Ref<GeoPoint>> belongToGeoPoints;
    std::vector<Ref<PortPoint>> toPorts;
    float departureRate_min = 0, departureRate_max = 0;  // a minute, to each of them
    std::vector<Ref<Vehicle>> p_ships, p_planes;         // copied for each trip

    float prosperity = 0.5f;  // mean of its countries

    void init();
    void generateShip() { StartRoutine(generateShipRoutine(), GENERATOR); }
    double getInterval(const std::string& portID) const;  // seconds

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    static constexpr const char* GENERATOR = "generateShipRoutine";

    void onGeoPointProsperityUpdated(GeoPoint* /*geoPoint*/, float /*value*/) { init(); }
    Routine generateShipRoutine();
    void Send(PortPoint& target);

    std::vector<Ref<Vehicle>> _p_vehicles;  // those of its kind
    std::map<std::string, float> _portID_combinedProsperity_map, _portID_rateDeparture_map;
    std::map<std::string, double> _portID_nextDeparture_map;  // game time
    bool b_hasStarted = false;
};

constexpr std::array<std::string_view, 2> NamesOf(PortType) { return {"Airport", "Seaport"}; }
