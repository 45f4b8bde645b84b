#pragma once

struct SDL_KeyboardEvent;

// Converts SDL's keyboard events to keys of Input, on every keyboard layout: "+" is wherever the player types it, and
// letters and digits that a layout doesn't have are where an American keyboard has them.
namespace SystemKeyboard {

void Start();                // after SDL's video driver was started
void SetTextInput(bool on);  // for text fields: input methods receive the keys, and typed text is reported
bool IsTextInput();
void Handle(const SDL_KeyboardEvent& event);

}  // namespace SystemKeyboard
