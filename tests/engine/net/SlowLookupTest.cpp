#include "engine/net/Http.h"
#include "engine/net/RoomSocket.h"
#include "tests/support/AnyPurpose.h"
#include "tests/support/WaitUntil.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <condition_variable>
#include <mutex>

namespace {

constexpr std::string_view SLOW_HOST = "slow.invalid";
constexpr const char *ROOMS_ADDRESS = "wss://slow.invalid/rooms", *PAGE_ADDRESS = "https://slow.invalid/";
constexpr auto MAX_LOOKUP_TIME = std::chrono::seconds(20);  // only ends a test that has failed

std::mutex m_lock;
std::condition_variable m_changed;
int i_lookups = 0;  // running ones of the slow host
bool b_isAnswered = false;

void LookUpSlowly() {
    std::unique_lock lock(m_lock);
    ++i_lookups;
    m_changed.wait_for(lock, MAX_LOOKUP_TIME, [] { return b_isAnswered; });
    --i_lookups;
}

int CountLookups() {
    const std::lock_guard lock(m_lock);
    return i_lookups;
}

// A name server that answers only when the test has ended.
class SlowLookup : public testing::Test {
protected:
    void SetUp() override { SetAnswered(false); }
    void TearDown() override {
        SetAnswered(true);
        EXPECT_TRUE(WaitUntil([] { return CountLookups() == 0; }));
    }
    static void SetAnswered(bool isAnswered) {
        const std::lock_guard lock(m_lock);
        b_isAnswered = isAnswered;
        m_changed.notify_all();
    }
};

TEST_F(SlowLookup, ASocketCanBeDestroyed) {
    RoomSocket socket(ROOMS_ADDRESS);
    {
        const RoomSocket other(ROOMS_ADDRESS);
        ASSERT_TRUE(WaitUntil([] { return CountLookups() == 2; }));
    }
    EXPECT_EQ(CountLookups(), 2);
    socket.Close();
    std::vector<RoomSocket::Message> messages;
    EXPECT_TRUE(WaitUntil([&] {
        socket.Receive(messages);
        return !messages.empty();
    }));
    EXPECT_EQ(messages.front().m_kind, RoomSocket::Message::Kind::Closed);
    EXPECT_EQ(CountLookups(), 2);
}

TEST_F(SlowLookup, RequestsCanBeStopped) {
    Http::Send(HttpRequest::Get(ANY_PURPOSE, PAGE_ADDRESS));
    ASSERT_TRUE(WaitUntil([] { return CountLookups() == 1; }));
    Http::Stop();
    EXPECT_EQ(CountLookups(), 1);
}

}  // namespace

// Replaces that of the C library, also for other libraries.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!host || host != SLOW_HOST) return lookUp(host, service, hints, found);
    LookUpSlowly();
    return EAI_AGAIN;
}
