#pragma once

#include "engine/data/Cipher.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

// Encrypted records in the preferences. An unreadable record is renamed to KEY_damaged (KEY_damaged2 and so on). As
// long as there is no newer record, each start tries it again: it becomes readable when the encryption key is restored.
//
//   SavedRecord::Write("Save", progress);
//   SavedRecord::Load("Save", [&](const std::string& text) { return Json::Read(text, progress); });
namespace SavedRecord {

template <class Record>
void Write(const char* key, const Record& record) {
    Preferences::SetText(key, Cipher::Encrypt(Json::Write(record)));
}

// Passes the decrypted text to the callback, which returns whether it is valid. Returns false if there is no valid
// record.
bool Load(const char* key, const std::function<bool(const std::string& text)>& read);

}  // namespace SavedRecord
