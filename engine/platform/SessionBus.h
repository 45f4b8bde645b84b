#pragma once

#include <cstdint>
#include <optional>
#include <string>

// What the desktop shows in its corner, through the session's bus. Each call waits for the bus: for threads of
// their own, and programs without a picture.
namespace SessionBus {

struct Notice {
    std::string s_title, s_text, s_picture;  // a file
};
// Its number, to take it away again. None when there is no bus, or nobody who shows it.
std::optional<uint32_t> Show(const Notice& notice);
void TakeAway(uint32_t number);

}  // namespace SessionBus
