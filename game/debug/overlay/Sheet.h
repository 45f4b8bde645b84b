#pragma once

#include "game/ui/UIButtonColors.h"

// Functions shared by all pages.
namespace Sheet {

void Show(const Ref<SceneObject>& object, bool on);
void Open(const Ref<SceneObject>& root, bool& flag);
void Close(const Ref<SceneObject>& root, bool& flag);
// Replaces the button's action.
void Wire(const Ref<UIButtonColors>& button, std::function<void()> action);

}  // namespace Sheet
