#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include <sys/types.h>

// A real server in a process of its own, on a free port, which stays reserved for a successor.
class ServerProcess {
public:
    // maxFiles: limit of open files, and therefore of connections; 0: the usual one.
    ServerProcess(const std::string& database, const std::filesystem::path& folder,
                  std::vector<std::string> options = {}, unsigned maxFiles = 0);
    ~ServerProcess();
    ServerProcess(const ServerProcess&) = delete;
    ServerProcess& operator=(const ServerProcess&) = delete;

    const std::string& Address() const { return s_address; }  // "http://127.0.0.1:PORT"
    std::string Rooms() const { return "ws" + s_address.substr(4) + "/rooms"; }
    pid_t Process() const { return i_process; }

    std::string LogText() const;
    int CountInLog(const std::string& part) const;

    void Signal(int signal) const;
    void Kill();
    int Wait();  // waits until it exits by itself; returns the exit code
    bool HasEnded() const;

private:
    std::string ReservePort();
    // Leaves the address empty if the server doesn't start.
    void Start(const std::string& database, const std::vector<std::string>& options, unsigned maxFiles);

    std::filesystem::path m_log;
    int i_reservedSocket = -1;  // a socket
    pid_t i_process = -1;
    std::string s_address;
};
