#include "game/model/services/NotificationLogic.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/OutsideServices.h"
#include "game/model/services/RandomIdentifier.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/TimeController.h"

using namespace Assets::RemotePush;

REGISTER_COMPONENT(IOSNotification);
REGISTER_COMPONENT(NotificationLogic);

void IOSNotification::InitAndStart(const std::function<SendInfo()>& getSendInfo,
                                   const std::function<std::string()>& getRequestTarget,
                                   const std::function<void(const std::map<std::string, std::string>&)>& onClick) {
    if (!getSendInfo || !getRequestTarget || !onClick) Log::Error("IOSRemoteNotification, Init() param is Null");
}

void NotificationLogic::Init() {
    if (!ClientServerController::UseKeshLogin()) return;
    mNotification = Object().Get<IOSNotification>();
    IOSNotification::InitAndStart(GetSendInfo, GetRequestTarget, OnClick);
    DailyDealsNotification();
}

IOSNotification::SendInfo NotificationLogic::GetSendInfo() {
    return {{"appflag", "Ostramere"},
            {"version", Build::Version()},
            {"deviceuid", RandomIdentifier("pushID")},
            {"applan", LocalizationController::GetCurrentDeviceLanguage()}};
}

std::string NotificationLogic::GetRequestTarget() { return OutsideServices::PublisherPage("/rpc/report/device"); }

void NotificationLogic::OnClick(const std::map<std::string, std::string>& useData) {
    Log::Info("OnClick");
    const auto value = useData.find("t");
    if (value == useData.end()) return;
    if (const std::optional<int> number = Parse::Int(value->second)) return Log::Info("t value:{}", *number);
    Log::Error("push: '{}' isn't a number", value->second);
}

double NotificationLogic::NextMidnight(double now) {
    constexpr double DAY = 86400;
    return (std::floor(now / DAY) + 1) * DAY;
}

void NotificationLogic::DailyDealsNotification() const {
    const double time = NextMidnight(TimeController::d_currentTime());
    IOSNotification::PushLocalNotification(Texts::Get("3.1.0_daily deals"), time, IOSNotificationRepeatUnit::Day);
    Log::Info("daily deals: {}", time);
}
