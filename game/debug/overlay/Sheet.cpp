/*
 * Lets pages show, hide and wire objects without null checks of their own: an unset reference is
 * skipped, while Open and Close still update the flag.
 */
#include "game/debug/overlay/Sheet.h"

void Sheet::Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

void Sheet::Open(const Ref<SceneObject>& root, bool& flag) {
    flag = true;
    Show(root, true);
}

void Sheet::Close(const Ref<SceneObject>& root, bool& flag) {
    flag = false;
    Show(root, false);
}

void Sheet::Wire(const Ref<UIButtonColors>& button, std::function<void()> action) {
    if (button) button->SetCallback(std::move(action));
}
