#include "engine/data/JsonBinder.h"

#include <sodium.h>

#include <charconv>

namespace {

// Writes 0.1f as 0.1, not 0.10000000149011612.
double Widen(float value) {
    std::array<char, 32> text;
    const auto [end, error] = std::to_chars(text.data(), text.data() + text.size(), value);
    double wide = value;
    if (error == std::errc{}) std::from_chars(text.data(), end, wide);
    return wide;
}

JsonValue ListOf(std::initializer_list<float> numbers) {
    JsonValue list = JsonValue::array();
    for (const float number : numbers) list.push_back(Widen(number));
    return list;
}

}  // namespace

bool JsonWriter::BeginField(const char* name, const FieldOptions& options) {
    Open& open = l_open.back();
    open.s_field = options.key && m_names == JsonNames::Keys ? options.key : name;
    open.b_isReadOnly = options.readOnly;
    return true;
}

void JsonWriter::EndField() {
    Open& open = l_open.back();
    (open.b_isReadOnly ? open.l_readOnly : open.l_members).emplace_back(open.s_field, std::move(m_value));
}

bool JsonWriter::BeginRecord() {
    l_open.emplace_back();
    return true;
}

void JsonWriter::EndRecord() {
    Open& open = l_open.back();
    for (auto& member : open.l_readOnly) open.l_members.emplace_back(member.first, std::move(member.second));
    m_value = std::move(open.l_members);
    l_open.pop_back();
}

void JsonWriter::Value(float& value) { m_value = Widen(value); }
void JsonWriter::Value(Vec2& value) { m_value = ListOf({value.x, value.y}); }
void JsonWriter::Value(Vec3& value) { m_value = ListOf({value.x, value.y, value.z}); }
void JsonWriter::Value(Vec4& value) { m_value = ListOf({value.x, value.y, value.z, value.w}); }
void JsonWriter::Value(Quat& value) { m_value = ListOf({value.x, value.y, value.z, value.w}); }
void JsonWriter::Value(Colour& value) { m_value = ListOf({value.r, value.g, value.b, value.a}); }

void JsonWriter::Value(Curve& value) {
    m_value = JsonValue::array();
    for (const Curve::Key& key : value.l_keys) {
        m_value.push_back(ListOf({key.f_time, key.f_value, key.f_inSlope, key.f_outSlope}));
    }
}

void JsonWriter::Value(Gradient& value) {
    JsonValue colours = JsonValue::array(), alphas = JsonValue::array();
    for (const auto& [time, colour] : value.l_colours) {
        colours.push_back(ListOf({time, colour.r, colour.g, colour.b}));
    }
    for (const auto& [time, alpha] : value.l_alphas) alphas.push_back(ListOf({time, alpha}));
    m_value = {{"colours", std::move(colours)}, {"alphas", std::move(alphas)}};
}

void JsonWriter::Value(std::vector<uint8_t>& bytes) {
    std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // the terminating zero
    m_value = std::move(text);
}

void JsonWriter::List(SequenceAccess& access) {
    JsonValue list = JsonValue::array();
    for (size_t i = 0; i < access.Size(); ++i) {
        access.BindItem(*this, i);
        list.push_back(std::move(m_value));
    }
    m_value = std::move(list);
}

void JsonWriter::Dictionary(DictionaryAccess& access) {
    Members members;
    for (const std::string& key : access.Keys()) {
        access.BindItem(*this, key);
        members.emplace_back(key, std::move(m_value));
    }
    m_value = std::move(members);
}

void JsonWriter::Optional(OptionalAccess& access) {
    m_value = nullptr;
    if (access.HasValue()) access.BindValue(*this);
}
