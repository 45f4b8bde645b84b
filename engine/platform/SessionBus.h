#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

// Desktop services on the session bus: notifications and the file manager. All calls block until the bus has answered,
// so call them on a worker thread or in a program without a window.
namespace SessionBus {

struct Notification {
    std::string s_title, s_text, s_picture;  // path of an image file
};
// Returns the notification's id, needed to remove it. Returns nothing if there is no bus or no notification service.
std::optional<uint32_t> Show(const Notification& notification);
void CloseNotification(uint32_t id);

// Opens the folder in the file manager and selects the file. Returns false if no file manager supports it.
bool ShowFile(const std::filesystem::path& file);

}  // namespace SessionBus
