/*
 * Gives dictionaries and lists a form made of plain fields, so that one Bind handles both writing
 * and reading. The wrappers inherit from the container and keep a second copy of its content in
 * public lists; only these lists reach the binder. The copy is made just before binding and the
 * container is refilled from it right after, so changes to the lists at other times are lost.
 */
#pragma once

#include "engine/base/Dictionary.h"
#include "engine/base/Log.h"
#include "engine/data/Field.h"

#include <vector>

// Containers for record types that only support plain fields and lists: converted to lists for writing and rebuilt
// after reading.

template <class Key, class T>
class JsonUtility_SerializableDictionary : public Dictionary<Key, T> {
public:
    std::vector<Key> keys;
    std::vector<T> values;  // same order as the keys

    // Clears the lists first, as Bind may run many times on the same object and would otherwise
    // append the entries again.
    void OnBeforeSerialize() {
        keys.clear();
        values.clear();
        for (const auto& [key, value] : *this) {
            keys.push_back(key);
            values.push_back(value);
        }
    }
    void OnAfterDeserialize() {
        this->clear();
        // A key and its value share an index, so lists of different lengths can't be paired; the
        // dictionary then stays empty.
        const bool isWhole = keys.size() == values.size();
        if (!Ensure(isWhole,
                    "there are {} keys and {} values after deserialization. Make sure that both key and value types "
                    "are serializable.",
                    keys.size(), values.size()))
            return;
        for (size_t i = 0; i < keys.size(); ++i) this->emplace(keys[i], values[i]);
    }

    // The order matters in both directions: when writing, the lists must be current before FIELD;
    // when reading, FIELD replaces them before the dictionary is rebuilt.
    template <class Binder>
    void Bind(Binder& binder) {
        OnBeforeSerialize();
        FIELD(keys);
        FIELD(values);
        OnAfterDeserialize();
    }
};

template <class T>
class JsonUtility_SerializableList : public std::vector<T> {
public:
    std::vector<T> itemList;

    void OnBeforeSerialize() { itemList.assign(this->begin(), this->end()); }
    void OnAfterDeserialize() { this->assign(itemList.begin(), itemList.end()); }

    template <class Binder>
    void Bind(Binder& binder) {
        OnBeforeSerialize();
        FIELD(itemList);
        OnAfterDeserialize();
    }
};

namespace Tarvik {

template <class Key, class T>
using _SerializableDictionary = JsonUtility_SerializableDictionary<Key, T>;

template <class T>
struct _SerializableList {
    // Bound directly, without a second copy to keep in step.
    std::vector<T> l;

    T& operator[](size_t index) { return l[index]; }
    const T& operator[](size_t index) const { return l[index]; }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(l);
    }
};

}  // namespace Tarvik
