#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A small web server on the loopback interface. The test's callback receives each complete request; its response is
// sent unchanged, valid or not.
class LoopbackServer {
public:
    // Returns the bytes to send. Called on the server's threads.
    using Handler = std::function<std::string(const std::string& request)>;

    // `host` may be another numeric address of this machine: the game then treats the server as a remote one.
    explicit LoopbackServer(Handler handler, std::string host = "127.0.0.1");
    ~LoopbackServer();

    std::string Address(const std::string& path = "/") const;
    int ConnectionCount();  // includes connections that sent nothing
    static std::string Ok(const std::string& body, const std::string& headers = "");
    // Return this to keep the connection open without a response until the server is destroyed.
    static inline const std::string NO_RESPONSE = "(silence)";

private:
    void Accept();
    void Serve(int connection);

    Handler m_handler;
    std::string s_host;
    int i_socket = -1;
    int i_port = 0;
    std::atomic<bool> b_isStopping = false;
    std::mutex m_lock;
    std::vector<int> l_connections;
    std::vector<std::thread> l_threads;
    std::thread m_acceptor;
};
