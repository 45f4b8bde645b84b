#include "tests/server/support/PostgresServer.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <grp.h>
#include <pwd.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <thread>
#include <vector>

namespace {

// Each installed version has a folder.
std::filesystem::path ProgramFolder() {
    std::filesystem::path newest;
    std::error_code ignored;
    for (const auto& version : std::filesystem::directory_iterator("/usr/lib/postgresql", ignored))
        newest = std::max(newest, version.path() / "bin");
    return newest;
}

// PostgreSQL refuses to run as root, so in that case it runs as another user.
pid_t Run(const std::string& program, std::vector<std::string> words, const std::filesystem::path& folder) {
    words.insert(words.begin(), ProgramFolder() / program);
    if (getuid() == 0) words.insert(words.begin(), {"setpriv", "--reuid=nobody", "--regid=nogroup", "--clear-groups"});
    std::vector<char*> list;
    for (std::string& word : words) list.push_back(word.data());
    list.push_back(nullptr);
    const std::string log = folder / "log";

    const pid_t process = fork();
    if (process != 0) return process;
    // Must not allocate memory here: another thread may have held the allocator's lock during the fork.
    prctl(PR_SET_PDEATHSIG, SIGQUIT);  // ends with the tests, even if they crash
    const int output = open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0666);
    if (chdir(folder.c_str()) != 0 || dup2(output, STDERR_FILENO) < 0 || dup2(output, STDOUT_FILENO) < 0) _exit(126);
    execvp(list[0], list.data());
    _exit(127);
}

int Wait(pid_t process) {
    int code = 0;
    waitpid(process, &code, 0);
    return code;
}

}  // namespace

bool PostgresServer::IsInstalled() { return std::filesystem::exists(ProgramFolder() / "postgres"); }

PostgresServer& PostgresServer::Instance() {
    static PostgresServer instance;
    return instance;
}

PostgresServer::PostgresServer() {
    std::filesystem::permissions(m_folder, std::filesystem::perms::all);
    const int code = Wait(
        Run("initdb", {"-D", m_folder / "data", "-U", "game", "-A", "trust", "-E", "UTF8", "--locale=C", "--no-sync"},
            m_folder));
    if (code != 0) throw std::runtime_error("initdb failed");
    Start();
}

PostgresServer::~PostgresServer() { Stop(); }

void PostgresServer::Start() {
    i_process = Run("postgres", {"-D", m_folder / "data", "-k", m_folder, "-h", "", "-F", "-c", "max_connections=50"},
                    m_folder);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (std::chrono::steady_clock::now() < end) {
        if (Wait(Run("pg_isready", {"-q", "-h", m_folder}, m_folder)) == 0) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    throw std::runtime_error("PostgreSQL doesn't respond");
}

void PostgresServer::Stop() {
    if (i_process < 0) return;
    Freeze(false);  // a failed test may have left it frozen, and it would never end
    kill(i_process, SIGQUIT);
    Wait(i_process);
    i_process = -1;
}

void PostgresServer::Freeze(bool isFrozen) {
    std::ifstream children(fmt::format("/proc/{0}/task/{0}/children", i_process));
    const int signal = isFrozen ? SIGSTOP : SIGCONT;
    kill(i_process, signal);
    for (pid_t child = 0; children >> child;) kill(child, signal);
}

std::string PostgresServer::FreshDatabase() {
    const std::string name = fmt::format("test{}_{}", getpid(), ++i_databases);
    if (Wait(Run("createdb", {"-h", m_folder, "-U", "game", name}, m_folder)) != 0) {
        throw std::runtime_error("createdb failed");
    }
    return fmt::format("postgresql://host={} user=game dbname={}", m_folder.string(), name);
}

void PostgresServer::Execute(const std::string& database, const std::string& statements) {
    const std::string name = database.substr(database.rfind('=') + 1);
    const std::vector<std::string> words{"-h", m_folder, "-U", "game", "-v", "ON_ERROR_STOP=1", "-c", statements, name};
    if (Wait(Run("psql", words, m_folder)) != 0) throw std::runtime_error("psql failed");
}

void PostgresServer::SetClockBack(const std::string& database) {
    const std::string name = database.substr(database.rfind('=') + 1);
    Execute(database,
            "create function now() returns timestamptz language sql as "
            "$$ select pg_catalog.now() - interval '1 hour' $$");
    Execute(database, "alter database " + name + " set search_path = public, pg_catalog");
}
