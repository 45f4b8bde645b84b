#include "tests/tour/Taps.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextField.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/root/UIController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "tests/support/Pace.h"
#include "tests/tour/ForkedTasks.h"
#include "tests/tour/ProtectedState.h"
#include "tests/tour/Snapshot.h"

#include <array>
#include <cstring>
#include <numeric>
#include <set>
#include <sstream>

namespace Taps {
namespace {

constexpr int SNAPSHOT_FRAMES[] = {3, 7, 20, 30};  // three seconds in total, at 0.05 s a frame

// What happens without a tap, for comparison.
struct Baseline {
    std::vector<Snapshot> l_snapshots;
    std::set<const SceneObject*> l_restless;  // objects that move at random, whose changes don't count
};

constexpr const char* SCREEN_LEFT_MARK = "+";
int i_taps = 0;

bool IsOpen(const std::string& view) {
    return UIController::Instance && UIController::Instance->viewController->ContainsView(view);
}

// --- Finding buttons

bool IsSeen(const SceneObject& object) {
    constexpr float MIN_ALPHA = 0.5f;
    return std::ranges::any_of(object.GetAllInChildren<Drawable>(), [](Drawable* drawable) {
        return drawable->IsActiveAndEnabled() && drawable->FinalAlpha() >= MIN_ALPHA;
    });
}

// --- Buttons that are still on their way

// The largest suitable picture or text of an object: the one that players would describe.
Drawable* FindFace(const SceneObject& object, const std::function<bool(Drawable&)>& isSuitable) {
    Drawable* face = nullptr;
    const auto area = [](Drawable& one) { return one.LocalBounds().width * one.LocalBounds().height; };
    for (Widget* one : object.GetAllInChildren<Widget>()) {
        if (typeid(*one) != typeid(Widget) && one->IsActiveAndEnabled() && isSuitable(*one) &&
            (!face || area(*one) > area(*face)))
            face = one;
    }
    return face;
}

bool IsOpenForTouches(const SceneObject& object) {
    const auto* gate = object.GetInParents<TouchGate>();
    return !gate || gate->IsOpenForTouches();
}

// Whether players can see at the button's place what they would tap.
bool HasArrived(const Collider& collider) {
    const auto isVisible = [](Drawable& one) {
        constexpr float MIN_ALPHA = 0.05f;
        return one.FinalAlpha() >= MIN_ALPHA;
    };
    if (!FindFace(collider.Object(), [](Drawable&) { return true; })) return true;
    if (auto* own = collider.Object().Get<PictureWidget>()) return isVisible(*own);  // moves with the collider
    Drawable* face = FindFace(collider.Object(), isVisible);
    return face && collider.WorldBounds().Contains(face->WorldBounds().Centre());
}

// --- Recording, with and without a tap

constexpr int TOUCH_FRAMES = 2;

// Without a tap.
std::vector<Snapshot> RecordSnapshots() {
    std::vector<Snapshot> snapshots;
    Pace::Frames(TOUCH_FRAMES);
    for (const int frames : SNAPSHOT_FRAMES) {
        Pace::Frames(frames);
        snapshots.push_back(Snapshot::Take());
    }
    return snapshots;
}

std::string Join(const std::vector<Snapshot>& snapshots) {
    std::string bytes;
    for (const Snapshot& snapshot : snapshots) {
        const std::string one = snapshot.ToBytes();
        const size_t size = one.size();
        bytes.append(reinterpret_cast<const char*>(&size), sizeof(size)).append(one);
    }
    return bytes;
}

std::vector<Snapshot> Split(const std::string& bytes) {
    std::vector<Snapshot> snapshots;
    for (size_t place = 0; place < bytes.size();) {
        size_t size = 0;
        std::memcpy(&size, bytes.data() + place, sizeof(size));
        snapshots.push_back(Snapshot::FromBytes(bytes.substr(place + sizeof(size), size)));
        place += sizeof(size) + size;
    }
    return snapshots;
}

// Records twice with different random numbers. Objects that differ move at random and are ignored later.
std::optional<Baseline> RecordBaseline() {
    const auto told = ForkedTasks::Run({[] { return Join(RecordSnapshots()); },
                                        [] {
                                            Random::Shared().Next();
                                            Random::Effects().Next();
                                            return Join(RecordSnapshots());
                                        }});
    if (!told[0] || !told[1]) return {};
    Baseline baseline{Split(*told[0]), {}};
    const std::vector<Snapshot> others = Split(*told[1]);
    for (size_t i = 0; i < others.size(); ++i) {
        const Snapshot &one = baseline.l_snapshots[i], &other = others[i];
        for (const auto* from : {&one, &other}) {
            const auto& to = from == &one ? other.d_objects : one.d_objects;
            for (const auto& [object, appearance] : from->d_objects) {
                const auto found = to.find(object);
                if (found == to.end() || found->second != appearance) baseline.l_restless.insert(object);
            }
        }
    }
    return baseline;
}

// --- Comparing

bool IsWithin(const SceneObject& object, const SceneObject& button) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        if (above == &button) return true;
    }
    return false;
}

struct Change {
    bool b_isAnswer = false;  // something other than the button changed, or something appeared on the button
    bool b_hasMoved = false, b_looksDifferent = false;  // changes of the button itself
    bool b_hasUnveiled = false;                         // a transparent part of the button, such as its explanation
};

Change Compare(const Snapshot& tapped, const Snapshot& still, const Baseline& baseline, const SceneObject& button) {
    Change change;
    change.b_isAnswer = tapped.s_views != still.s_views || tapped.s_record != still.s_record;
    for (const auto& [object, appearance] : tapped.d_objects) {
        const auto found = still.d_objects.find(object);
        const bool isNew = found == still.d_objects.end();
        if (baseline.l_restless.contains(object) || (!isNew && found->second == appearance)) continue;
        if (isNew || !IsWithin(*object, button)) {
            change.b_isAnswer = true;
        } else {
            change.b_hasMoved |= found->second.u_placeHash != appearance.u_placeHash;
            change.b_looksDifferent = true;
            change.b_hasUnveiled |= appearance.b_isVisible && !found->second.b_isVisible;
        }
    }
    for (const auto& [object, appearance] : still.d_objects)
        change.b_isAnswer |= !tapped.d_objects.contains(object) && !baseline.l_restless.contains(object);
    return change;
}

// --- Further taps, before the player has seen the effect of the first one

constexpr int LAST_FRAME = std::accumulate(std::begin(SNAPSHOT_FRAMES), std::end(SNAPSHOT_FRAMES), 0);

struct FurtherTaps {
    int i_count;           // without the first one
    int i_intervalFrames;  // frames of 0.05 s between the starts of two taps
    bool b_isBurst;        // fast enough for the game to ignore all taps after the first
    const char* s_name;
    bool b_hasTarget = false;                 // there is something to tap at that time
    std::optional<std::string> s_state = {};  // final result; null: the game ended or hung

    int Pause() const { return i_intervalFrames - TOUCH_FRAMES; }
};
using AllFurtherTaps = std::array<FurtherTaps, 4>;

// Sorted by the pause after the first tap.
constexpr AllFurtherTaps FURTHER_TAPS{{{3, 7, true, "4 times, every 0.35 s"},
                                       {1, 8, true, "again after 0.4 s"},
                                       {2, 12, true, "3 times, every 0.6 s"},
                                       {1, 18, false, "again after 0.9 s"}}};

// Taps in a fork of the game, which then runs until the end of the period. Only the protected state is compared there,
// so longer frames are fine.
void TapAgain(const Button& button, FurtherTaps& taps) {
    constexpr int STEPS_PER_FRAME = 2;
    taps.s_state = ForkedTasks::Run({[&] {
        for (int i = 0; i < taps.i_count; ++i) {
            if (i > 0) Pace::Frames(taps.Pause());
            Press(button.v2_middle);
        }
        Clock::SetManualStep(STEPS_PER_FRAME * static_cast<double>(Clock::UnscaledFrameTime()));
        Pace::Frames((LAST_FRAME - taps.i_count * taps.i_intervalFrames) / STEPS_PER_FRAME);
        return ProtectedState::Capture();
    }})[0];
}

// Whether several quick taps are meant. They may open another screen than a single one, such as "Back".
bool CanRepeat(const SceneObject& object) {
    const auto* button = object.Get<GenericMenuViewBtn>();
    return button && button->b_canRepeat;
}

// Returns one line for each series of taps that makes a difference.
std::string CheckFurtherTaps(const AllFurtherTaps& all, bool canRepeat) {
    const std::string once = ProtectedState::Capture();
    std::string faults;
    for (const FurtherTaps& taps : all) {
        if (!taps.b_hasTarget) continue;
        const bool comparesScreens = taps.b_isBurst && !canRepeat;
        const std::string changed =
            taps.s_state ? ProtectedState::Difference(once, *taps.s_state, comparesScreens) : "the whole game";
        if (!changed.empty()) faults += fmt::format("\nchanges {} when tapped {}", changed, taps.s_name);
    }
    return faults;
}

// Taps a button and returns its faults, one per line, after a character that tells whether the screen was left.
std::string CheckButton(const Button& button, const Baseline& baseline, const std::string& view) {
    const int errors = Log::Count(Log::Level::Error);
    const bool mayType = !Input::HasTextFocus() || button.m_object->Get<TextField>();
    Press(button.v2_middle);
    bool hasAnswered = false;
    Change last;
    AllFurtherTaps again = FURTHER_TAPS;
    const bool canRepeat = CanRepeat(*button.m_object);
    int frame = 0;
    const auto runTo = [&frame](int end) { Pace::Frames(end - std::exchange(frame, end)); };
    for (size_t i = 0; i < std::size(SNAPSHOT_FRAMES); ++i) {
        const Change before = last;
        const int next = frame + SNAPSHOT_FRAMES[i];
        for (FurtherTaps& taps : again) {
            if (taps.Pause() < frame || taps.Pause() >= next) continue;
            runTo(taps.Pause());
            taps.b_hasTarget = UiCamera::HitsAnything(button.v2_middle);
            if (taps.b_hasTarget) TapAgain(button, taps);
        }
        runTo(next);
        last = Compare(Snapshot::Take(), baseline.l_snapshots[i], baseline, *button.m_object);
        const bool hasShaken = before.b_hasMoved && !last.b_hasMoved;
        // A change of look that lasts longer than a flash counts as an answer.
        const bool hasChangedLook = i > 1 && before.b_looksDifferent && !last.b_looksDifferent;
        hasAnswered |= last.b_isAnswer || hasShaken || hasChangedLook;
    }
    hasAnswered |= last.b_hasUnveiled || Platform::IsEnding() || (mayType && Input::HasTextFocus());
    const std::string left = IsOpen(view) && !Platform::IsEnding() ? "-" : SCREEN_LEFT_MARK;
    const bool isAlone = Log::LastText().ends_with("NO_INTERNET_CONNECTION");  // this error is also shown to the player
    const std::string twice = CheckFurtherTaps(again, canRepeat);
    if (Log::Count(Log::Level::Error) > errors && !isAlone) return left + "leaves an error: " + Log::LastText() + twice;
    if (hasAnswered) return left + twice;
    return left + (last.b_looksDifferent ? "opens nothing and looks different afterwards" : "does nothing") + twice;
}

// --- Leaving a screen

bool HasLeft(const std::optional<std::string>& told) { return told && told->starts_with(SCREEN_LEFT_MARK); }

// Returns whether any sequence of at most `taps` taps leaves the screen.
bool CanLeave(const std::string& view, int taps) {
    const auto tap = [&view, taps](const Button& button) -> std::string {
        constexpr int FOLLOWS = 120;
        Press(button.v2_middle);
        Pace::Frames(FOLLOWS);
        return !IsOpen(view) || (taps > 1 && CanLeave(view, taps - 1)) ? SCREEN_LEFT_MARK : "-";
    };
    constexpr int MAX_WAITS = 20, WAIT_FRAMES = 20;  // for what takes no taps meanwhile, such as a turning wheel
    for (int i = 0; i < MAX_WAITS && IsOpen(view) && FindButtons().empty(); ++i) Pace::Frames(WAIT_FRAMES);
    if (!IsOpen(view)) return true;
    // Tries all buttons in parallel. Within a child process they run one at a time, so it stops at the first success.
    std::vector<ForkedTasks::Task> tries;
    for (const Button& button : FindButtons()) {
        tries.emplace_back([&tap, button] { return tap(button); });
        if (!ForkedTasks::IsChild()) continue;
        if (HasLeft(ForkedTasks::Run(tries)[0])) return true;
        tries.clear();
    }
    return std::ranges::any_of(ForkedTasks::Run(tries), HasLeft);
}

// Some screens accept touches only after a short delay, and some open by themselves.
std::string WaitForLastScreen() {
    constexpr int DELAY = 60, MAX_SCREENS = 5;
    std::string view;
    for (int i = 0; i < MAX_SCREENS && view != UIController::Instance->currentView(); ++i) {
        view = UIController::Instance->currentView();
        Pace::Frames(DELAY);
    }
    return view;
}

// A heart that comes by itself during the taps would look like their effect.
void PostponeNextHeart() {
    constexpr double SECONDS = 10;
    double& time = PlayerData::Instance().d_nextHeartTime;
    if (time >= 0) time = std::max(time, TimeController::d_currentTime() + SECONDS);
}

}  // namespace

std::vector<Button> FindButtons() {
    std::vector<Button> buttons;
    const UiCamera* camera = UiCamera::Current();
    if (!camera) return buttons;
    for (const Collider* collider : Collider::All()) {
        const SceneObject& object = collider->Object();
        if (!collider->IsPressable() || !object.Get<TouchListener>() || object.Get<Slider>() || !IsSeen(object))
            continue;
        const Vec2 middle = camera->GetCamera()->WorldToScreen(object.PointToWorld(collider->Area().Centre()));
        const bool isInside = middle.x >= 0 && middle.y >= 0 && middle.x < static_cast<float>(Screen::Width()) &&
                              middle.y < static_cast<float>(Screen::Height());
        if (isInside && UiCamera::ColliderAt(middle) == collider) buttons.push_back({&object, middle});
    }
    return buttons;
}

void Press(Vec2 point) {
    Input::HandleTouch(0, TouchPhase::Began, point);
    Pace::Frames(TOUCH_FRAMES);
    Input::HandleTouch(0, TouchPhase::Ended, point);
}

std::vector<ScreenCheck::Fault> FindFaults() {
    std::vector<ScreenCheck::Fault> faults;
    const std::string view = WaitForLastScreen();
    PostponeNextHeart();
    const std::optional<Baseline> baseline = RecordBaseline();
    if (!baseline) return {{view, "ends or hangs by itself"}};
    const std::vector<Button> buttons = FindButtons();
    i_taps += static_cast<int>(buttons.size());
    std::vector<ForkedTasks::Task> taps;
    for (const Button& button : buttons) taps.emplace_back([&] { return CheckButton(button, *baseline, view); });
    const auto told = ForkedTasks::Run(taps);
    for (size_t i = 0; i < told.size(); ++i) {
        std::istringstream lines(told[i] ? told[i]->substr(1) : "ends the game or hangs it");
        for (std::string what; std::getline(lines, what);) {
            if (!what.empty()) faults.push_back({buttons[i].m_object->Path(), what});
        }
    }
    constexpr int MAX_TAPS = 3;
    if (view != "Start" && std::ranges::none_of(told, HasLeft) && !CanLeave(view, MAX_TAPS))
        faults.push_back({view, "can't be left by touch"});
    return faults;
}

std::vector<ScreenCheck::Fault> WaitForArrival() {
    constexpr int FRAMES = 60;
    std::set<std::string> early;
    for (int i = 0; i < FRAMES; ++i) {
        Pace::Frames(1);
        if (!UiCamera::Current()) continue;
        for (const Collider* collider : Collider::All()) {
            const SceneObject& object = collider->Object();
            if (!object.Get<GenericMenuViewBtn>() || HasArrived(*collider) || !IsOpenForTouches(object)) continue;
            const Vec3 middle = object.PointToWorld(collider->Area().Centre());
            if (UiCamera::ColliderAt(UiCamera::Current()->GetCamera()->WorldToScreen(middle)) == collider)
                early.insert(object.Path());
        }
    }
    std::vector<ScreenCheck::Fault> faults;
    for (const std::string& path : early) faults.push_back({path, "takes taps before it can be seen there"});
    return faults;
}

int Count() { return i_taps; }

}  // namespace Taps
