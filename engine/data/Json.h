#pragma once

#include "engine/data/Binder.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Converts records to JSON and back, using their field lists (Binder.h).
//
//   std::string text = Json::Write(playerData);
//   if (!Json::Read(text, playerData)) ...           // failed, playerData is unchanged
//
// Output is compact: members in the order of the field list, with short keys if defined, read-only members last;
// numbers in their shortest exact form; enumerations as numbers; dictionaries as objects; bytes as Base64; vectors and
// colours as lists; missing values as null. Reading ignores comments and unknown members. Missing members keep their
// default, and so does null for a value that isn't optional. A member of the wrong type is an error.
namespace Json {

namespace Detail {
using Bind = std::function<void(Binder&)>;
std::string Write(const Bind& bind);
bool Read(std::string_view text, const Bind& bind);
bool ReadForeign(std::string_view text, const Bind& bind);
}  // namespace Detail

// Accepts any supported type: records, lists, dictionaries, optional values.
template <class T>
std::string Write(const T& value) {
    // Bind() is not const because it also serves reading. Writing changes nothing.
    return Detail::Write([&value](Binder& binder) { binder.Item(const_cast<T&>(value)); });
}

// Changes the value only on success; otherwise logs the error.
template <class T>
bool Read(std::string_view text, T& value) {
    T read{};
    if (!Detail::Read(text, [&read](Binder& binder) { binder.Item(read); })) return false;
    value = std::move(read);
    return true;
}

// For texts that strangers write: limits their nesting, and doesn't log errors, which could fill the log.
template <class T>
std::optional<T> ReadForeign(std::string_view text) {
    T read{};
    if (!Detail::ReadForeign(text, [&read](Binder& binder) { binder.Item(read); })) return {};
    return read;
}

// Changes only the members in the text. After an error some of them may have changed.
template <class T>
bool Update(std::string_view text, T& value) {
    return Detail::Read(text, [&value](Binder& binder) { binder.Item(value); });
}

// The line number of a member, starting at 1, or of its closest existing parent. List items are addressed by index.
int LineOf(std::string_view text, const std::vector<std::string>& path);

}  // namespace Json
