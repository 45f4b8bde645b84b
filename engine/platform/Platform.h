#pragma once

#include "engine/base/Event.h"
#include "engine/platform/Window.h"

#include <filesystem>
#include <string>

// Between the system and the frame: window, pauses, focus, signals and the orderly end.
//
//   Platform::Start({});
//   while (!Platform::IsEnding()) Platform::RunFrame();
//   Platform::Stop();   // pause (the game is saved there), quit, destruction, preferences to disk
//
// Minimised or hidden is a pause: no frames run, real time goes on. Losing the focus is none.
namespace Platform {

// Opens the window and fills the outer steps of the frame. False after one log line.
bool Start(const Window::Options& options);
// One frame; a short sleep while paused.
void RunFrame();
void Stop();

// Takes effect at the end of the frame.
void Quit();
bool IsEnding();
// As Quit; the program then starts itself again.
void Restart();
bool IsRestarting();

// As the system reports them; the driver does too. Quiet when nothing changes.
void SetPaused(bool paused);
void SetFocused(bool focused);
bool IsPaused();

// The display stays on while somebody waits or watches. Quiet when nothing changes.
void KeepAwake(bool awake);

// Why the game doesn't start: on standard error, and in a message box where there is a display.
void TellBeforeTheWindow(const std::string& text);

// In the person's own browser. Only https; false when refused.
bool OpenAddress(const std::string& address);

// Where the player's data lies by custom of the system; empty when there is no such place.
std::filesystem::path DataFolder();

}  // namespace Platform
