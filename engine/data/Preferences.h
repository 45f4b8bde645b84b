#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// What the game is told to keep: numbers and texts by key. Values are in force at once and reach the
// disk with a flush: on pause, on quit, and when somebody asks. An empty text is a value.
class Preferences {
public:
    // Reads DIR/preferences.json; without Open everything stays in memory. A damaged entry costs that entry
    // alone: its last good value comes back from the file before. False: another program has the folder.
    static bool Open(const std::filesystem::path& folder);
    // Where the player's data lies; empty without Open.
    static const std::filesystem::path& Folder();
    // What was opened had damaged entries.
    static bool WasDamaged();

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
    // The same without waiting for the disk: no frame stutters.
    static void FlushBeside();
    // Everything is on disk, or there is no folder. Cheap: ask in every frame.
    static bool IsKept();
    static std::string AsText();  // all of them, as a flush would write it; for tests that compare
    static int FlushCount();      // files given to the disk since the start, for tests that count them
};
