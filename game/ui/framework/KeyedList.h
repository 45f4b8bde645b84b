#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A small dictionary that is walked in the order in which its keys came.
template <class T>
class KeyedList {
public:
    T* Find(std::string_view key) {
        const auto found = Place(key);
        return found == l_entries.end() ? nullptr : &found->second;
    }
    const T* Find(std::string_view key) const { return const_cast<KeyedList*>(this)->Find(key); }
    // The key must be new.
    void Add(std::string key, T value) { l_entries.emplace_back(std::move(key), std::move(value)); }
    void Remove(std::string_view key) {
        const auto found = Place(key);
        if (found != l_entries.end()) l_entries.erase(found);
    }
    void Clear() { l_entries.clear(); }

    size_t Size() const { return l_entries.size(); }
    auto begin() const { return l_entries.begin(); }
    auto end() const { return l_entries.end(); }

private:
    auto Place(std::string_view key) {
        return std::find_if(l_entries.begin(), l_entries.end(),
                            [key](const auto& entry) { return entry.first == key; });
    }
    std::vector<std::pair<std::string, T>> l_entries;
};
