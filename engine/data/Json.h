#pragma once

#include "engine/data/Binder.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Records as JSON text, by their field tables.
//
//   std::string text = Json::Write(playerData);
//   if (!Json::Read(text, playerData)) ...           // unchanged then
//
// Written compactly: members in the order of the table, under their short keys where there are any,
// read-only ones last; the shortest number that reads back to the same value; enumerations as numbers;
// dictionaries as objects; bytes as Base64; vectors and colours as lists; none as null.
// Reading ignores comments and unknown members. Missing ones, and null where a value can't be none, keep what the
// constructor gave. A member of another kind is a failure.
namespace Json {

namespace Detail {
using Bind = std::function<void(Binder&)>;
std::string Write(const Bind& bind);
bool Read(std::string_view text, const Bind& bind);
}  // namespace Detail

// Any bound kind: records, lists, dictionaries, what may be none.
template <class T>
std::string Write(const T& value) {
    // A table serves both ways and so is never const; writing changes nothing.
    return Detail::Write([&value](Binder& binder) { binder.Item(const_cast<T&>(value)); });
}

// Reads a new value aside and takes it over on success alone; else one log line tells what is wrong.
template <class T>
bool Read(std::string_view text, T& value) {
    T read{};
    if (!Detail::Read(text, [&read](Binder& binder) { binder.Item(read); })) return false;
    value = std::move(read);
    return true;
}

// Changes the members that the text holds. After a failure some may have changed.
template <class T>
bool Update(std::string_view text, T& value) {
    return Detail::Read(text, [&value](Binder& binder) { binder.Item(value); });
}

// The line of a member in the text, from 1, or of the last part of its path that is there. List items
// go by their index. Comments are allowed.
int LineOf(std::string_view text, const std::vector<std::string>& path);

}  // namespace Json
