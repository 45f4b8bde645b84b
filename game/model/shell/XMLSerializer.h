#pragma once

#include "engine/base/Dictionary.h"
#include "engine/data/XmlBinder.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Type name of an enumeration in XML. Specialize it next to the enumeration's names.
template <class T>
struct XmlTypeName;  // static constexpr std::string_view VALUE = "CurrencyType";

// A dictionary that is stored with the names of its keys.
template <class Key, class T>
class SerializableDictionary : public Dictionary<Key, T> {
public:
    using Dictionary<Key, T>::Dictionary;
    static XmlKeys Keys() {
        if constexpr (std::is_enum_v<Key>) {
            static constexpr auto NAMES = NamesOf(Key{});
            return {XmlTypeName<Key>::VALUE, NAMES};
        } else {
            return {};
        }
    }
};

// Stores records as encrypted XML in the preferences. Never throws: errors are logged and reported once, and the result
// is empty. Include only in .cpp files.
//
//   XMLSerializer::Serialize("currencySetting.xml", balances);
//   const auto balances = XMLSerializer::Deserialize<Balances>("currencySetting.xml");
class XMLSerializer {
public:
    static inline bool EncryptionOn = true;

    template <class T>
    static void Serialize(const std::string& fileName, const T& record) {
        Write(fileName, NameOf<T>(), KeysOf<T>(), [&](Binder& binder) { binder.Item(const_cast<T&>(record)); });
    }
    template <class T>
    static std::optional<T> Deserialize(const std::string& fileName) {
        const auto text = LoadKept(fileName);
        return text ? Read<T>(*text, "- Deserialization Error") : std::nullopt;
    }
    template <class T>
    static std::optional<T> Deserialize2(const std::string& text) {  // parses a text instead of a file
        return Read<T>(text, "- Deserialization2 Error");
    }
    static bool Has(const std::string& fileName);

private:
    using Bind = std::function<void(Binder&)>;
    static void Write(const std::string& fileName, const char* root, XmlKeys keys, const Bind& bind);
    static bool ReadText(const std::string& text, XmlKeys keys, const char* event, const Bind& bind);
    static std::optional<std::string> LoadKept(const std::string& fileName);  // empty if missing or damaged

    template <class T>
    static std::optional<T> Read(const std::string& text, const char* event) {
        T record{};
        const bool isRead = ReadText(text, KeysOf<T>(), event, [&](Binder& binder) { binder.Item(record); });
        return isRead ? std::optional<T>(std::move(record)) : std::nullopt;
    }
    template <class T>
    static XmlKeys KeysOf() {
        if constexpr (requires { T::Keys(); })
            return T::Keys();
        else
            return {};
    }
    template <class T>
    static const char* NameOf() {
        if constexpr (requires { T::XML_NAME; })
            return T::XML_NAME;
        else
            return "dictionary";
    }
};
