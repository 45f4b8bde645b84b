#include "game/model/shell/DeviceServices.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"
#include "game/model/shell/MainThreadCall.h"

REGISTER_COMPONENT(AndroidPermissions);
REGISTER_COMPONENT(StatusBarHidden);

void DeviceServices::RequestAdvertisingIdentifier(IdentifierCallback callback) {
    MainThreadCall::SafeCallback(std::move(callback), iOSDeviceInfo::GetAdvertisingIdentifier(),
                                 iOSDeviceInfo::GetAdvertisingTrackingEnabled(), std::string());
}

bool HardWareUtils::IsNotNormalPhoneRatio() {
    const float ratio = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
    return ratio > 1.9f && ratio != 2.0f;
}

bool CapScreen::capScreen() {
    const std::string name = fmt::format("Screenshot{}.png", Clock::FrameTime());
    return Window::SavePicture((Preferences::Folder() / name).string());
}

void AndroidPermissions::GrantPermission(AndroidPermission /*permission*/) {
    if (!instance) SceneObject::Make(PLUGIN_LISTENER_NAME).Add<AndroidPermissions>();
    MainThreadCall::AddCall([listener = instance] {
        if (listener) listener->permissionRequestCallbackInternal(PERMISSION_GRANTED);
    });
}

void AndroidPermissions::permissionRequestCallbackInternal(const std::string& message) {
    PermissionRequestCallback(message == PERMISSION_GRANTED);
}

void AndroidPermissions::OnCreate() {
    instance = this;
    Object().SetName(PLUGIN_LISTENER_NAME);  // answers are sent to the object with this name
    Scenes::MakePersistent(Object());
}

void StatusBarHidden::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(HideStatusBar);
    FIELD(HideNaviBar);
    FIELD(style);
}
