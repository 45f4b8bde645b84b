#pragma once

#include "engine/net/Http.h"

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

// Written by the worker thread until the request is finished, then read by the main thread.
struct HttpCall::State {
    explicit State(HttpRequest request) : m_request(std::move(request)) {}

    HttpRequest m_request;
    std::string s_name;  // "GET host/path", for the log
    std::string s_text, s_error;
    HttpFault m_fault = HttpFault::None;
    int i_status = 0;

    void Fail(HttpFault fault, std::string error) {
        m_fault = fault;
        s_error = std::move(error);
    }
    std::atomic<float> f_progress = 0;
    std::atomic<bool> b_isCancelled = false, b_isStopped = false;

    // Main thread only.
    bool b_isDone = false;
    bool b_hasOwner = false;
    Ref<const Tracked> m_owner;
    Http::Listener m_listener;
};

// A thread that processes all requests concurrently.
class HttpWorker {
public:
    using Call = std::shared_ptr<HttpCall::State>;

    HttpWorker();
    ~HttpWorker();  // cancels pending requests

    void Send(Call call);
    // Takes finished requests. Doesn't lock if there are none.
    std::vector<Call> TakeFinished();

private:
    struct Transfer;

    void Run();
    void Begin(Call call);
    void FinishTransfers();
    void Finish(Call call);

    void* m_multi = nullptr;
    void* m_tlsSessions = nullptr;                       // of TLS: resuming one is cheaper, and busy servers prefer it
    std::vector<std::unique_ptr<Transfer>> l_transfers;  // used only by the worker thread

    std::mutex m_lock;
    std::vector<Call> l_waiting, l_finished;
    std::atomic<bool> b_hasFinishedCalls = false, b_isStopping = false;
    std::thread m_thread;
};
