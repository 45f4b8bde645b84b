#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace Assets::RemotePush {

enum class IOSNotificationRepeatUnit { None, Minute, Hour, Day, Month };

// Interface of a push service. Not connected: nothing is registered, scheduled or delivered.
class IOSNotification : public Component {
public:
    using SendInfo = std::vector<std::pair<std::string, std::string>>;

    static void InitAndStart(const std::function<SendInfo()>& getSendInfo,
                             const std::function<std::string()>& getRequestTarget,
                             const std::function<void(const std::map<std::string, std::string>&)>& onClick);
    static void PushLocalNotification(const std::string& /*message*/, double /*fireDate*/,
                                      IOSNotificationRepeatUnit /*repeat*/) {}
    static void ClearLocalNotification() {}
};

}  // namespace Assets::RemotePush
