#include "engine/platform/Reminders.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/data/Store.h"
#include "engine/platform/SessionBus.h"
#include "engine/platform/UserTimer.h"

#include <random>
#include <thread>

namespace Reminders {
namespace {

constexpr const char *FILE_NAME = "reminders.json", *ICON_FILE = "app_icon.png";
constexpr double TIMER_TOLERANCE = 1;  // seconds by which a timer may fire too early

// Content of the file while the game is in the background or closed.
struct SavedReminders {
    std::vector<Reminder> l_waiting;
    std::vector<int64_t> l_shown;  // ids of the visible notifications
    std::string s_timer, s_picture;

    void Bind(Binder& binder) {
        FIELD(l_waiting);
        FIELD(l_shown);
        FIELD(s_timer);
        FIELD(s_picture);
    }
};

std::vector<Reminder> l_reminders;
bool b_usesDesktop = false, b_areNotificationsEnabled = true;
std::jthread m_closingThread;  // the session bus may be slow

std::filesystem::path FileIn(const std::filesystem::path& folder) { return folder / FILE_NAME; }

// Returns nothing if there is no readable file: the game is in the foreground.
std::optional<SavedReminders> ReadSaved(const std::filesystem::path& folder) {
    const std::optional<std::string> text = Files::Read(FileIn(folder));
    SavedReminders saved;
    if (!text || !Json::Read(*text, saved)) return {};
    return saved;
}

void Write(const std::filesystem::path& folder, const SavedReminders& saved) {
    const std::error_code error = Files::Replace(FileIn(folder), Json::Write(saved));
    if (error) Log::Info("platform: can't save the reminders: {}", error.message());
}

// Sets a timer for the earliest reminder, which starts this program again.
void SetTimer(SavedReminders& saved, const std::filesystem::path& folder, UserTimer::Wait wait) {
    saved.s_timer.clear();
    if (saved.l_waiting.empty()) return;
    const double due = std::ranges::min(saved.l_waiting, {}, &Reminder::d_due).d_due;
    std::random_device chance;
    const std::string name = fmt::format("veldaria-reminder-{:08x}{:08x}", chance(), chance());
    if (UserTimer::Set(name, due, {Build::Program(), "--remind", "--data", std::filesystem::absolute(folder)}, wait)) {
        saved.s_timer = name;
    } else {
        Log::Info("platform: reminders won't be shown, because there is no service manager");
    }
}

void CloseNotifications(const std::vector<int64_t>& ids) {
    if (ids.empty()) return;
    m_closingThread = std::jthread([ids] {
        for (const int64_t id : ids) SessionBus::CloseNotification(static_cast<uint32_t>(id));
    });
}

// After the system was suspended, several reminders may be due: shows only the one with the lowest id.
std::optional<uint32_t> ShowDue(SavedReminders& saved) {
    const auto isDue = [now = Clock::WallTime() + TIMER_TOLERANCE](const Reminder& reminder) {
        return reminder.d_due <= now;
    };
    std::vector<Reminder> due;
    std::ranges::copy_if(saved.l_waiting, std::back_inserter(due), isDue);
    std::erase_if(saved.l_waiting, isDue);
    if (due.empty()) return {};
    const Reminder& first = std::ranges::min(due, {}, &Reminder::i_id);
    const std::optional<uint32_t> id = SessionBus::Show({first.s_title, first.s_text, saved.s_picture});
    if (id) saved.l_shown.push_back(*id);
    return id;
}

}  // namespace

void Reminder::Bind(Binder& binder) {
    FIELD(i_id);
    FIELD(s_title);
    FIELD(s_text);
    FIELD(d_due);
}

void Schedule(Reminder reminder) {
    std::erase_if(l_reminders, [&](const Reminder& other) { return other.i_id == reminder.i_id; });
    l_reminders.push_back(std::move(reminder));
}

const std::vector<Reminder>& List() { return l_reminders; }

void UseDesktop(bool uses) { b_usesDesktop = uses; }
void SetNotificationsEnabled(bool isShown) { b_areNotificationsEnabled = isShown; }

void CancelAll() {
    l_reminders.clear();
    if (Store::Folder().empty() || !Files::Exists(FileIn(Store::Folder()))) return;
    const SavedReminders saved = ReadSaved(Store::Folder()).value_or(SavedReminders{});
    std::error_code error;
    std::filesystem::remove(FileIn(Store::Folder()), error);
    if (!b_usesDesktop) return;
    if (!saved.s_timer.empty()) UserTimer::Stop(saved.s_timer, UserTimer::Wait::No);
    CloseNotifications(saved.l_shown);
}

void SaveAndSetTimer() {
    const std::filesystem::path& folder = Store::Folder();
    if (folder.empty() || l_reminders.empty()) return;
    SavedReminders saved = ReadSaved(folder).value_or(SavedReminders{});  // exists if the game ends while paused
    if (b_usesDesktop && !saved.s_timer.empty()) UserTimer::Stop(saved.s_timer, UserTimer::Wait::No);
    saved.l_waiting = l_reminders;
    saved.s_picture = Resources::FindFile(ICON_FILE).value_or("").string();
    saved.s_timer.clear();
    if (b_usesDesktop && b_areNotificationsEnabled) SetTimer(saved, folder, UserTimer::Wait::No);
    Write(folder, saved);
}

void ShowDueAndSetTimer(const std::filesystem::path& folder) {
    std::optional<SavedReminders> saved = folder.empty() ? std::nullopt : ReadSaved(folder);
    if (!saved) return;
    const std::optional<uint32_t> id = ShowDue(*saved);
    SetTimer(*saved, folder, UserTimer::Wait::Yes);
    if (Files::Exists(FileIn(folder))) return Write(folder, *saved);

    // The player has returned to the game in the meantime.
    if (id) SessionBus::CloseNotification(*id);
    if (!saved->s_timer.empty()) UserTimer::Stop(saved->s_timer, UserTimer::Wait::Yes);
}

}  // namespace Reminders
