/*
 * On the first frame, sets the prosperity, the allowed effects and random effect powers of six
 * countries through the globe's GeoPointSystem. Without that system nothing is set.
 */
#include "game/debug/trials/ExampleUsage.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "game/screens/world/globe/GeoPointSystem.h"

REGISTER_COMPONENT(ExampleUsage);

void ExampleUsage::OnFirstFrame() {
    using enum GeoEffectType;
    struct Point {
        const char* s_ID;
        float f_prosperity;
        std::vector<GeoEffectType> l_effects;
    };
    const std::array<Point, 6> countries{{
        {"FR", 0.9f, {Diamond, Remove, Reconstruct, Ticket, Rewind, Upgrade}},
        {"UK", 0.3f, {Diamond, Remove}},
        {"CN", 0.5f, {Diamond, Remove, Ticket}},
        {"HK", 0.6f, {Diamond, Remove, Upgrade}},
        {"RU", 0.8f, {Diamond, Remove, Reconstruct, Rewind}},
        {"US", 0.7f, {Diamond, Remove, Reconstruct, Rewind, Ticket}},
    }};
    GeoPointSystem* points = GeoPointSystem::Instance;
    if (!Ensure(points, "ExampleUsage: there is no globe")) return;
    for (const Point& country : countries) points->setProsperity(country.s_ID, country.f_prosperity);
    for (const Point& country : countries) points->allowEffects(country.s_ID, country.l_effects, true);
    for (const Point& country : countries) {
        // Walks through the effects by number, which works while GeoEffectType counts from 0
        // without gaps. A power is set for each effect, allowed or not: "UK" allows two effects
        // here but still gets a power for the others.
        for (int type = 0; type < static_cast<int>(NamesOf(GeoEffectType{}).size()); ++type)
            points->setEffectPower(country.s_ID, static_cast<GeoEffectType>(type), Random::Effects().Float(0, 1));
    }
}
