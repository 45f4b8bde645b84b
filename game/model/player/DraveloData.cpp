/*
 * Keeps the configuration texts in a map in memory, backed by the preferences. initData fills it
 * at startup, and praseData later writes downloaded values through setConfig and then tells the
 * listeners. Reads go to the map first and to the packaged defaults second.
 */
#include "game/model/player/DraveloData.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/ServedJson.h"

std::string DraveloData::getConfig(std::string_view key) {
    // The map's transparent comparison allows a lookup by string_view without building a string.
    if (const auto found = config.find(key); found != config.end()) return found->second;

    // A scene that was started on its own has no component that fills the store.
    const auto packaged = std::ranges::find(DraveloConfig::Keys(), key, &DraveloConfig::Key::s_name);
    if (!Ensure(packaged != DraveloConfig::Keys().end(), "configuration: unknown key '{}'", key)) return {};
    return DraveloConfig::Instance().*packaged->m_text;
}

void DraveloData::setConfig(const std::string& key, const std::string& value) {
    Preferences::SetText(key, value);
    config[key] = value;
}

bool DraveloData::GetInt(std::string_view key, int& value) {
    const std::optional<int> parsed = Parse::Int(getConfig(key));
    value = parsed.value_or(0);
    return parsed.has_value();
}

void DraveloData::initData(bool isUpdate) {
    // Also drops entries whose keys are not in the table, since only table keys are filled in
    // again.
    config.clear();
    for (const DraveloConfig::Key& key : DraveloConfig::Keys()) {
        saveConfig(key.s_name, DraveloConfig::Instance().*key.m_text, isUpdate);
    }
}

void DraveloData::saveConfig(const std::string& key, const std::string& byDefault, bool update) {
    // An update overwrites the saved preference with the packaged value, so earlier downloads are
    // lost. Otherwise the saved value wins and the default serves only where none exists.
    if (update) return setConfig(key, byDefault);
    config[key] = Preferences::Text(key, byDefault);
}

// --- downloaded documents

namespace {

// Returns false for a malformed element. Elements without section or values are ignored.
bool Apply(const ServedJson::Value& element) {
    if (!element.is_object()) return false;
    if (!element.contains("key_value") || !element.contains("section")) return true;

    const auto values = ServedJson::Unwrap(element["key_value"]);
    if (!values || !values->is_object()) return false;
    const std::string section = ServedJson::ToText(element["section"]);
    for (const DraveloConfig::Key& key : DraveloConfig::Keys()) {
        // The check for an empty section is needed because Firebase2Kesh has "" in the table and
        // would otherwise match. A key under a foreign section is skipped silently: "recover"
        // inside "worldmap" changes nothing.
        if (section.empty() || section != key.s_section) continue;
        const auto value = values->find(key.s_name);
        if (value != values->end()) DraveloData::setConfig(key.s_name, ServedJson::ToText(*value));
    }
    return true;
}

}  // namespace

bool DraveloData::praseData(std::string_view text) {
    const auto document = ServedJson::Parse(text);
    const auto data = document ? ServedJson::Unwrap(ServedJson::Member(*document, "data")) : std::nullopt;
    if (!data || !data->is_array()) {
        Log::Warning("configuration: ignored a document of {} bytes without a list 'data'", text.size());
        return false;
    }

    size_t broken = 0;
    // Elements are applied in order, so the later one wins if two set the same key. A broken one
    // doesn't stop the rest.
    for (const ServedJson::Value& element : *data) broken += Apply(element) ? 0 : 1;
    if (broken > 0) Log::Warning("configuration: ignored {} of {} parts that are invalid", broken, data->size());
    // Raised once after all elements, even if some were broken, because the others are already in
    // force.
    OnFetchFinish();
    return broken == 0;
}
