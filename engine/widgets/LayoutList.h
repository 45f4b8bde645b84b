#pragma once

#include <vector>

// The enabled instances of a class, for its step of the layout. The class stores its position in i_layoutIndex
// (initially -1) and declares this class as a friend. Removed instances leave an empty entry, because the list may be
// in use.
template <class T>
class LayoutList {
public:
    static void Add(T& one) {
        if (one.i_layoutIndex >= 0) return;
        one.i_layoutIndex = static_cast<int>(Items().size());
        Items().push_back(&one);
    }
    static void Remove(T& one) {
        if (one.i_layoutIndex < 0) return;
        Items()[static_cast<size_t>(one.i_layoutIndex)] = nullptr;
        b_hasHoles = true;
        one.i_layoutIndex = -1;
    }
    // Updates all instances. Each checks first whether anything it depends on has changed.
    static void UpdateAll() {
        ForEach([](T& one) { one.UpdateLayout(); });
    }
    template <class Step>
    static void ForEach(Step step) {
        for (size_t i = 0; i < Items().size(); ++i) {
            if (T* one = Items()[i]) step(*one);
        }
        if (!b_hasHoles) return;
        std::erase(Items(), nullptr);
        for (size_t i = 0; i < Items().size(); ++i) Items()[i]->i_layoutIndex = static_cast<int>(i);
        b_hasHoles = false;
    }

private:
    // Never freed, because widgets may be destroyed during static destruction.
    static std::vector<T*>& Items() {
        static auto* items = new std::vector<T*>();
        return *items;
    }
    static inline bool b_hasHoles = false;
};
