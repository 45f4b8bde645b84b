#pragma once

#include <algorithm>
#include <concepts>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// A map that keeps insertion order, with the interface of std::map. Meant for a few dozen entries: they are stored
// contiguously and searched linearly. Adding or removing an entry invalidates references to the others.
template <class Key, class T>
class Dictionary {
public:
    using key_type = Key;
    using mapped_type = T;
    using value_type = std::pair<Key, T>;
    using Entries = std::vector<value_type>;
    using Lookup = std::conditional_t<std::same_as<Key, std::string>, std::string_view, Key>;

    Dictionary() = default;
    Dictionary(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) emplace(key, value);
    }

    auto begin() { return l_entries.begin(); }
    auto end() { return l_entries.end(); }
    auto begin() const { return l_entries.begin(); }
    auto end() const { return l_entries.end(); }
    size_t size() const { return l_entries.size(); }
    bool empty() const { return l_entries.empty(); }

    auto find(Lookup key) {
        return std::find_if(begin(), end(), [key](const value_type& entry) { return entry.first == key; });
    }
    auto find(Lookup key) const {
        return std::find_if(begin(), end(), [key](const value_type& entry) { return entry.first == key; });
    }
    // Returns null when the key is missing.
    const T* Get(Lookup key) const {
        const auto found = find(key);
        return found == end() ? nullptr : &found->second;
    }
    T* Get(Lookup key) { return const_cast<T*>(std::as_const(*this).Get(key)); }
    bool contains(Lookup key) const { return find(key) != end(); }
    const T& at(Lookup key) const {
        const auto found = find(key);
        if (found == end()) throw std::out_of_range("Dictionary: no such key");
        return found->second;
    }

    T& operator[](const Key& key) { return emplace(key).first->second; }
    // Returns false and changes nothing when the key exists.
    template <class... Args>
    std::pair<typename Entries::iterator, bool> emplace(Key key, Args&&... args) {
        const auto found = find(key);
        if (found != end()) return {found, false};
        l_entries.emplace_back(std::move(key), T(std::forward<Args>(args)...));
        return {end() - 1, true};
    }
    size_t erase(Lookup key) {
        const auto found = find(key);
        if (found == end()) return 0;
        l_entries.erase(found);
        return 1;
    }
    void clear() { l_entries.clear(); }

    bool operator==(const Dictionary&) const = default;

private:
    Entries l_entries;
};
