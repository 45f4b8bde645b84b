#pragma once

#include "engine/base/Event.h"

// Immediate-mode panels over the game, for developers; a release has none. Whoever has a panel listens and draws
// it with <imgui.h>, whose units are those of a picture with a shorter side of 720:
//   DebugGui::OnPanels.Add(&DrawPrices);
//
// Nothing is to be seen until they are opened: by Ctrl+Shift+D, or by whoever calls SetOpen. What a panel takes
// of the player's hands, the game doesn't get (InputAbove).
namespace DebugGui {

inline Event<> OnPanels;  // once a frame, ahead of the game's own steps, while they are open
inline Event<bool> OnSwitched{"DebugGui.OnSwitched"};

bool IsOpen();
void SetOpen(bool open);

// The press of this frame is taken, though it lies beside all panels.
void TakePress();
// Units of a panel to pixels of the picture.
float Scale();

}  // namespace DebugGui
