#include "engine/data/Preferences.h"

#include "engine/base/Maths.h"
#include "engine/data/Files.h"

#include <nlohmann/json.hpp>

#include <variant>

namespace {

using Value = std::variant<int, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

struct Store {
    std::filesystem::path m_folder;
    Values d_values;
    bool b_isChanged = false;
};

Store& Get() {
    static Store store;
    return store;
}

std::filesystem::path FilePath() { return Get().m_folder / "preferences.json"; }

// None when the text is no file of preferences.
std::optional<Values> Read(const std::string& text) {
    const auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return {};
    Values values;
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) {
            values[key] = value.get<std::string>();
        } else if (value.is_number_integer()) {
            values[key] = Maths::ToInt(value.get<double>());
        } else {
            return {};
        }
    }
    return values;
}

std::string Write(const Values& values) {
    auto json = nlohmann::json::object();
    for (const auto& [key, value] : values) {
        std::visit([&json, &key](const auto& held) { json[key] = held; }, value);
    }
    // One broken text must not keep all the others from the disk.
    return json.dump(0, ' ', false, nlohmann::json::error_handler_t::replace) + "\n";
}

void Set(std::string_view key, Value value) {
    Values& values = Get().d_values;
    const auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    Get().b_isChanged = true;
}

int i_flushes = 0;

template <class T>
const T* Find(std::string_view key) {
    const auto found = Get().d_values.find(key);
    return found == Get().d_values.end() ? nullptr : std::get_if<T>(&found->second);
}

}  // namespace

void Preferences::Open(const std::filesystem::path& folder) {
    Get() = Store{.m_folder = folder, .d_values = {}};
    if (folder.empty()) return;
    Files::MakePrivateFolder(folder);
    const std::optional<std::string> text = Files::Read(FilePath());
    if (!text) {
        // There but unreadable: the next flush must not write over it.
        if (Files::IsThere(FilePath())) Files::KeepAside(FilePath());
        return;
    }
    if (std::optional<Values> values = Read(*text)) {
        Get().d_values = std::move(*values);
    } else {
        Files::KeepAside(FilePath());
    }
}

const std::filesystem::path& Preferences::Folder() { return Get().m_folder; }

bool Preferences::Has(std::string_view key) { return Get().d_values.contains(key); }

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
    const auto found = Get().d_values.find(key);
    if (found == Get().d_values.end()) return;
    Get().d_values.erase(found);
    Get().b_isChanged = true;
}

void Preferences::DeleteAll() {
    if (Get().d_values.empty()) return;
    Get().d_values.clear();
    Get().b_isChanged = true;
}

bool Preferences::Flush() {
    Store& store = Get();
    if (!store.b_isChanged || store.m_folder.empty()) return true;
    if (!Files::Replace(FilePath(), Write(store.d_values))) return false;
    store.b_isChanged = false;
    ++i_flushes;
    return true;
}

int Preferences::FlushCount() { return i_flushes; }
