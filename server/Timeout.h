#pragma once

#include "engine/base/AnyStream.h"
#include "server/ConnectionLimiter.h"

// Closes a stream after a timeout, or earlier if newer connections of its network need the slot.
class Timeout {
public:
    Timeout(boost::asio::io_context& context, AnyStream& stream, ConnectionLimiter::Slot& slot,
            std::chrono::seconds time)
        : m_timer(context), m_stream(std::make_shared<AnyStream*>(&stream)), m_slot(slot), m_duration(time) {}
    Timeout(const Timeout&) = delete;
    Timeout& operator=(const Timeout&) = delete;
    ~Timeout() { End(); }

    // `giveWay` closes the stream for a newer connection.
    void Begin(std::function<void(AnyStream&)> giveWay) {
        m_slot.BeginWaiting([stream = m_stream, giveWay = std::move(giveWay)] { giveWay(**stream); });
        m_timer.expires_after(m_duration);
        m_timer.async_wait([stream = m_stream](boost::system::error_code cancelled) {
            if (!cancelled && *stream) (*stream)->Close();
        });
    }
    void Pause() {
        m_timer.cancel();
        m_slot.EndWaiting();
    }
    // The stream is handed over, although the timeout may just have expired.
    void End() {
        *m_stream = nullptr;
        Pause();
    }

private:
    boost::asio::steady_timer m_timer;
    const std::shared_ptr<AnyStream*> m_stream;
    ConnectionLimiter::Slot& m_slot;
    const std::chrono::seconds m_duration;
};
