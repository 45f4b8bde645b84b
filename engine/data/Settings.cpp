#include "engine/data/Settings.h"

#include "engine/base/Log.h"
#include "engine/data/Checked.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"

#include <fmt/ranges.h>

namespace Settings {
namespace {

JsonValue& Root() {
    static JsonValue root = JsonValue::object();
    return root;
}

// Called in every frame: must not allocate.
const JsonValue* Find(std::string_view name) {
    const JsonValue* value = &Root();
    while (!name.empty()) {
        const size_t dot = std::min(name.find('.'), name.size());
        const auto found = value->is_object() ? value->find(name.substr(0, dot)) : value->end();
        if (found == value->end()) return nullptr;
        value = &*found;
        name.remove_prefix(std::min(dot + 1, name.size()));
    }
    return value;
}

// Numbers may also be written as text.
bool HasExpectedType(const JsonValue& value, const JsonValue& known) {
    return value.type() == known.type() || (value.is_number() && known.is_number()) ||
           (value.is_string() && known.is_number());
}

// Logs the line of each value that no earlier file defines, or with another type: it has no effect.
class Comparison {
public:
    Comparison(std::string file, std::string_view text) : s_file(std::move(file)), s_text(text) {}

    void Compare(const JsonValue& values, const JsonValue& known) {
        for (const auto& [name, value] : values.items()) {
            l_path.push_back(name);
            const auto same = known.find(name);
            if (same == known.end())
                Complain("there is no such setting");
            else if (!HasExpectedType(value, *same))
                Complain(fmt::format("this should be like {}", same->dump()));
            else if (value.is_object())
                Compare(value, *same);
            l_path.pop_back();
        }
    }

private:
    void Complain(std::string_view fault) const {
        Log::Warning("settings: {}:{}: '{}': {}", s_file, Json::LineOf(s_text, l_path), fmt::join(l_path, "."), fault);
    }

    std::string s_file;
    std::string_view s_text;
    std::vector<std::string> l_path;
};

}  // namespace

void Load(std::initializer_list<std::filesystem::path> files) {
    Root() = JsonValue::object();
    for (const std::filesystem::path& path : files) {
        const std::optional<std::string> text = Files::Read(path);
        if (!text) continue;
        const std::optional<JsonValue> read = ParseJson(*text);
        if (!Ensure(read && read->is_object(), "settings: {}:{}: not a JSON object; the file is ignored", path.string(),
                    std::max(1, LineOfSyntaxError(*text))))
            continue;
        if (!Root().empty()) Comparison(path.string(), *text).Compare(*read, Root());
        Root().merge_patch(*read);
    }
}

std::string Text(std::string_view name, std::string_view byDefault) {
    const JsonValue* value = Find(name);
    return value && value->is_string() ? value->get<std::string>() : std::string(byDefault);
}

double Number(std::string_view name, double byDefault) {
    const JsonValue* value = Find(name);
    return value && value->is_number() ? value->get<double>() : byDefault;
}

double Number(std::string_view name, double byDefault, double lowest, double highest) {
    const double given = Number(name, byDefault);
    if (given != byDefault) Checked::Assign(name, byDefault, given, lowest, highest);
    return byDefault;
}

bool Flag(std::string_view name, bool byDefault) {
    const JsonValue* value = Find(name);
    return value && value->is_boolean() ? value->get<bool>() : byDefault;
}

void Set(std::string_view name, std::string_view value) {
    // Converts numbers and booleans, because the command line passes only text.
    auto read = JsonValue::parse(value, nullptr, false);
    const bool isPlain = read.is_number() || read.is_boolean();
    JsonValue patch = isPlain ? std::move(read) : JsonValue(std::string(value));
    std::string_view rest = name;
    while (!rest.empty()) {
        const size_t dot = rest.rfind('.');
        patch = {{std::string(rest.substr(dot == std::string_view::npos ? 0 : dot + 1)), std::move(patch)}};
        rest = dot == std::string_view::npos ? std::string_view() : rest.substr(0, dot);
    }
    Root().merge_patch(patch);
}

}  // namespace Settings
