#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>
#include <string_view>

// The numbers of the game that can be changed from outside: texts by key. Readers parse their own
// value and have their own fallback.
//
// The store begins with the values of DraveloConfig. What a download changes is kept among the
// preferences, each key under its own name, and holds until the program has another version.
class DraveloData {
public:
    static inline std::map<std::string, std::string, std::less<>> config;
    // New values arrived; who must follow them reads again. Not raised for the values of the start.
    static inline Event<> OnFetchFinish{"DraveloData.OnFetchFinish"};

    static std::string getConfig(std::string_view key);  // empty after an error when unknown
    static void setConfig(const std::string& key, const std::string& value);
    static bool GetInt(std::string_view key, int& value);  // false and 0 when it is no number

    // Fills the store: with the packaged values after an update of the program, else with the kept ones.
    static void initData(bool isUpdate);
    static void saveConfig(const std::string& key, const std::string& byDefault, bool update);

    // Applies a downloaded document and tells the listeners; one that can't be used changes nothing.
    // False when a part of it could not be read: it should be asked for again.
    //   {"data": [{"section": "stage_settings", "key_value": {"recover": 900}}]}
    // Lists and objects may come as texts. A section changes only its own keys.
    static bool praseData(std::string_view text);
};
