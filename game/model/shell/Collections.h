#pragma once

#include "engine/base/Dictionary.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <vector>

// Conversions between lists and dictionaries. Throws std::invalid_argument for duplicate keys.
//   auto byID = Tarvik::Utils::ListToDictionary(l_sales, &SaleData::ID);
namespace Tarvik::Utils {

template <class T, class Key, class Value>
auto ListToNonStringDictionary(const std::vector<T>& list, Key key, Value value) {
    Dictionary<std::decay_t<std::invoke_result_t<Key&, const T&>>, std::decay_t<std::invoke_result_t<Value&, const T&>>>
        dictionary;
    for (const T& item : list) {
        if (dictionary.emplace(std::invoke(key, item), std::invoke(value, item)).second) continue;
        throw std::invalid_argument("duplicate key");
    }
    return dictionary;
}

template <class T, class Key>
auto ListToNonStringDictionary(const std::vector<T>& list, Key key) {
    return ListToNonStringDictionary(list, key, std::identity{});
}

// With text keys.
template <class T, class Key, class... Value>
auto ListToDictionary(const std::vector<T>& list, Key key, Value... value) {
    const auto text = [&key](const T& item) -> std::string { return std::invoke(key, item); };
    return ListToNonStringDictionary(list, text, value...);
}

// In the order of the dictionary.
template <class Source, class Make>
auto DictionaryToList(const Source& dictionary, Make make) {
    using Key = typename Source::key_type;
    using Value = typename Source::mapped_type;
    std::vector<std::decay_t<std::invoke_result_t<Make&, const Key&, const Value&>>> list;
    for (const auto& [key, value] : dictionary) list.push_back(make(key, value));
    return list;
}

template <class T>
void AddIfNotContained(std::vector<T>& list, const T& item) {
    if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

}  // namespace Tarvik::Utils
