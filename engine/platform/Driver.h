#pragma once

#include "engine/base/Build.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// Tries the game without a hand on the mouse: commands on standard input, one line of JSON for each
// on standard output. Time moves only by its commands. Development builds only.
//
// Subsystems add commands beside their code:
//   static const bool b_isAdded = Driver::Add("swipe", "up|down|left|right", [](const Driver::Arguments& given) {
//       if (!Swipe(given.At(0))) throw Driver::Error("the board is busy");
//       return Driver::Value{{"moves", Moves()}};   // or {} for a plain "ok"
//   });
namespace Driver {

using Value = nlohmann::ordered_json;

// Becomes {"ok":false,"error":"..."}.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Words are parted by blanks; a word in double quotes may hold some.
struct Arguments {
    std::vector<std::string> l_words;
    std::vector<std::string> l_rests;  // from each word to the end of the line, as typed

    size_t Count() const { return l_words.size(); }
    // Throw an Error when missing or no number.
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

// One line in, one line out, without line ends.
std::string Answer(const std::string& line);

// Until "quit", "restart" or the end of the input. A program that was started again answers first.
void Run(bool isStartedAgain);

// Runs that many frames, or lets that much time pass while paused. For commands that take time.
void RunFrames(int count);

}  // namespace Driver
