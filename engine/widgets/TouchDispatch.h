#pragma once

#include "engine/widgets/TouchListener.h"

#include <vector>

// Turns what the hands do into calls of the listeners. UiCamera is its door.
namespace TouchDispatch {

void Run();         // once a frame
void ReleaseAll();  // nobody sees the touches any more

UiTouch* Current();
UiTouch* Pressing(const SceneObject& object);
const std::vector<UiTouch>& Touches();
UiPress CurrentPress();

SceneObject* Focused();
void SetFocused(SceneObject* object);

}  // namespace TouchDispatch
