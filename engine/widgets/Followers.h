#pragma once

#include <vector>

// All of one kind that are on, for the layout's step that is theirs. The class keeps its place in the list:
// an i_layoutIndex, -1 at first; this is its friend. Those that leave make a hole: somebody may be walking
// the list.
template <class T>
class Followers {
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
    // The layout's step. Each looks first whether something it depends on changed.
    static void FollowAll() {
        Walk([](T& one) { one.Follow(); });
    }
    template <class Step>
    static void Walk(Step step) {
        for (size_t i = 0; i < Items().size(); ++i) {
            if (T* one = Items()[i]) step(*one);
        }
        if (!b_hasHoles) return;
        std::erase(Items(), nullptr);
        for (size_t i = 0; i < Items().size(); ++i) Items()[i]->i_layoutIndex = static_cast<int>(i);
        b_hasHoles = false;
    }

private:
    // Never freed: widgets may go at the very end of the program.
    static std::vector<T*>& Items() {
        static auto* items = new std::vector<T*>();
        return *items;
    }
    static inline bool b_hasHoles = false;
};
