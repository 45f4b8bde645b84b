#include "engine/data/Json.h"

#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"

namespace Json {
namespace Detail {

std::string Write(const Bind& bind) {
    JsonWriter writer;
    bind(writer);
    // Texts from outside may contain invalid UTF-8. Saving must not fail because of them.
    return writer.Take().dump(-1, ' ', false, JsonValue::error_handler_t::replace);
}

bool Read(std::string_view text, const Bind& bind) {
    const JsonValue source = JsonValue::parse(text, nullptr, false, true);
    if (!Ensure(!source.is_discarded(), "json: a text of {} bytes is not valid JSON", text.size())) return false;
    JsonReader reader;
    reader.SetSource(source);
    bind(reader);
    if (reader.Problems().empty()) return true;
    Log::Error("json: '{}': {}", reader.Problems()[0].Path(), reader.Problems()[0].s_text);
    return false;
}

bool ReadForeign(std::string_view text, const Bind& bind) {
    const std::optional<JsonValue> source = ParseJson(text);
    if (!source) return false;
    JsonReader reader;
    reader.SetSource(*source);
    bind(reader);
    return reader.Problems().empty();
}

}  // namespace Detail

namespace {

// Follows a path through valid JSON text. Stops at anything unexpected.
class LineFinder {
public:
    explicit LineFinder(std::string_view text) : s_text(text) {}

    int Find(const std::vector<std::string>& path) {
        size_t found = SkipBlanks();
        for (const std::string& step : path) {
            const size_t next = Peek() == '{' ? FindMember(step) : Peek() == '[' ? FindItem(step) : NONE;
            if (next == NONE) break;
            found = next;
        }
        const size_t end = std::min(found, s_text.size());
        return 1 +
               static_cast<int>(std::count(s_text.begin(), s_text.begin() + static_cast<std::ptrdiff_t>(end), '\n'));
    }

private:
    static constexpr size_t NONE = std::string_view::npos;

    char Peek() const { return i_position < s_text.size() ? s_text[i_position] : '\0'; }

    // Skips spaces and comments.
    size_t SkipBlanks() {
        for (;;) {
            i_position = std::min(s_text.find_first_not_of(" \t\r\n", i_position), s_text.size());
            const std::string_view rest = s_text.substr(i_position);
            if (rest.starts_with("//")) {
                i_position = std::min(s_text.find('\n', i_position), s_text.size());
            } else if (rest.starts_with("/*")) {
                i_position = std::min(s_text.find("*/", i_position + 2), s_text.size() - 2) + 2;
            } else {
                return i_position;
            }
        }
    }

    std::string_view String() {
        const size_t begin = ++i_position;
        while (Peek() != '"' && Peek() != '\0') i_position += Peek() == '\\' ? 2 : 1;
        const size_t end = std::min(i_position, s_text.size());
        i_position = end + 1;
        return s_text.substr(begin, end - begin);
    }

    void SkipValue() {
        int depth = 0;
        do {
            SkipBlanks();
            const char c = Peek();
            if (c == '\0') return;
            if (c == '"') {
                String();
                continue;
            }
            if (c == '{' || c == '[') ++depth;
            if (c == '}' || c == ']') --depth;
            const bool isMark = std::string_view("{}[],:").find(c) != NONE;
            i_position =
                isMark ? i_position + 1 : std::min(s_text.find_first_of("{}[],: \t\r\n/\"", i_position), s_text.size());
        } while (depth > 0);
    }

    // Both stop at the requested value and return the position where it starts.
    size_t FindMember(const std::string& name) {
        ++i_position;
        while (SkipBlanks(), Peek() == '"') {
            const size_t place = i_position;
            const bool isIt = String() == name;
            SkipBlanks();
            ++i_position;  // the colon
            SkipBlanks();
            if (isIt) return place;
            SkipValue();
            if (SkipBlanks(), Peek() != ',') return NONE;
            ++i_position;
        }
        return NONE;
    }

    size_t FindItem(const std::string& index) {
        ++i_position;
        for (int i = 0; SkipBlanks(), Peek() != ']' && Peek() != '\0'; ++i) {
            if (std::to_string(i) == index) return i_position;
            SkipValue();
            if (SkipBlanks(), Peek() != ',') return NONE;
            ++i_position;
        }
        return NONE;
    }

    std::string_view s_text;
    size_t i_position = 0;
};

}  // namespace

int LineOf(std::string_view text, const std::vector<std::string>& path) { return LineFinder(text).Find(path); }

}  // namespace Json

std::optional<JsonValue> ParseJson(std::string_view text) {
    constexpr int MAX_DEPTH = 32;  // merging and writing are recursive
    bool isTooDeep = false;
    const auto check = [&isTooDeep](int depth, JsonValue::parse_event_t, JsonValue&) {
        isTooDeep |= depth > MAX_DEPTH;
        return !isTooDeep;
    };
    JsonValue value = JsonValue::parse(text, check, false, true);
    if (value.is_discarded() || isTooDeep) return {};
    return value;
}

int LineOfSyntaxError(std::string_view text) {
    try {
        [[maybe_unused]] const JsonValue value = JsonValue::parse(text, nullptr, true, true);
        return 0;
    } catch (const JsonValue::parse_error& error) {
        return 1 + static_cast<int>(std::ranges::count(text.substr(0, error.byte > 0 ? error.byte - 1 : 0), '\n'));
    }
}
