#include "game/services/FlurryController.h"

#include "engine/base/Log.h"

void FlurryController::LogEvent(std::string_view name, std::string_view key, std::string_view value) {
    Log::Info("statistics: {}, {} = {}", name, key, value);
}
