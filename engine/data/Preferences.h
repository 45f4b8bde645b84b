#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// Stored numbers and texts by key. Changes apply immediately and are written to disk by a flush: on pause, on quit and
// on request. An empty text is a value.
class Preferences {
public:
    // Reads DIR/preferences.json. Without Open everything stays in memory. A damaged entry is restored from the
    // previous version of the file. Returns false if another process uses the folder.
    static bool Open(const std::filesystem::path& folder);
    // The folder of the player's data; empty without Open.
    static const std::filesystem::path& Folder();
    // Whether the file had damaged entries.
    static bool WasDamaged();

    static bool Has(std::string_view key);
    // Returns the default if the key is missing or has the other type.
    static int Int(std::string_view key, int byDefault = 0);
    static std::string Text(std::string_view key, std::string_view byDefault = {});

    static void SetInt(std::string_view key, int value);
    static void SetText(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // Replaces the file atomically, if anything changed. Returns false on a disk error; the next call tries again.
    static bool Flush();
    // The same in the background, so that no frame is delayed.
    static void FlushAsync();
    // Whether everything is on disk or there is no folder. Cheap enough for every frame.
    static bool IsSaved();
    static std::string AsText();  // the content of the file, for tests
    static int FlushCount();      // number of files written since the start, for tests
};
