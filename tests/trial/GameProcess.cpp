#include "tests/trial/GameProcess.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <iostream>
#include <stdexcept>

GameProcess::GameProcess(const Options& options) {
    int input[2], output[2];
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) throw std::runtime_error("can't create a pipe");
    const std::string game = options.m_program.empty()
                                 ? std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game"
                                 : options.m_program;
    const std::string folder = options.m_dataFolder, now = fmt::format("{}", options.d_now);
    const std::string seed = std::to_string(options.i_seed);
    i_errors = memfd_create("errors", MFD_CLOEXEC);
    i_process = fork();
    if (i_process == 0) {
        dup2(input[0], STDIN_FILENO);
        dup2(output[1], STDOUT_FILENO);
        dup2(i_errors, STDERR_FILENO);
        if (options.i_maxFileBytes > 0) {
            const rlimit limit{options.i_maxFileBytes, options.i_maxFileBytes};
            setrlimit(RLIMIT_FSIZE, &limit);
            std::signal(SIGXFSZ, SIG_IGN);
        }
        std::vector<const char*> words;
        for (const std::string& word : options.l_launcher) words.push_back(word.c_str());
        words.insert(words.end(),
                     {game.c_str(), "--drive", "--size", "144x256", "--data", folder.c_str(), "--now", now.c_str()});
        if (options.b_isOffline) words.push_back("--offline");
        if (!options.s_scene.empty()) words.insert(words.end(), {"--scene", options.s_scene.c_str()});
        if (options.i_seed >= 0) words.insert(words.end(), {"--seed", seed.c_str()});
        words.push_back(nullptr);
        execvp(words[0], const_cast<char* const*>(words.data()));
        _exit(127);
    }
    close(input[0]);
    close(output[1]);
    i_input = input[1];
    i_output = output[0];
}

void GameProcess::Send(const std::string& line) {
    const std::string text = line + "\n";
    if (write(i_input, text.data(), text.size()) < 0)
        throw std::runtime_error("the game ended during the command: " + line);
}

nlohmann::json GameProcess::Read() {
    while (s_readBuffer.find('\n') == std::string::npos) {
        std::array<char, 4096> part;
        const ssize_t count = read(i_output, part.data(), part.size());
        if (count <= 0) {
            ReportCrash();
            return {};
        }
        s_readBuffer.append(part.data(), static_cast<size_t>(count));
    }
    const size_t end = s_readBuffer.find('\n');
    const std::string line = s_readBuffer.substr(0, end);
    s_readBuffer.erase(0, end + 1);
    return nlohmann::json::parse(line);
}

nlohmann::json GameProcess::Ask(const std::string& line) {
    Send(line);
    nlohmann::json answer = Read();
    if (answer.is_null()) throw std::runtime_error("the game ended during the command: " + line);
    if (!answer["ok"].get<bool>()) throw Refused(line + ": " + answer.dump());
    return answer;
}

int GameProcess::Megabytes() const {
    std::ifstream file(fmt::format("/proc/{}/statm", i_process));
    long all = 0, resident = 0;
    file >> all >> resident;
    return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / (1024 * 1024));
}

std::string GameProcess::FirstError() const {
    std::ifstream errors(fmt::format("/proc/self/fd/{}", i_errors));
    for (std::string line; std::getline(errors, line);) {
        if (line.starts_with("E ")) return line;
    }
    return {};
}

// Waits for its end. The log's messages of information and warnings are left out.
void GameProcess::ReportCrash() const {
    siginfo_t end{};
    waitid(P_PID, static_cast<id_t>(i_process), &end, WEXITED | WNOWAIT);
    if (end.si_code == CLD_EXITED && end.si_status == 0) return;
    std::ifstream errors(fmt::format("/proc/self/fd/{}", i_errors));
    for (std::string line; std::getline(errors, line);) {
        if (!line.starts_with("I ") && !line.starts_with("W ")) std::cerr << line << '\n';
    }
    [[maybe_unused]] const int isEmptied = ftruncate(i_errors, 0);  // each crash is reported once
}

int GameProcess::Reap() {
    int state = 0;
    waitpid(i_process, &state, 0);
    i_process = -1;
    for (const int file : {i_input, i_output, i_errors}) close(file);
    return state;
}

void GameProcess::Kill() {
    if (i_process < 0) return;
    kill(i_process, SIGKILL);
    Reap();
}

bool GameProcess::WaitForCleanExit() {
    if (i_process < 0) return false;
    ReportCrash();
    const int state = Reap();
    return WIFEXITED(state) && WEXITSTATUS(state) == 0;
}

bool GameProcess::QuitCleanly() {
    Send("quit");
    return WaitForCleanExit();
}
