#pragma once

#include "engine/scene/Component.h"

#include <string>

// Notifications for players who aren't in the game. Schedules them with the platform, in the current language, and
// cancels all of them when the player returns.
class NotificationController : public Component {
public:
    static inline Ref<NotificationController> Instance;

    // Schedules a notification (at least 15 minutes ahead). Replaces an earlier one with the same id.
    void setNotification(int second, const std::string& title, const std::string& desc, const std::string& _data,
                         int _id);
    void detectAndCancelAllNotification();
    void registerNotification() {}  // desktops need no permission

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;
};
