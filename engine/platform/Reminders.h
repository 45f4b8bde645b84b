#pragma once

#include <filesystem>
#include <string>
#include <vector>

class Binder;

// Notifications for the player that also appear when the game is closed:
//
//   Reminders::Schedule({7, "Veldaria", "A store is full", Clock::WallTime() + 3600});
//
// When the game goes to the background, the list is written to the data folder, and a timer of the user session is set
// for the earliest reminder. The timer starts the program with --remind, which shows the due reminder, sets the next
// timer and exits. When the player returns, the timer, the list and all visible notifications are removed.
//
// Without UseDesktop, only the list is kept.
namespace Reminders {

struct Reminder {
    int i_id = 0;
    std::string s_title, s_text;
    double d_due = 0;  // Unix seconds

    void Bind(Binder& binder);
};

void Schedule(Reminder reminder);  // replaces an earlier one with the same id
void CancelAll();
const std::vector<Reminder>& List();

void UseDesktop(bool uses);  // true if a person started the program, in a window
// false: keeps the list, but shows no notifications.
void SetNotificationsEnabled(bool isShown);

// Called by the platform after all listeners were notified of the pause.
void SaveAndSetTimer();
// Main function of a program started with --remind. Doesn't lock the data folder.
void ShowDueAndSetTimer(const std::filesystem::path& folder);

}  // namespace Reminders
