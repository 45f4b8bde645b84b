#include "game/model/services/RandomIdentifier.h"

#include "engine/data/Preferences.h"

#include <sodium.h>

std::string RandomIdentifier(const char* preference) {
    if (std::string known = Preferences::Text(preference); !known.empty()) return known;
    std::array<unsigned char, 32> bytes{};
    randombytes_buf(bytes.data(), bytes.size());
    std::string text(bytes.size() * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes.data(), bytes.size());
    text.pop_back();
    Preferences::SetText(preference, text);
    Preferences::Flush();  // must be on disk before a service knows it, because it is the only key to its data there
    return text;
}
