#pragma once

#include "engine/base/Event.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// All visible texts by key, in the current language. The table has a column of keys and a column per language; "\n" is
// a line break.
class Texts {
public:
    // Raised when the language changes.
    static inline Event<> OnLanguageChanged{"Texts.OnLanguageChanged"};

    // Parses the table.
    static void Load(std::function<std::string()> load);

    // The languages in the order of their columns: "english" and so on.
    static const std::vector<std::string>& Languages();
    static bool HasLanguage(std::string_view language);

    // The stored language, or English.
    static const std::string& Language();
    // Stored as the preference "Language". An unknown language falls back to English.
    static void SetLanguage(std::string_view language);

    static bool Has(std::string_view key);
    // Returns the key itself if it is unknown, and the English text if the cell is empty.
    static std::string Get(std::string_view key);
};
