#pragma once

#include <filesystem>
#include <string>
#include <vector>

class Binder;

// Tells the player something while he is elsewhere, even when the program is closed:
//
//   Reminders::Schedule({7, "Veldaria", "A store is full", Clock::WallTime() + 3600});
//
// The list lies in the data folder. As the program goes to the background, one timer of the session is set for
// the earliest. It starts the program with --remind, which shows what is due, sets the next timer and ends.
// When the player comes back, timer, list and whatever is still shown are taken away.
//
// Without UseDesktop there is the list alone.
namespace Reminders {

struct Reminder {
    int i_id = 0;
    std::string s_title, s_text;
    double d_due = 0;  // Unix seconds

    void Bind(Binder& binder);
};

void Schedule(Reminder reminder);  // in place of the one with that id
void CancelAll();
const std::vector<Reminder>& List();

void UseDesktop(bool uses);  // when a person started the program, in a window
// False: the list is kept, but nothing of it is shown.
void SetShown(bool isShown);

// Called by the platform, once everybody has been told.
void GoToBackground();
// The whole run of a program that was started with --remind. It takes no lock of the folder.
void Remind(const std::filesystem::path& folder);

}  // namespace Reminders
