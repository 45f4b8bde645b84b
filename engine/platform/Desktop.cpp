#include "engine/platform/Desktop.h"

#include "engine/base/Log.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Programs.h"
#include "engine/platform/SessionBus.h"
#include "engine/platform/Window.h"

#include <nlohmann/json.hpp>

#include <SDL.h>

#include <thread>

namespace Desktop {
namespace {

bool b_isAccessAllowed = false;
std::vector<std::string> l_recordedCalls;

bool IsRecording() { return !b_isAccessAllowed || (Window::IsOpen() && Window::IsOffscreen()); }

[[maybe_unused]] const bool b_isAdded =
    Driver::Add("desktop", "", [](const Driver::Arguments&) { return Driver::Value{{"notes", l_recordedCalls}}; });

}  // namespace

void AllowAccess(bool uses) { b_isAccessAllowed = uses; }
const std::vector<std::string>& RecordedCalls() { return l_recordedCalls; }

bool OpenAddress(const std::string& address) {
    if (!Ensure(address.starts_with("https://"), "platform: only https addresses are opened")) return false;
    if (IsRecording()) return l_recordedCalls.push_back("open " + address), true;
    return Ensure(SDL_OpenURL(address.c_str()) == 0, "platform: can't open the address: {}", SDL_GetError());
}

void CopyText(const std::string& text) {
    if (IsRecording()) return void(l_recordedCalls.push_back("copy " + text));
    Ensure(SDL_SetClipboardText(text.c_str()) == 0, "platform: the text can't be copied: {}", SDL_GetError());
}

void ShowFile(const std::filesystem::path& file) {
    if (IsRecording()) return void(l_recordedCalls.push_back("show " + file.string()));
    std::thread([path = std::filesystem::absolute(file)] {  // the session bus may be slow
        if (!SessionBus::ShowFile(path)) Programs::Start({"xdg-open", path.parent_path()});
    })
        .detach();
}

}  // namespace Desktop
