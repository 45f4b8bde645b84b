#pragma once

#include <string>
#include <vector>

class Component;

// Frees the pictures of screens that were visited before, once the screen of this component has rested for some
// seconds. Keeps those of the next game and the given atlases. Call StopCalls("FreePictures") when the screen closes.
void ReleasePicturesWhenIdle(Component& screen, std::vector<std::string> kept = {});
