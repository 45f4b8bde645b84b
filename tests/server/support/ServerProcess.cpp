#include "tests/server/support/ServerProcess.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <thread>

ServerProcess::~ServerProcess() {
    Kill();
    close(i_reservedSocket);
}

// Other programs get no port to which a socket is bound. As this one doesn't listen, the server can.
std::string ServerProcess::ReservePort() {
    i_reservedSocket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(i_reservedSocket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    socklen_t size = sizeof place;
    auto* plain = reinterpret_cast<sockaddr*>(&place);
    if (bind(i_reservedSocket, plain, size) != 0 || getsockname(i_reservedSocket, plain, &size) != 0)
        throw std::runtime_error("there is no free port");
    return std::to_string(ntohs(place.sin_port));
}

ServerProcess::ServerProcess(const std::string& database, const std::filesystem::path& folder,
                             std::vector<std::string> options, unsigned maxFiles) {
    static int number = 0;
    constexpr int ATTEMPTS = 5;
    for (int i = 0; i < ATTEMPTS && s_address.empty(); ++i) {
        m_log = folder / ("server" + std::to_string(++number) + ".log");
        Start(database, options, maxFiles);
        if (!s_address.empty()) return;
        Kill();
        close(i_reservedSocket);
        // Rarely, on a busy machine, another program is quicker to use the port.
        if (LogText().find("is used by another program") == std::string::npos) break;
    }
    throw std::runtime_error("the server doesn't start: " + LogText());
}

void ServerProcess::Start(const std::string& database, const std::vector<std::string>& options, unsigned maxFiles) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    std::vector<std::string> words{program, "--port", ReservePort(), "--database", database};
    words.insert(words.end(), options.begin(), options.end());
    std::vector<char*> list;
    for (std::string& word : words) list.push_back(word.data());
    list.push_back(nullptr);
    i_process = fork();
    if (i_process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        const rlimit files{maxFiles, maxFiles};
        if (maxFiles > 0) setrlimit(RLIMIT_NOFILE, &files);
        ::signal(SIGXFSZ, SIG_IGN);  // exceeding the file size limit then fails like a full disk
        dup2(open(m_log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), STDERR_FILENO);
        execv(list[0], list.data());
        _exit(127);
    }
    const std::string start = "server: listening on ";
    const auto timeout = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (s_address.empty() && !HasEnded() && std::chrono::steady_clock::now() < timeout) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        const std::string log = LogText();
        const size_t found = log.find(start), end = log.find('\n', found);
        if (found == std::string::npos || end == std::string::npos) continue;
        const std::string address = log.substr(found + start.size(), end - found - start.size());
        const size_t port = address.rfind(':') + 1;
        s_address =
            address.substr(0, address.find("//") + 2) + "127.0.0.1:" + std::to_string(std::stoi(address.substr(port)));
    }
}

std::string ServerProcess::LogText() const {
    std::stringstream text;
    text << std::ifstream(m_log).rdbuf();
    return text.str();
}

int ServerProcess::CountInLog(const std::string& part) const {
    const std::string text = LogText();
    int count = 0;
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + 1)) ++count;
    return count;
}

void ServerProcess::Signal(int signal) const { kill(i_process, signal); }

void ServerProcess::Kill() {
    if (i_process < 0) return;
    kill(i_process, SIGKILL);
    Wait();
}

bool ServerProcess::HasEnded() const {
    siginfo_t state{};
    waitid(P_PID, static_cast<id_t>(i_process), &state, WEXITED | WNOHANG | WNOWAIT);
    return state.si_pid != 0;
}

int ServerProcess::Wait() {
    int state = 0;
    waitpid(i_process, &state, 0);
    i_process = -1;
    return WIFEXITED(state) ? WEXITSTATUS(state) : -WTERMSIG(state);
}
