#pragma once

#include "engine/data/Binder.h"

#include <pugixml.hpp>

#include <span>
#include <string>
#include <string_view>
#include <vector>

// Reads and writes field lists as XML, for code that needs more than XMLSerializer. Include it only in .cpp files.
//
// A field is an element with its name. Items of lists and dictionaries are named after their type:
//
//   <Purse><i_coins>5</i_coins><l_marks><int>1</int><int>2</int></l_marks></Purse>
//   <dictionary><item><key><string>a</string></key><value><float>0.5</float></value></item></dictionary>

// How dictionary keys that aren't text are written.
struct XmlKeys {
    std::string_view s_type = "string";
    std::span<const std::string_view> l_names = {};  // names of an enumeration
};

class XmlWriter : public Binder {
public:
    explicit XmlWriter(pugi::xml_node root, XmlKeys keys = {}) : m_node(root), m_keys(keys) {}

protected:
    bool BeginField(const char* name, const FieldOptions& options) override;
    void EndField() override { m_node = m_node.parent(); }
    void Value(bool& value) override { Write("boolean", value ? "true" : "false"); }
    void Value(int& value) override { Write("int", fmt::to_string(value)); }
    void Value(int64_t& value) override { Write("long", fmt::to_string(value)); }
    void Value(float& value) override { Write("float", fmt::to_string(value)); }
    void Value(double& value) override { Write("double", fmt::to_string(value)); }
    void Value(std::string& value) override { Write("string", value); }
    void Value(Vec2& value) override { WriteJson(value); }
    void Value(Vec3& value) override { WriteJson(value); }
    void Value(Vec4& value) override { WriteJson(value); }
    void Value(Quat& value) override { WriteJson(value); }
    void Value(Colour& value) override { WriteJson(value); }
    void Value(Curve& value) override { WriteJson(value); }
    void Value(Gradient& value) override { WriteJson(value); }
    void Value(std::vector<uint8_t>& bytes) override { WriteJson(bytes); }
    void Reference(ReferenceAccess&) override {}
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;
    bool BeginRecord() override;
    void EndRecord() override;

private:
    void Write(const char* kind, const std::string& text);
    template <class T>
    void WriteJson(T& value);

    pugi::xml_node m_node;
    XmlKeys m_keys;
    bool b_isItem = false;      // the next value is an item and still needs an element
    std::vector<bool> l_items;  // one entry per open record
};

// Missing elements keep their value. Throws std::invalid_argument with the path of the invalid element.
class XmlReader : public Binder {
public:
    explicit XmlReader(pugi::xml_node root, XmlKeys keys = {}) : m_node(root), m_keys(keys) {}

protected:
    bool BeginField(const char* name, const FieldOptions& options) override;
    void EndField() override { m_node = m_node.parent(); }
    void Value(bool& value) override;
    void Value(int& value) override;
    void Value(int64_t& value) override;
    void Value(float& value) override;
    void Value(double& value) override;
    void Value(std::string& value) override { value = Text(); }
    void Value(Vec2& value) override { ReadJson(value); }
    void Value(Vec3& value) override { ReadJson(value); }
    void Value(Vec4& value) override { ReadJson(value); }
    void Value(Quat& value) override { ReadJson(value); }
    void Value(Colour& value) override { ReadJson(value); }
    void Value(Curve& value) override { ReadJson(value); }
    void Value(Gradient& value) override { ReadJson(value); }
    void Value(std::vector<uint8_t>& bytes) override { ReadJson(bytes); }
    void Reference(ReferenceAccess&) override {}
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;

private:
    std::string Text() const { return m_node.text().get(); }
    [[noreturn]] void Fail(std::string_view problem) const;
    std::string KeyOf(pugi::xml_node item) const;
    template <class T, class Parsed>
    void Assign(T& value, const Parsed& parsed);
    template <class T>
    void ReadJson(T& value);

    pugi::xml_node m_node;  // the element with the next value
    XmlKeys m_keys;
};
