/*
 * Answers configuration lookups from a table of texts that starts with the defaults below.
 */
#include "game/data/DraveloData.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

// The transparent std::less<> lets find take a string_view without building a string.
std::map<std::string, std::string, std::less<>> DraveloData::config{
    {"recover", "1800"},
    {"themetrial", "172800"},
    {"_55trialtime", "172800"},
    {"health_resultpage_remain", "3"},
    {"health_resultpage_probability", "0.5"},
    {"tickets", "200"},
    {"interstitial_show", "3"},
    {"single_interstitial", "90"},
    {"Headstart_gem", "0"},
    {"levelcontent", ""},
};

std::string DraveloData::getConfig(std::string_view key) {
    const auto found = config.find(key);
    if (!Ensure(found != config.end(), "configuration: there is no '{}'", key)) return {};
    return found->second;
}

bool DraveloData::GetInt(std::string_view key, int& value) {
    const std::optional<int> parsed = Parse::Int(getConfig(key));
    // Written on failure too, so a default that the caller put into value beforehand is lost.
    value = parsed.value_or(0);
    return parsed.has_value();
}
