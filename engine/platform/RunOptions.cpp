#include "engine/platform/RunOptions.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/net/Http.h"
#include "engine/platform/Platform.h"

#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <cstdio>
#include <cstring>
#include <iterator>
#include <stdexcept>

namespace {

constexpr double FIRST_OF_2024 = 1704067200;  // start of the manual clock

// Prints the text of ./play --help, which works without a build. The release has fewer options, and another name.
int TellOptions(const std::string& program) {
    const auto file = Resources::FindFile("config/options.txt");
    std::string text = file ? Files::Read(*file).value_or("") : "";
    if (text.empty()) {
        std::fputs("Can't find the list of options (config/options.txt).\n", stderr);
        return 1;
    }
    constexpr std::string_view PLAY = "./play";
    const size_t name = text.find(PLAY);
    if (name != std::string::npos) text.replace(name, PLAY.size(), program.substr(program.rfind('/') + 1));
    if (!Build::IsDevelopment()) text.resize(text.rfind("\n\n", text.find(PLAY)) + 1);
    std::fputs(text.c_str(), stdout);
    return 0;
}

template <class T>
T ToNumber(const std::string& name, std::string_view text) {
    T number{};
    const auto [end, code] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (code != std::errc() || end != text.data() + text.size()) {
        throw std::runtime_error(name + " needs a number, not '" + std::string(text) + "'");
    }
    return number;
}

void ReadSize(RunOptions& options, const std::string& text) {
    const size_t middle = std::min(text.find('x'), text.size());
    options.i_width = ToNumber<int>("--size", std::string_view(text).substr(0, middle));
    options.i_height = ToNumber<int>("--size", std::string_view(text).substr(std::min(middle + 1, text.size())));
    const auto isSensible = [](int side) { return side >= Window::SMALLEST_SIDE && side <= Window::LARGEST_SIDE; };
    if (!isSensible(options.i_width) || !isSensible(options.i_height)) {
        throw std::runtime_error(
            fmt::format("--size only accepts sides from {} to {} pixels", Window::SMALLEST_SIDE, Window::LARGEST_SIDE));
    }
}

// Returns false for unknown options.
bool ReadSwitch(RunOptions& options, const std::string& name) {
    if (name == "--offline") return options.b_isOffline = true;
    if (name == "--remind") return options.b_isReminding = true;
    if (!Build::IsDevelopment()) return false;
    if (name == "--started-again") return options.b_isStartedAgain = true;
    if (name == "--drive") return options.b_isDriven = options.b_isClockManual = true;
    return false;
}

bool ReadValue(RunOptions& options, const std::string& name, const std::string& value) {
    if (name == "--scene" && Build::IsDevelopment()) {
        options.s_scene = value;
    } else if (name == "--link") {
        options.s_link = value;
    } else if (name == "--data" || name == "--temporary-data") {
        options.m_dataFolder = value;
        options.b_isDataTemporary = name != "--data";
    } else if (name == "--size") {
        ReadSize(options, value);
    } else if (name == "--seed") {
        options.i_seed = ToNumber<int>(name, value);
    } else if (name == "--now") {
        options.d_now = ToNumber<double>(name, value);
    } else if (name == "--clock") {
        if (value != "manual") throw std::runtime_error("--clock only accepts 'manual'");
        options.b_isClockManual = true;
    } else {
        return false;
    }
    return true;
}

}  // namespace

std::optional<RunOptions> RunOptions::Parse(int count, char** words, int& exitCode) {
    RunOptions options;
    try {
        for (int i = 1; i < count; ++i) {
            const std::string name = words[i];
            if (name == "--help") {
                exitCode = TellOptions(words[0]);
                return {};
            }
            if (name == "--version") {
                std::printf("Veldaria %s\n", Build::Version());
                exitCode = 0;
                return {};
            }
            if (ReadSwitch(options, name)) continue;
            // Check the option before its value, so that a misspelled option is reported as unknown.
            const std::string value = i + 1 < count ? words[i + 1] : "";
            if (!ReadValue(options, name, value)) throw std::runtime_error("unknown option '" + name + "': see --help");
            if (value.empty()) throw std::runtime_error(name + " needs a value");
            ++i;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        exitCode = 2;
        return {};
    }
    return options;
}

void RunOptions::Apply() {
    if (b_isClockManual) Clock::UseManual(d_now.value_or(FIRST_OF_2024));
    if (i_seed) Random::FixAll(*i_seed);
    // Makes driven runs independent of the machine's network.
    if (b_isOffline || b_isDriven) {
        Http::SetReachability(b_isOffline ? Reachability::None : Reachability::LocalNetwork);
    }

    if (m_dataFolder.empty() && !b_isDriven) m_dataFolder = Platform::DataFolder();
    std::error_code error;
    // A read-only folder is used as well: the game then runs with its data.
    if (!m_dataFolder.empty()) return;
    if (!b_isDriven) Log::Error("data: this user has no data folder; nothing will be saved");
    std::string name = (std::filesystem::temp_directory_path(error) / "game-XXXXXX").string();
    m_dataFolder = mkdtemp(name.data()) ? name : std::string();
    b_isDataTemporary = !m_dataFolder.empty();
}

void RunOptions::CleanUp() const {
    std::error_code error;
    if (b_isDataTemporary) std::filesystem::remove_all(m_dataFolder, error);
}

void RunOptions::StartAgain() const {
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
