#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>

// The numbers of the game that can be changed from outside: texts by key. Readers parse their own
// value and have their own fallback.
class DraveloData {
public:
    static std::map<std::string, std::string, std::less<>> config;
    // New values arrived; who must follow them reads again.
    static inline Event<> OnFetchFinish{"DraveloData.OnFetchFinish"};

    static std::string getConfig(std::string_view key);          // empty after an error when unknown
    static bool GetInt(std::string_view key, int& value);        // false and 0 when it is no number
};
