#pragma once

#include "game/model/services/IOSNotification.h"

// Messages from the publisher and a daily reminder of the shop's offers. Only for players with a publisher's login,
// which isn't used. For the game's own notifications see NotificationController.
class NotificationLogic : public Component {
public:
    static inline Ref<NotificationLogic> Instance;
    Ref<Assets::RemotePush::IOSNotification> mNotification;  // on the same object

    void Init();

    // Data sent to the push service about this installation, and its address.
    static Assets::RemotePush::IOSNotification::SendInfo GetSendInfo();
    static std::string GetRequestTarget();
    static void OnClick(const std::map<std::string, std::string>& useData);
    void DailyDealsNotification() const;
    static double NextMidnight(double now);  // Unix seconds

    void OnCreate() override { Instance = this; }
};
