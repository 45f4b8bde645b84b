#pragma once

#include "engine/data/Cipher.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

// Enciphered records among the preferences. One that can't be read is kept aside as KEY_damaged (or
// KEY_damaged2 and so on), never overwritten, and tried again by each start that finds no other: a
// cipher's key that comes back brings the progress back.
//
//   SavedRecord::Write("Save", progress);
//   const bool isThere = SavedRecord::Load("Save", [&](const std::string& text) { return Json::Read(text, progress);
//   });
namespace SavedRecord {

template <class Record>
void Write(const char* key, const Record& record) {
    Preferences::SetText(key, Cipher::Encipher(Json::Write(record)));
}

// Gives the deciphered text to the reader, who answers whether it can be used. False: there is none.
bool Load(const char* key, const std::function<bool(const std::string& text)>& read);

}  // namespace SavedRecord
