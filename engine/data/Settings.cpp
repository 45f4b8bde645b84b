#include "engine/data/Settings.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

#include <nlohmann/json.hpp>

namespace Settings {
namespace {

nlohmann::json& Root() {
    static nlohmann::json root = nlohmann::json::object();
    return root;
}

// "window.width" as the path "/window/width".
nlohmann::json::json_pointer ToPointer(std::string_view name) {
    std::string path = "/" + std::string(name);
    std::replace(path.begin(), path.end(), '.', '/');
    return nlohmann::json::json_pointer(path);
}

const nlohmann::json* Find(std::string_view name) {
    const auto pointer = ToPointer(name);
    return Root().contains(pointer) ? &Root().at(pointer) : nullptr;
}

}  // namespace

void Load(std::initializer_list<std::filesystem::path> files) {
    Root() = nlohmann::json::object();
    for (const std::filesystem::path& path : files) {
        const std::optional<std::string> text = Files::Read(path);
        if (!text) continue;
        const auto read = nlohmann::json::parse(*text, nullptr, false, true);
        if (Ensure(read.is_object(), "settings: '{}' is no JSON object, ignored", path.string())) {
            Root().merge_patch(read);
        }
    }
}

std::string Text(std::string_view name, std::string_view byDefault) {
    const nlohmann::json* value = Find(name);
    return value && value->is_string() ? value->get<std::string>() : std::string(byDefault);
}

double Number(std::string_view name, double byDefault) {
    const nlohmann::json* value = Find(name);
    return value && value->is_number() ? value->get<double>() : byDefault;
}

bool Flag(std::string_view name, bool byDefault) {
    const nlohmann::json* value = Find(name);
    return value && value->is_boolean() ? value->get<bool>() : byDefault;
}

void Set(std::string_view name, std::string_view value) {
    // A number or truth value is taken as such: the command line knows only texts.
    auto read = nlohmann::json::parse(value, nullptr, false);
    const bool isPlain = read.is_number() || read.is_boolean();
    nlohmann::json patch = isPlain ? std::move(read) : nlohmann::json(std::string(value));
    std::string_view rest = name;
    while (!rest.empty()) {
        const size_t dot = rest.rfind('.');
        patch = {{std::string(rest.substr(dot == std::string_view::npos ? 0 : dot + 1)), std::move(patch)}};
        rest = dot == std::string_view::npos ? std::string_view() : rest.substr(0, dot);
    }
    Root().merge_patch(patch);
}

}  // namespace Settings
