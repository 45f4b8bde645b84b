#pragma once

#include "engine/base/Event.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// All visible texts by key, in the language in force. The table has a column of keys and one column
// for each language; "\n" in it means a line break.
class Texts {
public:
    // Labels listen.
    static inline Event<> OnLanguageChanged{"Texts.OnLanguageChanged"};

    // The text of the table. Reads it at once.
    static void SetLoadFunction(std::function<std::string()> load);

    // The columns in their order, "english" and so on.
    static const std::vector<std::string>& Languages();
    static bool HasLanguage(std::string_view language);

    // The stored choice, else English.
    static const std::string& Language();
    // Stored as the preference "Language". One that the table lacks reads as English.
    static void SetLanguage(std::string_view language);

    static bool Has(std::string_view key);
    // An unknown key gives itself, an empty cell the English one, which may be empty.
    static std::string Get(std::string_view key);
};
