#pragma once

#include "engine/data/Format.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <vector>

// Helpers for lists: search, join, split, and parsing of number lists in configuration texts.
//   ArrayUtility::TransferIntArrayFromString(l_rewards, "500,1,1,1000");
struct ArrayUtility {
    template <class T, class Predicate>
    static int IndexOf(const std::vector<T>& list, Predicate predicate) {
        const auto found = std::ranges::find_if(list, predicate);
        return found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }
    // Returns a default value if no item matches.
    template <class T, class Predicate>
    static T FindItem(const std::vector<T>& list, Predicate predicate) {
        const auto found = std::ranges::find_if(list, predicate);
        return found == list.end() ? T{} : *found;
    }
    template <class T, class Predicate>
    static std::vector<T> FindItems(const std::vector<T>& list, Predicate predicate) {
        std::vector<T> found;
        std::ranges::copy_if(list, std::back_inserter(found), predicate);
        return found;
    }
    template <class T>
    static bool Contains(const std::vector<T>& list, const T& value) {
        return std::ranges::find(list, value) != list.end();
    }
    template <class T, class Action>
    static void Foreach(const std::vector<T>& list, Action action) {
        std::ranges::for_each(list, action);
    }
    template <class T>
    static std::vector<T> Concat(std::vector<T> first, const std::vector<T>& second) {
        first.insert(first.end(), second.begin(), second.end());
        return first;
    }
    // Returns the items from start to end, both included. Throws std::out_of_range.
    template <class T>
    static std::vector<T> SplitArray(const std::vector<T>& list, int start, int end) {
        if (start < 0 || end >= static_cast<int>(list.size()) || end < start - 1) {
            throw std::out_of_range("SplitArray: index out of range");
        }
        return {list.begin() + start, list.begin() + end + 1};
    }

    // Parses comma-separated numbers. An empty text keeps the old ones; invalid numbers are skipped.
    static void TransferFloatArrayFromString(std::vector<float>& numbers, std::string_view text) {
        Transfer(numbers, text, [](std::string_view piece) { return Parse::Float(piece); });
    }
    static void TransferIntArrayFromString(std::vector<int>& numbers, std::string_view text) {
        Transfer(numbers, text, [](std::string_view piece) { return Parse::Int(piece); });
    }

private:
    template <class T, class Read>
    static void Transfer(std::vector<T>& numbers, std::string_view text, Read read) {
        if (text.empty()) return;
        numbers.clear();
        for (size_t begin = 0; begin <= text.size();) {
            const size_t end = std::min(text.find(',', begin), text.size());
            if (const auto number = read(text.substr(begin, end - begin))) numbers.push_back(*number);
            begin = end + 1;
        }
    }
};
