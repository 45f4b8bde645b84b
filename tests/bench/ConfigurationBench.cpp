#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"

#include <benchmark/benchmark.h>

// Parses, stores and reports a downloaded configuration that sets every key.

namespace {

void ConfigurationApplied(benchmark::State& state) {
    std::map<std::string, std::string> sections;
    for (const DraveloConfig::Key& key : DraveloConfig::Keys()) {
        std::string& values = sections[key.s_section];
        values += fmt::format(R"({}"{}":"{}")", values.empty() ? "" : ",", key.s_name, std::string(200, '1'));
    }
    std::string elements;
    for (const auto& [section, values] : sections) {
        elements +=
            fmt::format(R"({}{{"section":"{}","key_value":{{{}}}}})", elements.empty() ? "" : ",", section, values);
    }
    const std::string document = R"({"data":[)" + elements + "]}";
    for (auto _ : state) {
        if (!DraveloData::praseData(document)) state.SkipWithError("the configuration was rejected");
    }
    DraveloData::config.clear();
}
BENCHMARK(ConfigurationApplied)->Unit(benchmark::kMicrosecond);

}  // namespace
