#include "game/model/services/NotificationController.h"

#include <nlohmann/json.hpp>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Reminders.h"
#include "game/model/shell/DebugLog.h"

REGISTER_COMPONENT(NotificationController);

namespace {

constexpr int MIN_DELAY_SECONDS = 900;

#ifdef BUILD_DEVELOPMENT
const bool b_hasNotificationsCommand = Driver::Add("notifications", "", [](const Driver::Arguments&) {
    Driver::Value list = Driver::Value::array();
    for (const Reminders::Reminder& reminder : Reminders::List()) {
        list.push_back({{"id", reminder.i_id},
                        {"title", reminder.s_title},
                        {"text", reminder.s_text},
                        {"due", static_cast<int64_t>(reminder.d_due)}});
    }
    return Driver::Value{{"notifications", list}};
});
#endif

}  // namespace

void NotificationController::setNotification(int second, const std::string& title, const std::string& desc,
                                             const std::string& /*_data*/, int _id) {
    Reminders::Schedule({_id, title, desc, Clock::WallTime() + std::max(second, MIN_DELAY_SECONDS)});
}

void NotificationController::detectAndCancelAllNotification() {
    Reminders::CancelAll();
    if (DebugSwitch::B_DEBUG) Log::Info("NC - Cancel notifications");
}

void NotificationController::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}
