// The driver's command that compares all visible counters with the player's data.

#include "engine/platform/Driver.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/Counter.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

namespace {

// "owned" is written with the counter's own format, so it can be compared with "seen" as text. It
// is left out for kinds without an owned amount. While "moves" is true, the two may differ because
// the number is still running.
Driver::Value Describe(const Counter& counter) {
    const std::string_view record = NamesOf(counter.Kind())[counter.Kind()];
    Driver::Value told{{"path", counter.Object().Path()}, {"record", record}, {"seen", counter.DisplayedText()}};
    if (const std::optional<int> owned = Delivery::OwnedAmount(counter.Kind()))
        told["owned"] = counter.FormatNumber(*owned);
    told["moves"] = counter.IsMoving();
    return told;
}

Driver::Value Counters(const Driver::Arguments&) {
    Driver::Value all = Driver::Value::array();
    for (const Counter* counter : Counter::All()) all.push_back(Describe(*counter));
    return {{"counters", all}};
}

const bool b_hasCountersCommand = Driver::Add("counters", "", Counters);

}  // namespace

#endif
