/*
 * Runs delayed actions on a background thread that After() starts when needed. Run() takes the due
 * item with the earliest time, runs it outside the lock, and sleeps when nothing is due.
 * NotifyChange() wakes the thread for new work, and also the callers that wait for an action to
 * end. With the manual clock, time moves on in RunDue(), which returns when nothing due is left.
 */
#include "game/screens/ads/clips/ClipThread.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <chrono>

namespace {

// Tolerance, because the times of a manual clock are sums of frame times.
constexpr double TOLERANCE_SECONDS = 1e-6;

double SteadyNow() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

double ClipThread::Now() const { return b_isManual ? d_now : SteadyNow(); }

void ClipThread::NotifyChange() {
    ++i_changes;
    m_changed.notify_all();
}

// Expects m_lock to be held. The kind of clock is chosen here and kept for as long as the thread
// lives, so After() must call this before it reads Now().
void ClipThread::Start() {
    if (m_thread.joinable()) return;
    b_isManual = Clock::IsManual();
    d_now = Clock::RealTime();
    m_thread = std::jthread([this](const std::stop_token& stop) { Run(stop); });
}

void ClipThread::After(double seconds, const void* owner, Action action, bool isOwed) {
    const std::lock_guard lock(m_lock);
    Start();
    l_items.push_back({Now() + seconds, owner, std::move(action), isOwed});
    NotifyChange();
}

void ClipThread::Cancel(const void* owner) {
    std::unique_lock lock(m_lock);
    std::erase_if(l_items, [owner](const Item& item) { return item.m_owner == owner; });
    // Both conditions are needed, because m_runningOwner keeps its value after the action has
    // ended.
    m_changed.wait(lock, [&] { return !b_isRunning || m_runningOwner != owner; });
}

bool ClipThread::HasPending() {
    const std::lock_guard lock(m_lock);
    // A running action has already left the list, hence the separate flag.
    return b_isOwedRunning || std::ranges::any_of(l_items, &Item::b_isOwed);
}

void ClipThread::RunDue() {
    if (!Clock::IsManual()) return;
    std::unique_lock lock(m_lock);
    d_now = Clock::RealTime();
    if (l_items.empty() && !b_isRunning) return;
    Start();
    NotifyChange();
    m_changed.wait(lock, [this] { return !b_isRunning && FindNext() == l_items.end(); });
}

void ClipThread::RunPending() {
    std::unique_lock lock(m_lock);
    if (l_items.empty() && !b_isRunning) return;
    Start();
    b_runsOwedNow = true;
    NotifyChange();
    // The flag has to stay set during the wait, since FindNext() uses it to treat owed items as
    // due whatever their time.
    m_changed.wait(lock, [this] { return !b_isRunning && FindNext() == l_items.end(); });
    b_runsOwedNow = false;
}

void ClipThread::Stop() {
    Rest();
    l_items.clear();
}

void ClipThread::Rest() {
    if (!m_thread.joinable()) return;
    // The request also ends a wait in Run(). An action under way is finished first, so the caller
    // must not hold m_lock here.
    m_thread.request_stop();
    m_thread.join();
    m_thread = {};
}

std::vector<ClipThread::Item>::iterator ClipThread::FindNext() {
    const auto earliest = std::ranges::min_element(
        l_items, {}, [this](const Item& item) { return b_runsOwedNow && item.b_isOwed ? -1 : item.d_due; });
    // An item due at second 2 already counts at 1.9999995, which is within the tolerance.
    const bool isDue = earliest != l_items.end() &&
                       ((b_runsOwedNow && earliest->b_isOwed) || earliest->d_due <= Now() + TOLERANCE_SECONDS);
    return isDue ? earliest : l_items.end();
}

void ClipThread::Run(const std::stop_token& stop) {
    std::unique_lock lock(m_lock);
    while (!stop.stop_requested()) {
        if (RunNext(lock)) continue;
        // The lock has been held since RunNext() found nothing, so the counter belongs to that
        // state and no change is missed.
        const auto hasChanged = [this, seen = i_changes] { return i_changes != seen; };
        if (b_isManual || l_items.empty()) {
            m_changed.wait(lock, stop, hasChanged);
            continue;
        }
        const double next = std::ranges::min(l_items, {}, &Item::d_due).d_due;
        m_changed.wait_for(lock, stop, std::chrono::duration<double>(std::max(next - Now(), 0.0)), hasChanged);
    }
}

bool ClipThread::RunNext(std::unique_lock<std::mutex>& lock) {
    const auto next = FindNext();
    if (next == l_items.end()) return false;
    // Moved out and erased before unlocking, because the list may change while the action runs.
    const Item item = std::move(*next);
    l_items.erase(next);
    b_isRunning = true;
    b_isOwedRunning = item.b_isOwed;
    m_runningOwner = item.m_owner;
    lock.unlock();
    try {
        item.m_action();
    } catch (const std::exception& error) {
        Log::Error("clips: {}", error.what());
    }
    lock.lock();
    b_isRunning = b_isOwedRunning = false;
    NotifyChange();
    return true;
}
