#include "engine/data/Preferences.h"

#include "engine/base/Log.h"
#include "engine/data/PreferencesText.h"
#include "engine/data/Store.h"

namespace {

using PreferencesText::Value;
using PreferencesText::Values;

constexpr const char* FILE_NAME = "preferences.json";

Values d_values;
bool b_isChanged = false, b_wasDamaged = false;
int i_flushes = 0;

// Restores damaged entries from the previous version. If that lacks the entry, the damaged value is kept.
void RestoreDamaged(PreferencesText::Reading& reading) {
    const std::optional<std::string> before = Store::ReadPrevious(FILE_NAME);
    if (!before) return;
    PreferencesText::Reading older = PreferencesText::Read(*before);
    if (reading.d_values.empty() && reading.l_damagedKeys.empty()) {
        reading.d_values = std::move(older.d_values);
        return;
    }
    for (const std::string& key : reading.l_damagedKeys) {
        const auto found = older.d_values.find(key);
        if (found != older.d_values.end()) reading.d_values[key] = found->second;
    }
}

void Set(std::string_view key, Value value) {
    const auto found = d_values.find(key);
    if (found != d_values.end() && found->second == value) return;
    d_values.insert_or_assign(std::string(key), std::move(value));
    b_isChanged = true;
}

template <class T>
const T* Find(std::string_view key) {
    const auto found = d_values.find(key);
    return found == d_values.end() ? nullptr : std::get_if<T>(&found->second);
}

}  // namespace

bool Preferences::Open(const std::filesystem::path& folder) {
    d_values.clear();
    b_isChanged = b_wasDamaged = false;
    if (!Store::Open(folder)) return false;

    const std::optional<std::string> text = Store::Read(FILE_NAME);
    PreferencesText::Reading reading;
    if (text) reading = PreferencesText::Read(*text);
    if (!text || !reading.b_isComplete) RestoreDamaged(reading);
    b_wasDamaged = text ? !reading.b_isComplete : !reading.d_values.empty();
    d_values = std::move(reading.d_values);
    if (!b_wasDamaged) return true;

    Log::Error("preferences: '{}' is damaged; {} entries could be read", FILE_NAME, d_values.size());
    if (text) Store::SetDamaged(FILE_NAME);
    b_isChanged = true;
    FlushAsync();
    return true;
}

const std::filesystem::path& Preferences::Folder() { return Store::Folder(); }
bool Preferences::WasDamaged() { return b_wasDamaged; }

bool Preferences::Has(std::string_view key) { return d_values.contains(key); }

int Preferences::Int(std::string_view key, int byDefault) {
    const int* value = Find<int>(key);
    return value ? *value : byDefault;
}

std::string Preferences::Text(std::string_view key, std::string_view byDefault) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(byDefault);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Preferences::Delete(std::string_view key) {
    const auto found = d_values.find(key);
    if (found == d_values.end()) return;
    d_values.erase(found);
    b_isChanged = true;
}

void Preferences::DeleteAll() {
    if (d_values.empty()) return;
    d_values.clear();
    b_isChanged = true;
}

namespace {
void QueueWrite() {
    if (!b_isChanged || Store::Folder().empty()) return;
    Store::Write(FILE_NAME, PreferencesText::Write(d_values));
    b_isChanged = false;
    ++i_flushes;
}
}  // namespace

bool Preferences::Flush() {
    QueueWrite();
    return Store::Flush();
}

void Preferences::FlushAsync() {
    QueueWrite();
    Store::FlushAsync();
}

bool Preferences::IsSaved() { return Store::Folder().empty() || (!b_isChanged && Store::IsSaved()); }

std::string Preferences::AsText() { return PreferencesText::Write(d_values); }

int Preferences::FlushCount() { return i_flushes; }
