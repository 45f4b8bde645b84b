#pragma once

#include <atomic>
#include <map>
#include <string>
#include <thread>

// A proxy on the loopback interface, between players and their server. While it stalls, it holds all bytes, and passes
// them on afterwards: like a Wi-Fi that fails for some seconds. The ends of connections are held, too.
class StallingProxy {
public:
    explicit StallingProxy(const std::string& server);  // "http://127.0.0.1:PORT"
    ~StallingProxy();
    StallingProxy(const StallingProxy&) = delete;
    StallingProxy& operator=(const StallingProxy&) = delete;

    std::string Address() const;
    void Stall(bool on) { b_isStalled = on; }
    // Connects new clients to that server, like a load balancer.
    void LeadTo(const std::string& server) { i_serverPort = PortOf(server); }

private:
    static int PortOf(const std::string& server) { return std::stoi(server.substr(server.rfind(':') + 1)); }
    void Run();
    void Accept();
    void Forward(int from);
    void Close(int file);

    int i_listener = -1, i_port = 0;
    std::atomic<int> i_serverPort;
    std::map<int, int> d_peers;  // the other end of each connection, in both directions
    std::atomic<bool> b_isStalled = false, b_isEnding = false;
    std::thread m_thread;
};
