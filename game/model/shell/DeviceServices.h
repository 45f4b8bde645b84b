#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

// Services of a phone's operating system. A desktop has no permissions, status bar or advertising identifier, so these
// functions return neutral answers that let the game continue.

namespace DeviceServices {

// Called in a later frame with the identifier, whether tracking is allowed, and an error text.
using IdentifierCallback = std::function<void(const std::string&, bool, const std::string&)>;
void RequestAdvertisingIdentifier(IdentifierCallback callback);

}  // namespace DeviceServices

// Device information of another platform; always empty here.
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
    static bool IsNotNormalPhoneRatio();  // taller than most screens, but not exactly 2:1
};

struct MyTools {
    static bool InChina() { return false; }
};

struct CapScreen {
    static bool capScreen();  // saves a screenshot in the player's data folder; returns false if it can't be written
};

// Requests permissions; all are granted, one frame later.
class AndroidPermissions : public Component {
public:
    enum class AndroidPermission { WRITE_EXTERNAL_STORAGE };
    static inline Event<bool> PermissionRequestCallback{"AndroidPermissions.PermissionRequestCallback"};

    static constexpr const char* PLUGIN_LISTENER_NAME = "Permission_Listener";
    static constexpr const char* PERMISSION_GRANTED = "PERMISSION_GRANTED";
    static constexpr const char* PERMISSION_DENIED = "PERMISSION_DENIED";

    static void GrantPermission(AndroidPermission permission);
    // Called with the system's answer.
    void permissionRequestCallbackInternal(const std::string& message);

    void OnCreate() override;

private:
    static inline Ref<AndroidPermissions> instance;
};

// Appearance of the phone's status bar.
class StatusBarHidden : public Component {
public:
    enum class Style { Default, Translucent, Opaque };

    bool HideStatusBar = false, HideNaviBar = false;
    Style style = Style::Default;

    void Bind(Binder& binder) override;
};
