#pragma once

struct ImDrawData;

// Draws what the panels are made of, with the game's own context, over the whole window.
namespace DebugGuiPicture {
void Draw(const ImDrawData& panels);
void ForgetFont();  // the letters are made anew, as after a change of size
}  // namespace DebugGuiPicture
