#include "tests/trial/matches/HomeComputers.h"

#include <fmt/ranges.h>

#include <csignal>
#include <cstdio>
#include <sstream>
#include <stdexcept>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Returns what the command prints.
std::string Run(const HomeComputers::Launcher& launcher, const std::string& command) {
    const std::string line = fmt::format("{} sh -c '{}'", fmt::join(launcher, " "), command);
    FILE* const output = popen(line.c_str(), "re");
    if (!output) throw std::runtime_error("can't run " + line);
    std::string text;
    for (int letter; (letter = std::fgetc(output)) != EOF;) text += static_cast<char>(letter);
    if (pclose(output) != 0) throw std::runtime_error("this has failed: " + line);
    return text;
}

}  // namespace

HomeComputers::HomeComputers(int count) {
    l_keepers.emplace_back(Launcher{"unshare", "--user", "--map-root-user", "--net"});
    const Launcher inSwitch = At(0);
    Run(inSwitch, "ip link add home type bridge && ip link set home up");
    for (int i = 1; i <= count; ++i) {
        Launcher launcher = inSwitch;
        launcher.insert(launcher.end(), {"unshare", "--net"});
        const pid_t computer = l_keepers.emplace_back(launcher).i_process;
        Run(inSwitch, fmt::format("ip link add port{} type veth peer name eth0 netns {}", i, computer));
        Run(At(i),
            fmt::format("ip link set lo up && ip link set eth0 up && ip address add 192.168.77.{}/24 dev eth0", i));
        SetLine(i, true);
    }
}

HomeComputers::Keeper::Keeper(Launcher launcher) {
    launcher.insert(launcher.end(), {"sh", "-c", "kill -STOP $$"});
    std::vector<char*> words;
    for (std::string& word : launcher) words.push_back(word.data());
    words.push_back(nullptr);
    i_process = fork();
    if (i_process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        execvp(words[0], words.data());
        _exit(127);
    }
    int state = 0;
    waitpid(i_process, &state, WUNTRACED);
    if (!WIFSTOPPED(state)) throw std::runtime_error("this system forbids network namespaces");
}

HomeComputers::Keeper::~Keeper() {
    kill(i_process, SIGKILL);
    waitpid(i_process, nullptr, 0);
}

HomeComputers::Launcher HomeComputers::At(int computer) const {
    const std::string keeper = std::to_string(l_keepers[static_cast<size_t>(computer)].i_process);
    return {"nsenter", "--target", keeper, "--user", "--net", "--preserve-credentials"};
}

void HomeComputers::SetLine(int computer, bool on) const {
    Run(At(0), fmt::format("ip link set port{} {} up", computer, on ? "master home" : "nomaster"));
}

void HomeComputers::LoseBroadcasts(int computer) const {
    Run(At(computer), "ip route delete broadcast 192.168.77.255 dev eth0 table local");
}

int HomeComputers::CountOpenPorts(int computer) const {
    const std::string ports = Run(At(computer), "ss --no-header --tcp --udp --listening --numeric");
    int count = 0;
    std::istringstream lines(ports);
    for (std::string line; std::getline(lines, line);) count += line.find(" 127.0.0.1:") == std::string::npos;
    return count;
}
