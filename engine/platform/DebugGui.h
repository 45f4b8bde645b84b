#pragma once

#include "engine/base/Event.h"

// Immediate-mode panels over the game, for developers; not part of release builds. To add a panel, listen to OnPanels
// and draw with <imgui.h>. Its units are scaled so that the picture's shorter side is 720:
//   DebugGui::OnPanels.Add(&DrawPrices);
//
// Hidden until opened with Ctrl+Shift+D or SetOpen. The game doesn't receive the input that a panel uses (InputAbove).
namespace DebugGui {

inline Event<> OnPanels;  // raised in each frame before the game's own steps, while the panels are open
inline Event<bool> OnSwitched{"DebugGui.OnSwitched"};

bool IsOpen();
void SetOpen(bool open);

// Keeps this frame's press from the game although it is outside all panels.
void CapturePress();
// Pixels of the picture per panel unit.
float Scale();

}  // namespace DebugGui
