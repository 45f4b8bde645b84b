#pragma once

#include "engine/widgets/TouchListener.h"

#include <vector>

// Dispatches touches, the mouse wheel and typed text to listeners. Use it through UiCamera.
namespace TouchDispatch {

void Run();         // called once per frame
void ReleaseAll();  // when the last UiCamera is disabled

UiTouch* CurrentTouch();
UiTouch* TouchPressing(const SceneObject& object);
const std::vector<UiTouch>& Touches();
UiPress CurrentPress();

SceneObject* Focused();
void SetFocused(SceneObject* object);

}  // namespace TouchDispatch
