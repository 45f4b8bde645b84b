#include "engine/input/InputCommands.h"

#include "engine/input/Input.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Platform.h"

#ifdef BUILD_DEVELOPMENT

#include <nlohmann/json.hpp>

namespace {

constexpr int FINGER_ID = 0;
constexpr double FRAMES_PER_SECOND = 60;

// Commands use the coordinates of a screenshot: pixels from the top left.
Vec2 Point(const Driver::Arguments& given, size_t first) {
    return Input::FromWindow({static_cast<float>(given.Number(first)), static_cast<float>(given.Number(first + 1))});
}

void RunUntilHandled() {
    do Driver::RunFrames(1);
    while (Input::HasPending() && !Platform::IsEnding() && !Platform::IsPaused());
}

void Tap(const Driver::Arguments& given) {
    if (given.Count() < 2 && !InputCommands::locate)
        throw Driver::Error("objects can't be tapped by name in this program");
    const Vec2 place = given.Count() < 2 ? InputCommands::locate(given.At(0)) : Point(given, 0);
    Input::HandleTouch(FINGER_ID, TouchPhase::Began, place);
    Input::HandleTouch(FINGER_ID, TouchPhase::Ended, place);
    RunUntilHandled();
}

void Drag(const Driver::Arguments& given) {
    const Vec2 from = Point(given, 0), to = Point(given, 2);
    const int frames = std::clamp(Maths::ToInt(std::ceil(given.Number(4) * FRAMES_PER_SECOND)), 1, 36000);
    Input::HandleTouch(FINGER_ID, TouchPhase::Began, from);
    RunUntilHandled();
    for (int i = 1; i <= frames; ++i) {
        Input::HandleTouch(FINGER_ID, TouchPhase::Moved,
                           Maths::LerpUnclamped(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        RunUntilHandled();
    }
    Input::HandleTouch(FINGER_ID, TouchPhase::Ended, to);
    RunUntilHandled();
}

void PressKey(const Driver::Arguments& given) {
    if (given.At(0) == "Enter") {
        Input::Type("\n");
    } else {
        const Key key = Input::KeyByName(given.At(0));
        if (key == Key::None) throw Driver::Error("unknown key " + given.At(0));
        if (key == Key::Backspace) Input::Type("\b");
        Input::Press(key, true);
        Input::Press(key, false);
    }
    RunUntilHandled();
}

void Type(const Driver::Arguments& given) {
    Input::Type(given.RestFrom(0));
    RunUntilHandled();
}

template <void (*Hand)(const Driver::Arguments&)>
Driver::Value UnlessPaused(const Driver::Arguments& given) {
    if (Platform::IsPaused()) throw Driver::Error("the game is paused and ignores input");
    Hand(given);
    return {};
}

[[maybe_unused]] const bool b_areAdded = Driver::Add("tap", "PATH|X Y", UnlessPaused<Tap>) &&
                                         Driver::Add("drag", "X1 Y1 X2 Y2 SECONDS", UnlessPaused<Drag>) &&
                                         Driver::Add("key", "NAME", UnlessPaused<PressKey>) &&
                                         Driver::Add("type", "TEXT", UnlessPaused<Type>);

}  // namespace

#endif
