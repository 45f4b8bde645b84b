#pragma once

#include "game/model/services/IOSNotification.h"

// Messages from the publisher and a daily reminder of the shop's offers: only for players who log in with the
// publisher, and nobody does. What this game itself reminds of is NotificationController's.
class NotificationLogic : public Component {
public:
    static inline Ref<NotificationLogic> Instance;
    Ref<Assets::RemotePush::IOSNotification> mNotification;  // on the same object

    void Init();

    // What the push service is told of this installation, and where.
    static Assets::RemotePush::IOSNotification::SendInfo GetSendInfo();
    static std::string GetRequestTarget();
    static void OnClick(const std::map<std::string, std::string>& useData);
    void DailyDealsNotification() const;
    static double NextMidnight(double now);  // Unix seconds

    void OnCreate() override { Instance = this; }
};
