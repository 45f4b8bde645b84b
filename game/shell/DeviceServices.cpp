/*
 * Answers advertising and permission requests through the main thread without asking the system:
 * the identifier request gets a fixed answer, the permission request is granted.
 */
#include "game/shell/DeviceServices.h"

#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"
#include "game/shell/MainThreadCall.h"

REGISTER_COMPONENT(AndroidPermissions);
REGISTER_COMPONENT(StatusBarHidden);

void DeviceServices::RequestAdvertisingIdentifier(IdentifierAnswer answer) {
    MainThreadCall::SafeCallback(std::move(answer), std::string(), false, std::string());
}

void AndroidPermissions::GrantPermission(AndroidPermission /*permission*/) {
    // OnCreate sets `instance`, which the call below copies.
    if (!instance) SceneObject::Make(PLUGIN_LISTENER_NAME).Add<AndroidPermissions>();
    MainThreadCall::AddCall([listener = instance] {
        // The listener may be gone by the time the call runs.
        if (listener) listener->permissionRequestCallbackInternal(PERMISSION_GRANTED);
    });
}

void AndroidPermissions::permissionRequestCallbackInternal(const std::string& message) {
    // Text other than PERMISSION_GRANTED counts as a refusal.
    PermissionRequestCallback(message == PERMISSION_GRANTED);
}

void AndroidPermissions::OnCreate() {
    instance = this;
    Object().SetName(PLUGIN_LISTENER_NAME);   // answers are addressed to it
    Scenes::Keep(Object());
}

void StatusBarHidden::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("HideStatusBar", HideStatusBar);
    binder.Field("HideNaviBar", HideNaviBar);
    binder.Field("style", style);
}
