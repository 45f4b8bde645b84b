#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

// What the desktop shows: messages in its corner, files in their folder. Through the session's bus. Each call waits for
// the bus: for threads of their own, and programs without a picture.
namespace SessionBus {

struct Notice {
    std::string s_title, s_text, s_picture;  // a file
};
// Its number, to take it away again. None when there is no bus, or nobody who shows it.
std::optional<uint32_t> Show(const Notice& notice);
void TakeAway(uint32_t number);

// The program for files opens the folder and marks this one. False when there is none that can.
bool ShowFile(const std::filesystem::path& file);

}  // namespace SessionBus
