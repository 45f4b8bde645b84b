#pragma once

#include "engine/scene/Component.h"

#include <string>

// Reminders for a player who is elsewhere: schedules each with the platform, in the words of the language in
// force, and cancels them all when he comes back.
class NotificationController : public Component {
public:
    static inline Ref<NotificationController> Instance;

    // In so many seconds, but not before a quarter of an hour has passed. The same id again takes its place.
    void setNotification(int second, const std::string& title, const std::string& desc, const std::string& _data,
                         int _id);
    void detectAndCancelAllNotification();
    void registerNotification() {}  // a desktop asks nobody for leave

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;
};
