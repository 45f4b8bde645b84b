#include "engine/platform/RunOptions.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/CommandLine.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/net/Http.h"
#include "engine/platform/Platform.h"

#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <stdexcept>

namespace {

// Prints the text of ./play --help, which works without a build. The release has fewer options, and another name.
int PrintHelp(const std::string& program) {
    const auto file = Resources::FindFile("config/options.txt");
    std::string text = file ? Files::Read(*file).value_or("") : "";
    if (text.empty()) {
        std::fputs("Can't find the list of options (config/options.txt).\n", stderr);
        return 1;
    }
    constexpr std::string_view PLAY_COMMAND = "./play";
    const size_t name = text.find(PLAY_COMMAND);
    if (name != std::string::npos) text.replace(name, PLAY_COMMAND.size(), program.substr(program.rfind('/') + 1));
    if (!Build::IsDevelopment()) text.resize(text.rfind("\n\n", text.find(PLAY_COMMAND)) + 1);
    std::fputs(text.c_str(), stdout);
    return 0;
}

// Accepts 720x1280.
void ParseSize(RunOptions& options, const std::string& text) {
    int width = 0, height = 0;
    char rest = 0;
    if (std::sscanf(text.c_str(), "%dx%d%c", &width, &height, &rest) != 2) {
        throw std::runtime_error("'" + text + "' isn't a width and a height, such as 720x1280");
    }
    const auto isSensible = [](int side) { return side >= Window::MIN_WINDOW_SIDE && side <= Window::MAX_WINDOW_SIDE; };
    if (!isSensible(width) || !isSensible(height)) {
        throw std::runtime_error(fmt::format("width and height must be between {} and {} pixels",
                                             Window::MIN_WINDOW_SIDE, Window::MAX_WINDOW_SIDE));
    }
    options.i_width = width;
    options.i_height = height;
}

void ParseClock(RunOptions& options, const std::string& text) {
    if (text != "manual") throw std::runtime_error("'" + text + "' isn't 'manual'");
    options.b_isClockManual = true;
}

void AddOptions(CommandLine& line, RunOptions& options, std::string& folder, std::string& temporary) {
    const auto add = [&](const char* name, void (*read)(RunOptions&, const std::string&)) {
        line.Add(name, [&options, read](const std::string& text) { read(options, text); });
    };
    line.Add("--data", folder);
    line.Add("--temporary-data", temporary);
    add("--size", ParseSize);
    line.AddFlag("--offline", options.b_isOffline);
    line.Add("--link", options.s_link);
    line.Add("--seed", options.i_seed);
    add("--clock", ParseClock);
    line.Add("--now", options.d_now);
    line.AddFlag("--remind", options.b_isReminding);
    if (!Build::IsDevelopment()) return;
    line.Add("--scene", options.s_scene);
    line.AddFlag("--drive", options.b_isDriven);
    line.AddFlag("--started-again", options.b_isStartedAgain);
}

}  // namespace

std::optional<RunOptions> RunOptions::Parse(int count, char** words, int& exitCode) {
    RunOptions options;
    std::string folder, temporary;
    CommandLine line([program = words[0]] { return PrintHelp(program); });
    AddOptions(line, options, folder, temporary);
    if (!line.Read(count, words, exitCode)) return {};
    options.b_isClockManual |= options.b_isDriven;
    options.b_isDataTemporary = !temporary.empty();
    options.m_dataFolder = options.b_isDataTemporary ? temporary : folder;
    return options;
}

void RunOptions::Apply() {
    if (b_isClockManual) Clock::UseManual(d_now);
    if (i_seed) Random::SeedAll(*i_seed);
    // Makes driven runs independent of the machine's network.
    if (b_isOffline || b_isDriven) {
        Http::SetReachability(b_isOffline ? Reachability::None : Reachability::LocalNetwork);
    }

    if (m_dataFolder.empty() && !b_isDriven) m_dataFolder = Platform::StandardDataFolder();
    // A read-only folder is used as well: the game then runs with its data.
    if (!m_dataFolder.empty()) return;
    if (!b_isDriven) Log::Error("data: this user has no data folder; nothing will be saved");
    std::error_code error;
    std::string name = (std::filesystem::temp_directory_path(error) / "game-XXXXXX").string();
    m_dataFolder = mkdtemp(name.data()) ? name : std::string();
    b_isDataTemporary = !m_dataFolder.empty();
}

void RunOptions::CleanUp() const {
    std::error_code error;
    if (b_isDataTemporary) std::filesystem::remove_all(m_dataFolder, error);
}

void RunOptions::RestartProcess() const {
    std::vector<std::string> words = {"game", "--started-again"};
    const auto add = [&words](const char* name, std::string value) {
        words.insert(words.end(), {name, std::move(value)});
    };
    if (b_isDriven) words.push_back("--drive");
    if (b_isOffline) words.push_back("--offline");
    if (b_isClockManual) {
        add("--clock", "manual");
        add("--now", fmt::format("{}", Clock::WallTime()));
    }
    if (i_seed) add("--seed", std::to_string(*i_seed));
    if (i_width > 0) add("--size", fmt::format("{}x{}", i_width, i_height));
    if (!s_scene.empty()) add("--scene", s_scene);
    if (!m_dataFolder.empty()) add(b_isDataTemporary ? "--temporary-data" : "--data", m_dataFolder.string());

    std::vector<char*> list;
    for (std::string& word : words) list.push_back(word.data());
    list.push_back(nullptr);
    execv("/proc/self/exe", list.data());
    Log::Error("platform: can't restart the program: {}", std::strerror(errno));
}
