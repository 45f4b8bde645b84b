#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

// What a phone's system would be asked for. A desktop has no permissions, no bars and no advertising
// identifier; the answers here let the game go on.

namespace DeviceServices {

// Answers in a later frame: identifier, whether tracking is allowed, error text.
using IdentifierAnswer = std::function<void(const std::string&, bool, const std::string&)>;
void RequestAdvertisingIdentifier(IdentifierAnswer answer);

}  // namespace DeviceServices

// Nothing is known here of what another platform would tell.
struct iOSDeviceInfo {
    static std::string GetDeviceName() { return {}; }
    static std::string GetDeviceModel() { return {}; }
    static std::string GetTimeZone() { return {}; }
    static std::string GetCurLanguage() { return {}; }
    static std::string GetDeviceToken() { return {}; }
    static bool IsGetDeviceToken() { return false; }
    static std::string GetSystemVersion() { return {}; }
    static std::string GetAdvertisingIdentifier() { return {}; }
    static bool GetAdvertisingTrackingEnabled() { return false; }
};

struct HardWareUtils {
    static bool IsNotNormalPhoneRatio();  // taller than most, but not exactly 2 to 1
};

struct MyTools {
    static bool InChina() { return false; }
};

struct CapScreen {
    static bool capScreen();  // a picture beside the player's data; false when it can't be written
};

// Asks for permissions; all are granted, one frame later.
class AndroidPermissions : public Component {
public:
    enum class AndroidPermission { WRITE_EXTERNAL_STORAGE };
    static inline Event<bool> PermissionRequestCallback{"AndroidPermissions.PermissionRequestCallback"};

    static constexpr const char* PLUGIN_LISTENER_NAME = "Permission_Listener";
    static constexpr const char* PERMISSION_GRANTED = "PERMISSION_GRANTED";
    static constexpr const char* PERMISSION_DENIED = "PERMISSION_DENIED";

    static void GrantPermission(AndroidPermission permission);
    // The system's answer.
    void permissionRequestCallbackInternal(const std::string& message);

    void OnCreate() override;

private:
    static inline Ref<AndroidPermissions> instance;
};

// How the phone's bars would look.
class StatusBarHidden : public Component {
public:
    enum class Style { Default, Translucent, Opaque };

    bool HideStatusBar = false, HideNaviBar = false;
    Style style = Style::Default;

    void Bind(Binder& binder) override;
};
