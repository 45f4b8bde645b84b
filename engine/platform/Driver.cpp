#include "engine/platform/Driver.h"

#include "engine/platform/Platform.h"

#include <unistd.h>
#include <nlohmann/json.hpp>

#include <cerrno>
#include <charconv>
#include <cstdio>

#ifdef BUILD_DEVELOPMENT

namespace Driver {
namespace {

struct Entry {
    const char* s_usage;
    Command m_command;
};

std::map<std::string, Entry, std::less<>>& Entries() {
    static std::map<std::string, Entry, std::less<>> entries;
    return entries;
}

Arguments Split(const std::string& line) {
    Arguments split;
    size_t i = 0;
    while ((i = line.find_first_not_of(" \t", i)) != std::string::npos) {
        split.l_lineRemainders.push_back(line.substr(i));
        std::string& word = split.l_words.emplace_back();
        bool isQuoted = false;
        for (; i < line.size() && (isQuoted || (line[i] != ' ' && line[i] != '\t')); ++i) {
            if (line[i] == '"') {
                isQuoted = !isQuoted;
            } else {
                word += line[i];
            }
        }
    }
    return split;
}

// Unbuffered: input after "restart" must stay in the pipe for the next process.
bool ReadLine(std::string& line) {
    line.clear();
    char letter = 0;
    while (true) {
        const ssize_t count = read(STDIN_FILENO, &letter, 1);
        if (count < 0 && errno == EINTR && !Platform::IsEnding()) continue;
        if (count <= 0) return count == 0 && !line.empty();
        if (letter == '\n') return true;
        line += letter;
    }
}

void WriteLine(const std::string& line) {
    std::fwrite(line.data(), 1, line.size(), stdout);
    std::fputc('\n', stdout);
    if (std::fflush(stdout) != 0) Platform::Quit();  // the reader has closed the pipe
}

std::string ToText(const Value& answer) { return answer.dump(-1, ' ', false, Value::error_handler_t::replace); }

std::string Failure(const std::string& text) { return ToText({{"ok", false}, {"error", text}}); }

Value ListCommands(const Arguments&) {
    Value list = Value::array();
    for (const auto& [name, entry] : Entries()) list.push_back(*entry.s_usage ? name + ' ' + entry.s_usage : name);
    return {{"commands", list}};
}
const bool b_isAdded = Add("help", "", ListCommands);

}  // namespace

const std::string& Arguments::At(size_t index) const {
    if (index >= l_words.size()) throw Error("missing argument: see help");
    return l_words[index];
}

const std::string& Arguments::RestFrom(size_t index) const {
    At(index);
    return l_lineRemainders[index];
}

double Arguments::Number(size_t index) const {
    const std::string& word = At(index);
    double number = 0;
    const auto [end, code] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (code != std::errc() || end != word.data() + word.size() || !std::isfinite(number)) {
        throw Error("'" + word + "' isn't a number");
    }
    return number;
}

void Register(const char* name, const char* usage, Command command) { Entries()[name] = {usage, std::move(command)}; }

std::string Execute(const std::string& line) {
    Arguments arguments = Split(line);
    if (arguments.l_words.empty()) return Failure("no command: see help");
    const auto found = Entries().find(arguments.l_words[0]);
    if (found == Entries().end()) return Failure("unknown command '" + arguments.l_words[0] + "': see help");
    arguments.l_words.erase(arguments.l_words.begin());
    arguments.l_lineRemainders.erase(arguments.l_lineRemainders.begin());
    try {
        Value answer = {{"ok", true}};
        const Value result = found->second.m_command(arguments);
        if (result.is_object()) answer.update(result);
        return ToText(answer);
    } catch (const std::exception& error) {
        return Failure(error.what());
    }
}

void Run(bool isStartedAgain) {
    if (isStartedAgain) WriteLine(ToText({{"ok", true}}));
    std::string line;
    while (!Platform::IsEnding() && ReadLine(line)) {
        const std::string answer = Execute(line);
        if (!Platform::IsRestarting()) WriteLine(answer);  // otherwise the next process answers
    }
    Platform::Quit();
}

void RunFrames(int count) {
    for (int i = 0; i < count && !Platform::IsEnding(); ++i) Platform::RunFrame();
}

}  // namespace Driver

#endif
