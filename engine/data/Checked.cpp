#include "engine/data/Checked.h"

#include "engine/base/Log.h"

#include <mutex>

void Checked::Detail::Report(std::string_view name, std::string_view given, std::string_view inForce) {
    static std::mutex lock;
    static std::map<std::string, std::string, std::less<>> reported;  // the last invalid value by name
    std::lock_guard guard(lock);
    const auto found = reported.find(name);
    if (found != reported.end() && found->second == given) return;
    reported.insert_or_assign(std::string(name), std::string(given));
    Log::Error("{}: '{}' can't be, {} stays", name, given.substr(0, 60), inForce);
}
