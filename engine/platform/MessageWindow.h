#pragma once

#include <string>

// A small window with a message and a button, for errors before the game's own window opens. It needs neither OpenGL
// nor the system's fonts, which often lack other alphabets.
namespace MessageWindow {

// Returns when the player closes it. Does nothing without a display.
void Show(const std::string& text, const std::string& button);

}  // namespace MessageWindow
