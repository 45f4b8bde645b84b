#include "server/Loop.h"

#include <boost/asio.hpp>

#include <chrono>
#include <csignal>

namespace asio = boost::asio;

namespace {

void WaitAgain(std::shared_ptr<asio::steady_timer> timer, double seconds, std::function<void()> call) {
    timer->expires_after(std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    timer->async_wait([=](boost::system::error_code error) {
        if (error) return;
        call();
        WaitAgain(timer, seconds, call);
    });
}

void WaitForSignal(std::shared_ptr<asio::signal_set> signals, std::function<void()> call) {
    signals->async_wait([=](boost::system::error_code error, int) {
        if (error) return;
        call();
        WaitForSignal(signals, call);
    });
}

}  // namespace

Loop::Loop() : m_context(std::make_unique<asio::io_context>(1)) {}
Loop::~Loop() = default;

void Loop::Run() {
    const auto work = asio::make_work_guard(*m_context);
    m_context->run();
}

void Loop::Stop() { m_context->stop(); }

void Loop::RunWaiting() {
    m_context->restart();
    m_context->poll();
}

void Loop::Post(std::function<void()> call) { asio::post(*m_context, std::move(call)); }

void Loop::After(double seconds, std::function<void()> call) {
    auto timer = std::make_shared<asio::steady_timer>(
        *m_context, std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    timer->async_wait([timer, call = std::move(call)](boost::system::error_code error) {
        if (!error) call();
    });
}

Task<> Loop::Sleep(double seconds) {
    struct Pause {
        Loop& m_loop;
        double d_seconds;
        bool await_ready() const { return false; }
        void await_suspend(std::coroutine_handle<> waiting) {
            m_loop.After(d_seconds, [waiting] { waiting.resume(); });
        }
        void await_resume() const {}
    };
    co_await Pause{*this, seconds};
}

void Loop::Every(double seconds, std::function<void()> call) {
    WaitAgain(std::make_shared<asio::steady_timer>(*m_context), seconds, std::move(call));
}

void Loop::OnSignal(std::function<void()> call) {
    const auto signals = std::make_shared<asio::signal_set>(*m_context, SIGTERM, SIGINT);
    signals->async_wait([signals, call = std::move(call)](boost::system::error_code error, int) {
        if (error) return;
        signals->clear();
        call();
    });
}

void Loop::OnHangup(std::function<void()> call) {
    WaitForSignal(std::make_shared<asio::signal_set>(*m_context, SIGHUP), std::move(call));
}

double Loop::Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
