#pragma once

#include "engine/base/Build.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// Remote control of the game for tests: reads commands from standard input and answers each with a line of JSON on
// standard output. Time only advances by commands. Development builds only.
//
// Subsystems register commands next to their own code:
//   static const bool b_isAdded = Driver::Add("swipe", "up|down|left|right", [](const Driver::Arguments& given) {
//       if (!Swipe(given.At(0))) throw Driver::Error("the board is busy");
//       return Driver::Value{{"moves", Moves()}};   // or {} for a plain "ok"
//   });
namespace Driver {

using Value = nlohmann::ordered_json;

// Results in {"ok":false,"error":"..."}.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Words are separated by spaces; words in double quotes may contain some.
struct Arguments {
    std::vector<std::string> l_words;
    std::vector<std::string> l_lineRemainders;  // for each word: the line from there to its end, as typed

    size_t Count() const { return l_words.size(); }
    // Throw an Error if the argument is missing or not a number.
    const std::string& At(size_t index) const;
    const std::string& RestFrom(size_t index) const;
    double Number(size_t index) const;
};

using Command = std::function<Value(const Arguments&)>;

void Register(const char* name, const char* usage, Command command);

template <class Function>
bool Add(const char* name, const char* usage, Function command) {
    if constexpr (Build::IsDevelopment()) Register(name, usage, std::move(command));
    return true;
}

// Executes a line and returns the answer, both without line breaks.
std::string Execute(const std::string& line);

// Runs until "quit", "restart" or the end of the input. After a restart, it first answers the "restart" command.
void Run(bool isStartedAgain);

// Runs the given number of frames; while paused, only lets the time pass. For commands that take time.
void RunFrames(int count);

}  // namespace Driver
