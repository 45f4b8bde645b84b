#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// What the game is told to keep: numbers and texts by key. Values are in force at once and reach the
// disk with Flush: on pause, on quit, and when somebody asks. An empty text is a value.
class Preferences {
public:
    // Reads DIR/preferences.json; without Open everything stays in memory. An unreadable file is kept
    // aside under another name.
    static void Open(const std::filesystem::path& folder);
    // Where the player's data lies; empty without Open.
    static const std::filesystem::path& Folder();

    static bool Has(std::string_view key);
    // The default also when the key holds the other kind.
    static int Int(std::string_view key, int byDefault = 0);
    static std::string Text(std::string_view key, std::string_view byDefault = {});

    static void SetInt(std::string_view key, int value);
    static void SetText(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // Written whole beside the old file, then put in its place: a crash leaves the old or the new one.
    // Does nothing when nothing changed. False when the disk refused; the next call tries again.
    static bool Flush();
    static int FlushCount();  // files written since the start, for tests that count them
};
