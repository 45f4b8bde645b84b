#include "engine/data/XmlBinder.h"

#include "engine/data/Format.h"
#include "engine/data/Json.h"

#include <set>
#include <stdexcept>

// --- writing

void XmlWriter::Write(const char* kind, const std::string& text) {
    pugi::xml_node node = std::exchange(b_isItem, false) ? m_node.append_child(kind) : m_node;
    node.text().set(text.c_str());
}

template <class T>
void XmlWriter::WriteJson(T& value) {
    Write("json", Json::Write(value));
}

bool XmlWriter::BeginField(const char* name, const FieldOptions& /*options*/) {
    m_node = m_node.append_child(name);
    return true;
}

bool XmlWriter::BeginRecord() {
    l_items.push_back(b_isItem);
    if (std::exchange(b_isItem, false)) m_node = m_node.append_child("record");
    return true;
}

void XmlWriter::EndRecord() {
    if (l_items.back()) m_node = m_node.parent();
    l_items.pop_back();
}

void XmlWriter::List(SequenceAccess& access) {
    const pugi::xml_node list = std::exchange(b_isItem, false) ? m_node.append_child("list") : m_node;
    const pugi::xml_node outer = std::exchange(m_node, list);
    for (size_t i = 0; i < access.Size(); ++i) {
        b_isItem = true;
        access.BindItem(*this, i);
    }
    m_node = outer;
    b_isItem = false;
}

void XmlWriter::Dictionary(DictionaryAccess& access) {
    pugi::xml_node dictionary = std::exchange(b_isItem, false) ? m_node.append_child("dictionary") : m_node;
    const pugi::xml_node outer = m_node;
    for (const std::string& key : access.Keys()) {
        pugi::xml_node item = dictionary.append_child("item");
        const auto name = m_keys.l_names.empty() ? key : std::string(m_keys.l_names[std::stoul(key)]);
        item.append_child("key").append_child(std::string(m_keys.s_type).c_str()).text().set(name.c_str());
        m_node = item.append_child("value");
        b_isItem = true;
        access.BindItem(*this, key);
    }
    m_node = outer;
    b_isItem = false;
}

void XmlWriter::Optional(OptionalAccess& access) {
    if (access.HasValue()) return access.BindValue(*this);
    if (!b_isItem) m_node.append_attribute("none") = true;
    b_isItem = false;
}

// --- reading

void XmlReader::Fail(std::string_view problem) const {
    throw std::invalid_argument(fmt::format("{} {}", m_node.path(), problem));
}

template <class T, class Parsed>
void XmlReader::Assign(T& value, const Parsed& parsed) {
    if (!parsed) Fail("is not a number of the expected type");
    value = *parsed;
}

template <class T>
void XmlReader::ReadJson(T& value) {
    if (!Json::Read(Text(), value)) Fail("can't be read");
}

bool XmlReader::BeginField(const char* name, const FieldOptions& options) {
    const pugi::xml_node field = m_node.child(name);
    if (!field || options.readOnly) return false;
    m_node = field;
    return true;
}

void XmlReader::Value(bool& value) {
    const std::string text = Text();
    if (text != "true" && text != "false") Fail("is not a boolean");
    value = text == "true";
}
void XmlReader::Value(int& value) { Assign(value, Parse::Int(Text())); }
void XmlReader::Value(int64_t& value) { Assign(value, Parse::Int64(Text())); }
void XmlReader::Value(float& value) { Assign(value, Parse::Float(Text())); }
void XmlReader::Value(double& value) { Assign(value, Parse::Double(Text())); }

void XmlReader::List(SequenceAccess& access) {
    const pugi::xml_node list = m_node;
    const auto items = list.children();
    access.Resize(0);
    access.Resize(static_cast<size_t>(std::distance(items.begin(), items.end())));
    size_t index = 0;
    for (const pugi::xml_node item : items) {
        if (index == access.Size()) Fail("has too many items");
        m_node = item;
        access.BindItem(*this, index++);
    }
    m_node = list;
}

std::string XmlReader::KeyOf(pugi::xml_node item) const {
    const std::string text = item.child("key").first_child().text().get();
    if (m_keys.l_names.empty()) return text;
    const auto found = std::find(m_keys.l_names.begin(), m_keys.l_names.end(), text);
    if (found == m_keys.l_names.end()) Fail(fmt::format("has an unknown key: {}", text));
    return std::to_string(found - m_keys.l_names.begin());
}

void XmlReader::Dictionary(DictionaryAccess& access) {
    const pugi::xml_node dictionary = m_node;
    std::set<std::string> known;
    access.Clear();
    for (const pugi::xml_node item : dictionary.children()) {
        if (std::string_view(item.name()) != "item") Fail("contains other elements than items");
        const std::string key = KeyOf(item);
        if (!known.insert(key).second) Fail(fmt::format("has a duplicate key: {}", key));
        m_node = item.child("value").first_child();
        if (!m_node) Fail("has an item without a value");
        access.BindItem(*this, key);
        m_node = dictionary;
    }
}

void XmlReader::Optional(OptionalAccess& access) {
    access.SetHasValue(!m_node.attribute("none").as_bool());
    if (access.HasValue()) access.BindValue(*this);
}
