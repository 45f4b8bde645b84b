#pragma once

#include "engine/data/Binder.h"

#include <nlohmann/json.hpp>

// Reads and writes field lists as parsed JSON, for code that needs more than Json.h. Include it only in .cpp files,
// because the library is large.

using JsonValue = nlohmann::ordered_json;

// Parses text from outside. Returns nothing if it isn't JSON or nested too deeply. Allows comments.
std::optional<JsonValue> ParseJson(std::string_view text);
// The line, starting at 1, of the first syntax error. 0 without any.
int LineOfSyntaxError(std::string_view text);

enum class JsonNames {
    Keys,    // saved records: short keys if defined
    Fields,  // scene files and the driver
};

class JsonWriter : public Binder {
public:
    explicit JsonWriter(JsonNames names = JsonNames::Keys) : m_names(names) {}

    template <class T>
    JsonValue Write(T& value) {
        Item(value);
        return Take();
    }
    JsonValue Take() { return std::move(m_value); }

protected:
    bool BeginField(const char* name, const FieldOptions& options) override;
    void EndField() override;
    void Value(bool& value) override { m_value = value; }
    void Value(int& value) override { m_value = value; }
    void Value(int64_t& value) override { m_value = value; }
    void Value(float& value) override;
    void Value(double& value) override { m_value = value; }
    void Value(std::string& value) override { m_value = value; }
    void Value(Vec2& value) override;
    void Value(Vec3& value) override;
    void Value(Vec4& value) override;
    void Value(Quat& value) override;
    void Value(Colour& value) override;
    void Value(Curve& value) override;
    void Value(Gradient& value) override;
    void Value(std::vector<uint8_t>& bytes) override;
    // Records can't contain references to objects; scene tools write their path.
    void Reference(ReferenceAccess&) override { m_value = nullptr; }
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;
    bool BeginRecord() override;
    void EndRecord() override;

    JsonValue m_value;  // the last one written

private:
    using Members = JsonValue::object_t;
    struct Open {
        Members l_members, l_readOnly;
        const char* s_field = nullptr;
        bool b_isReadOnly = false;
    };
    JsonNames m_names;
    std::vector<Open> l_open;
};

class JsonReader : public Binder {
public:
    struct Problem {
        std::vector<std::string> l_path;  // members and indices, from the root
        std::string s_text;               // such as "not a number"
        std::string Path() const;         // joined with slashes
    };

    explicit JsonReader(JsonNames names = JsonNames::Keys) : m_names(names) {}

    template <class T>
    void Read(const JsonValue& source, T& value) {
        m_source = &source;
        Item(value);
    }
    void SetSource(const JsonValue& source) { m_source = &source; }
    void ReportUnknownMembers() { b_reportsUnknown = true; }
    const std::vector<Problem>& Problems() const { return l_problems; }

protected:
    bool BeginField(const char* name, const FieldOptions& options) override;
    void EndField() override;
    void Value(bool& value) override;
    void Value(int& value) override;
    void Value(int64_t& value) override;
    void Value(float& value) override;
    void Value(double& value) override;
    void Value(std::string& value) override;
    void Value(Vec2& value) override;
    void Value(Vec3& value) override;
    void Value(Vec4& value) override;
    void Value(Quat& value) override;
    void Value(Colour& value) override;
    void Value(Curve& value) override;
    void Value(Gradient& value) override;
    void Value(std::vector<uint8_t>& bytes) override;
    void Enumeration(int& value, std::span<const std::string_view> names) override;
    void Reference(ReferenceAccess&) override {}
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;
    bool BeginRecord() override;
    void EndRecord() override;

    const JsonValue& Source() const { return *m_source; }
    void Report(std::string text);

private:
    struct Open {
        const JsonValue* m_object;
        size_t i_next = 0;  // members are usually in the order of the field list
        std::vector<std::string_view> l_knownMembers;
    };
    struct Step {
        const JsonValue* m_outer;
        std::string_view s_name;
        size_t i_index = 0;
    };
    void Enter(const JsonValue& source, std::string_view name, size_t index = 0);
    void Leave();
    template <class T>
    void Integer(T& value);
    template <class T>
    void Number(T& value);

    JsonNames m_names;
    bool b_reportsUnknown = false;
    const JsonValue* m_source = nullptr;
    std::vector<Open> l_open;
    std::vector<Step> l_steps;
    std::vector<Problem> l_problems;
};
