#pragma once

class SceneObject;

// The frame around the button that is selected with the arrow keys. There is only one, for all menus. Its light and
// dark lines are visible on every background.
namespace FocusFrame {

void PutAround(SceneObject* button);  // nullptr removes it

}  // namespace FocusFrame
