#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>
#include <string_view>

// Remotely configurable game values: texts by key. Callers parse the values and provide their own fallback.
//
// The store starts with the values of DraveloConfig. Downloaded changes are stored in the preferences, each under its
// own key, until the program's version changes.
class DraveloData {
public:
    static inline std::map<std::string, std::string, std::less<>> config;
    // New values have arrived; listeners read theirs again. Not raised for the initial values.
    static inline Event<> OnFetchFinish{"DraveloData.OnFetchFinish"};

    static std::string getConfig(std::string_view key);  // empty, after an error, for unknown keys
    static void setConfig(const std::string& key, const std::string& value);
    static bool GetInt(std::string_view key, int& value);  // returns false and sets 0 if it isn't a number

    // Fills the store: from the packaged values after an update of the program, otherwise from the preferences.
    static void initData(bool isUpdate);
    static void saveConfig(const std::string& key, const std::string& byDefault, bool update);

    // Applies a downloaded document and raises OnFetchFinish; an unusable one changes nothing. Returns false if any
    // part was unreadable, so that the caller requests it again.
    //   {"data": [{"section": "stage_settings", "key_value": {"recover": 900}}]}
    // Lists and objects may arrive as strings. A section can only change its own keys.
    static bool praseData(std::string_view text);
};
