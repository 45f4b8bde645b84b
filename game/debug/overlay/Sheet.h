#pragma once

#include "game/ui/UIButtonColors.h"

// What all pages do alike.
namespace Sheet {

void Show(const Ref<SceneObject>& object, bool on);
void Open(const Ref<SceneObject>& root, bool& flag);
void Close(const Ref<SceneObject>& root, bool& flag);
// In place of what the button did.
void Wire(const Ref<UIButtonColors>& button, std::function<void()> action);

}  // namespace Sheet
