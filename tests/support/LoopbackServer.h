#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A small web server on this machine, for tests: each request is handed over whole, and the answer is
// sent as it stands, right or wrong.
class LoopbackServer {
public:
    // Gives the bytes to send. Runs on the server's threads.
    using Answer = std::function<std::string(const std::string& request)>;

    // Another address of this machine, in digits, is where a game sees one that isn't its own.
    explicit LoopbackServer(Answer answer, std::string host = "127.0.0.1");
    ~LoopbackServer();

    std::string Address(const std::string& path = "/") const;
    int ConnectionCount();  // also of those who said nothing
    static std::string Ok(const std::string& body, const std::string& headers = "");
    // As an answer: keeps the connection open and says nothing until the server ends.
    static inline const std::string SILENCE = "(silence)";

private:
    void Accept();
    void Serve(int connection);

    Answer m_answer;
    std::string s_host;
    int i_socket = -1;
    int i_port = 0;
    std::atomic<bool> b_isStopping = false;
    std::mutex m_lock;
    std::vector<int> l_connections;
    std::vector<std::thread> l_threads;
    std::thread m_acceptor;
};
