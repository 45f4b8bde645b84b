#pragma once

#include "engine/base/Event.h"
#include "engine/platform/Window.h"

#include <filesystem>
#include <string>

// Connects the system with the frame loop: window, pause, focus, signals and shutdown.
//
//   Platform::Start({});
//   while (!Platform::IsEnding()) Platform::RunFrame();
//   Platform::Stop();   // pauses (which saves the game), quits, destroys the scenes, writes the preferences
//
// The game is paused while its window is minimised or hidden: no frames run, but real time continues. It isn't paused
// when the window loses the focus.
namespace Platform {

// Opens the window and installs the system's steps of the frame. Returns false, after an error, on failure.
bool Start(const Window::Options& options);
// Runs one frame. While paused, sleeps briefly.
void RunFrame();
void Stop();
// For loading in many short frames: they don't wait for each other during so many seconds. 0: back to normal.
void SuspendFrameLimit(double seconds);

// Takes effect at the end of the frame.
void Quit();
bool IsEnding();
// Quits, then starts the program again.
void Restart();
bool IsRestarting();

// Called for events of the system and by the driver. Do nothing if the state stays the same.
void SetPaused(bool paused);
void SetFocused(bool focused);
bool IsPaused();

// Keeps the display on while the player waits or watches. Does nothing if the state stays the same.
void KeepAwake(bool awake);

// The system's standard folder for the player's data; empty if there is none. The game may use another one: see
// Preferences::Folder.
std::filesystem::path StandardDataFolder();

}  // namespace Platform
