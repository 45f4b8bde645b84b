#pragma once

struct ImDrawData;

// Draws the panels over the whole window, in the game's graphics context.
namespace DebugGuiPicture {
void Draw(const ImDrawData& panels);
void InvalidateFont();  // recreates the font texture, for example after a change of its size
}  // namespace DebugGuiPicture
