#include "engine/data/JsonBinder.h"

#include <fmt/ranges.h>
#include <sodium.h>

#include <charconv>
#include <limits>

namespace {

bool IsNumbers(const JsonValue& value, size_t least, size_t most) {
    return value.is_array() && value.size() >= least && value.size() <= most &&
           std::all_of(value.begin(), value.end(), [](const JsonValue& item) { return item.is_number(); });
}

float At(const JsonValue& list, size_t index, float otherwise = 0) {
    return index < list.size() ? list[index].get<float>() : otherwise;
}

// "#rrggbb", "#rrggbbaa" or three or four numbers up to 1.
bool ReadColour(const JsonValue& value, Colour& colour) {
    if (IsNumbers(value, 3, 4)) {
        colour = {At(value, 0), At(value, 1), At(value, 2), At(value, 3, 1)};
        return true;
    }
    if (!value.is_string()) return false;
    const std::string& text = value.get_ref<const std::string&>();
    if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) return false;
    uint32_t number = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + 1, end, number, 16).ptr != end) return false;
    const bool hasAlpha = text.size() == 9;
    colour = Colour::Hex(hasAlpha ? number >> 8 : number, hasAlpha ? static_cast<float>(number & 255) / 255 : 1);
    return true;
}

}  // namespace

std::string JsonReader::Problem::Path() const { return fmt::format("{}", fmt::join(l_path, "/")); }

// --- current position

void JsonReader::Enter(const JsonValue& source, std::string_view name, size_t index) {
    l_steps.push_back({m_source, name, index});
    m_source = &source;
}

void JsonReader::Leave() {
    m_source = l_steps.back().m_outer;
    l_steps.pop_back();
}

void JsonReader::Report(std::string text) {
    Problem problem{{}, std::move(text)};
    for (const Step& step : l_steps) {
        problem.l_path.push_back(step.s_name.data() ? std::string(step.s_name) : std::to_string(step.i_index));
    }
    l_problems.push_back(std::move(problem));
}

bool JsonReader::BeginRecord() {
    if (m_source->is_null()) return false;
    if (!m_source->is_object()) {
        Report("not an object");
        return false;
    }
    l_open.push_back({m_source, 0, {}});
    return true;
}

void JsonReader::EndRecord() {
    if (b_reportsUnknown) {
        const std::vector<std::string_view>& known = l_open.back().l_knownMembers;
        for (const auto& [name, value] : m_source->get_ref<const JsonValue::object_t&>()) {
            if (std::find(known.begin(), known.end(), name) != known.end()) continue;
            Enter(value, name);
            Report("unknown field");
            Leave();
        }
    }
    l_open.pop_back();
}

bool JsonReader::BeginField(const char* name, const FieldOptions& options) {
    Open& open = l_open.back();
    const std::string_view wanted = options.key && m_names == JsonNames::Keys ? options.key : name;
    if (b_reportsUnknown) open.l_knownMembers.push_back(wanted);
    if (options.readOnly) return false;
    const auto& members = open.m_object->get_ref<const JsonValue::object_t&>();
    for (size_t i = 0; i < members.size(); ++i) {
        const size_t index = (open.i_next + i) % members.size();
        const auto& [member, value] = *(members.begin() + static_cast<std::ptrdiff_t>(index));
        if (member != wanted) continue;
        open.i_next = index + 1;
        Enter(value, member);
        return true;
    }
    return false;
}

void JsonReader::EndField() { Leave(); }

// --- numbers and texts

template <class T>
void JsonReader::Integer(T& value) {
    if (m_source->is_null()) return;
    if (m_source->is_number_float()) {  // accepts 3.0
        const double number = m_source->get<double>();
        if (number != std::trunc(number)) return Report("not an integer");
        if (std::abs(number) >= std::ldexp(1.0, std::numeric_limits<T>::digits)) return Report("out of range");
        value = static_cast<T>(number);
        return;
    }
    if (!m_source->is_number()) return Report("not an integer");
    const bool isHuge = m_source->is_number_unsigned() && m_source->get<uint64_t>() >> 63;
    const auto number = m_source->get<int64_t>();
    if (isHuge || !std::in_range<T>(number)) return Report("out of range");
    value = static_cast<T>(number);
}

template <class T>
void JsonReader::Number(T& value) {
    if (m_source->is_null()) return;
    if (!m_source->is_number()) return Report("not a number");
    value = static_cast<T>(m_source->get<double>());
}

void JsonReader::Value(int& value) { Integer(value); }
void JsonReader::Value(int64_t& value) { Integer(value); }
void JsonReader::Value(double& value) { Number(value); }
void JsonReader::Value(float& value) {
    double number = static_cast<double>(value);
    Number(number);
    if (std::abs(number) > std::numeric_limits<float>::max()) return Report("out of range");
    value = static_cast<float>(number);
}

void JsonReader::Value(bool& value) {
    if (m_source->is_boolean()) {
        value = m_source->get<bool>();
    } else if (!m_source->is_null()) {
        Report("not a boolean");
    }
}

void JsonReader::Value(std::string& value) {
    if (m_source->is_string()) {
        value = m_source->get_ref<const std::string&>();
    } else if (!m_source->is_null()) {
        Report("not a string");
    }
}

void JsonReader::Enumeration(int& value, std::span<const std::string_view> names) {
    if (!m_source->is_string()) return Integer(value);
    const std::string& name = m_source->get_ref<const std::string&>();
    const auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end()) return Report(fmt::format("unknown value, expected one of {}", fmt::join(names, ", ")));
    value = static_cast<int>(found - names.begin());
}

void JsonReader::Value(std::vector<uint8_t>& bytes) {
    if (m_source->is_null()) return;
    if (!m_source->is_string()) return Report("invalid Base64");
    const std::string& text = m_source->get_ref<const std::string&>();
    std::vector<uint8_t> read(text.size());
    size_t size = 0;
    if (sodium_base642bin(read.data(), read.size(), text.data(), text.size(), nullptr, &size, nullptr,
                          sodium_base64_VARIANT_ORIGINAL) != 0) {
        return Report("invalid Base64");
    }
    read.resize(size);
    bytes = std::move(read);
}

// --- vectors, colours, curves

void JsonReader::Value(Vec2& value) {
    if (m_source->is_null()) return;
    if (!IsNumbers(*m_source, 2, 2)) return Report("expected 2 numbers");
    value = {At(*m_source, 0), At(*m_source, 1)};
}

void JsonReader::Value(Vec3& value) {
    if (m_source->is_null()) return;
    if (!IsNumbers(*m_source, 2, 3)) return Report("expected 2 or 3 numbers");
    value = {At(*m_source, 0), At(*m_source, 1), At(*m_source, 2, value.z)};
}

void JsonReader::Value(Vec4& value) {
    if (m_source->is_null()) return;
    if (!IsNumbers(*m_source, 4, 4)) return Report("expected 4 numbers");
    value = {At(*m_source, 0), At(*m_source, 1), At(*m_source, 2), At(*m_source, 3)};
}

void JsonReader::Value(Quat& value) {
    if (m_source->is_null()) return;
    if (IsNumbers(*m_source, 3, 3)) {
        value = Quat::FromEuler({At(*m_source, 0), At(*m_source, 1), At(*m_source, 2)});
    } else if (IsNumbers(*m_source, 4, 4)) {
        value = {At(*m_source, 0), At(*m_source, 1), At(*m_source, 2), At(*m_source, 3)};
    } else {
        Report("expected 3 angles or 4 numbers");
    }
}

void JsonReader::Value(Colour& value) {
    if (!m_source->is_null() && !ReadColour(*m_source, value)) {
        Report("invalid colour, expected #rrggbb, #rrggbbaa or a list of numbers");
    }
}

void JsonReader::Value(Curve& value) {
    if (m_source->is_null()) return;
    if (m_source->is_number()) {
        value = Curve::Constant(m_source->get<float>());
        return;
    }
    const char* problem = "invalid curve, expected a number, or keys of time, value and slopes";
    if (!m_source->is_array()) return Report(problem);
    std::vector<Curve::Key> keys;
    for (const JsonValue& key : *m_source) {
        if (!IsNumbers(key, 2, 4)) return Report(problem);
        keys.push_back({At(key, 0), At(key, 1), At(key, 2), At(key, 3)});
    }
    value = Curve(std::move(keys));
}

// A single colour, or lists of colour and alpha keys. A colour key is [time, r, g, b] or [time, "#rrggbb"].
void JsonReader::Value(Gradient& value) {
    if (m_source->is_null()) return;
    Gradient read;
    Colour single;
    if (ReadColour(*m_source, single)) {
        read.l_colours = {{0, single}};
        read.l_alphas = {{0, single.a}};
        value = std::move(read);
        return;
    }
    const char* problem = "invalid gradient, expected a colour, or 'colours' and 'alphas' with their times";
    if (!m_source->is_object()) return Report(problem);
    for (const JsonValue& key : m_source->value("colours", JsonValue::array())) {
        Colour colour;
        if (IsNumbers(key, 4, 4)) {
            colour = {At(key, 1), At(key, 2), At(key, 3)};
        } else if (!key.is_array() || key.size() != 2 || !key[0].is_number() || !ReadColour(key[1], colour)) {
            return Report(problem);
        }
        read.l_colours.push_back({At(key, 0), colour});
    }
    for (const JsonValue& key : m_source->value("alphas", JsonValue::array())) {
        if (!IsNumbers(key, 2, 2)) return Report(problem);
        read.l_alphas.push_back({At(key, 0), At(key, 1)});
    }
    value = std::move(read);
}

// --- lists, dictionaries, optional values

void JsonReader::List(SequenceAccess& access) {
    if (m_source->is_null()) return;
    if (!m_source->is_array()) return Report("not a list");
    const JsonValue& items = *m_source;
    access.Resize(0);  // so that new items are default-constructed
    access.Resize(items.size());
    if (access.Size() < items.size()) Report("too many items");
    for (size_t i = 0; i < std::min(items.size(), access.Size()); ++i) {
        Enter(items[i], {}, i);
        access.BindItem(*this, i);
        Leave();
    }
}

void JsonReader::Dictionary(DictionaryAccess& access) {
    if (m_source->is_null()) return;
    if (!m_source->is_object()) return Report("not an object");
    access.Clear();
    for (const auto& [key, value] : m_source->get_ref<const JsonValue::object_t&>()) {
        Enter(value, key);
        try {
            access.BindItem(*this, key);
        } catch (const std::invalid_argument&) {
            Report("the key is not an integer");
        }
        Leave();
    }
}

void JsonReader::Optional(OptionalAccess& access) {
    access.SetHasValue(false);
    if (m_source->is_null()) return;
    access.SetHasValue(true);
    access.BindValue(*this);
}
