#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The folder of the player's data, locked by one process at a time. Files are written atomically and in order,
// immediately or in the background; failed writes are retried. The previous version of each file is kept as
// NAME.before.
//
//   if (!Store::Open(folder)) ...                 // the game is already running
//   Store::Write("preferences.json", text);
//   Store::Flush();
namespace Store {

// Shown to the player if anything is wrong.
enum class State {
    Saved,     // everything is saved
    Full,      // the disk is full
    ReadOnly,  // the folder is read-only
    Failing,   // another error, see the log
};

// Discards what wasn't written to the previous folder: call Flush first. An empty path stores nothing and reports no
// errors. Returns false if another process uses the folder.
bool Open(const std::filesystem::path& folder);
const std::filesystem::path& Folder();
int FolderGeneration();  // changes each time a folder is opened
State GetState();

// Returns nothing if the file is missing. One that can't be read counts as damaged: the result is an empty text.
std::optional<std::string> Read(const std::string& name);
std::optional<std::string> ReadPrevious(const std::string& name);  // the previous version

// Marks the file as damaged: the next write keeps it as NAME.damaged instead of NAME.before.
void SetDamaged(const std::string& name);

// Queues a file for the next flush, after all files queued earlier.
void Write(const std::string& name, std::string content);
bool IsSaved();  // whether all writes are finished
// Writes all queued files. Returns false on a disk error; the next call tries again.
bool Flush();
// The same in the background.
void FlushAsync();

}  // namespace Store
