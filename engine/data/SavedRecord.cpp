#include "engine/data/SavedRecord.h"

#include "engine/base/Log.h"
#include "engine/data/Store.h"

#include <set>

namespace SavedRecord {
namespace {

constexpr int MAX_DAMAGED_COPIES = 64;

std::string DamagedKey(const char* key, int number) {
    return number == 1 ? fmt::format("{}_damaged", key) : fmt::format("{}_damaged{}", key, number);
}

// Tried only once each time the folder is opened.
bool MarkTried(const std::string& name) {
    static int opening = -1;
    static std::set<std::string> tried;
    if (std::exchange(opening, Store::FolderGeneration()) != Store::FolderGeneration()) tried.clear();
    return tried.insert(name).second;
}

void KeepDamaged(const char* key, const std::string& stored) {
    int number = 1;
    while (number < MAX_DAMAGED_COPIES && Preferences::Has(DamagedKey(key, number))) ++number;
    Preferences::SetText(DamagedKey(key, number), stored);
    MarkTried(DamagedKey(key, number));
}

}  // namespace

bool Load(const char* key, const std::function<bool(const std::string& text)>& read) {
    std::optional<std::string> unreadable;
    if (Preferences::Has(key)) {
        unreadable = Preferences::Text(key);
        const std::optional<std::string> text = Cipher::Decrypt(*unreadable);
        if (Ensure(text, "saved: '{}' can't be deciphered", key) && read(*text)) return true;
        Preferences::Delete(key);
    }
    for (int number = MAX_DAMAGED_COPIES; number > 0; --number) {
        const std::string name = DamagedKey(key, number);
        if (!Preferences::Has(name) || !MarkTried(name)) continue;
        const std::string stored = Preferences::Text(name);
        const std::optional<std::string> text = Cipher::Decrypt(stored);
        if (!text || !read(*text)) continue;
        Log::Warning("saved: '{}' can be read again", name);
        Preferences::SetText(key, stored);
        Preferences::Delete(name);
        break;
    }
    if (unreadable) KeepDamaged(key, *unreadable);
    return Preferences::Has(key);
}

}  // namespace SavedRecord
