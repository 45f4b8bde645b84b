#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The folder where the player's data lies. One program at a time has it. Files are written whole and in
// the order in which they were given, in the frame or beside it; what the disk refuses waits and is tried
// again. The last good version of each file stays beside it as NAME.before.
//
//   if (!Store::Open(folder)) ...                 // another copy of the game runs
//   Store::Write("preferences.json", text);
//   Store::Flush();
namespace Store {

// What the screens may have to tell.
enum class State {
    Kept,      // all is well
    Full,      // no room on the disk
    ReadOnly,  // nothing may be written there
    Failing,   // another reason, told in the log
};

// Without a folder nothing is kept and nothing is wrong. False: another program has it.
bool Open(const std::filesystem::path& folder);
const std::filesystem::path& Folder();
int OpenCount();  // another number: another folder, or the same one read anew
State GetState();

// None when missing or unreadable.
std::optional<std::string> Read(const std::string& name);
std::optional<std::string> ReadBefore(const std::string& name);  // the last good version

// What was read is not whole: the next writing keeps it as NAME.damaged, not as the last good version.
void SetDamaged(const std::string& name);

// Takes a file over; it reaches the disk with the next flush, behind all that were given earlier.
void Write(const std::string& name, std::string content);
bool IsKept();  // nothing waits
// Writes what waits. False when the disk refused; what then waits is tried again by the next call.
bool Flush();
// The same beside the frame, which doesn't wait.
void FlushBeside();

}  // namespace Store
