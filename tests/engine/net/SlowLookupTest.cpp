#include "engine/net/Http.h"
#include "engine/net/RoomSocket.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/AnyPurpose.h"
#include "tests/support/SilentPort.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WaitUntil.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <condition_variable>
#include <mutex>

namespace {

constexpr std::string_view SLOW_HOST = "slow.invalid", OWN_HOST = "localhost";
constexpr const char *ROOMS_ADDRESS = "wss://slow.invalid/rooms", *PAGE_ADDRESS = "https://slow.invalid/";
constexpr const char* OWN_ROOMS_ADDRESS = "ws://localhost/rooms";
constexpr auto MAX_LOOKUP_TIME = std::chrono::seconds(20);  // only ends a test that has failed

std::mutex m_lock;
std::condition_variable m_changed;
int i_lookups = 0;  // running ones of the slow host
bool b_isAnswered = false;
std::vector<std::string> l_ownPorts;  // found for the own host, which then is a slow one, too; none: the usual result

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

std::vector<std::string> OwnPorts() {
    const std::lock_guard lock(m_lock);
    return l_ownPorts;
}

RoomSocket::Message::Kind FirstMessageOf(RoomSocket& socket) {
    std::vector<RoomSocket::Message> messages;
    EXPECT_TRUE(WaitUntil([&] {
        socket.Receive(messages);
        return !messages.empty();
    }));
    return messages.at(0).m_kind;
}

// A name server that answers when the test allows it, at the latest at its end.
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
    EXPECT_EQ(FirstMessageOf(socket), RoomSocket::Message::Kind::Closed);
    EXPECT_EQ(CountLookups(), 2);
}

TEST_F(SlowLookup, RequestsCanBeStopped) {
    Http::Send(HttpRequest::Get(ANY_PURPOSE, PAGE_ADDRESS));
    ASSERT_TRUE(WaitUntil([] { return CountLookups() == 1; }));
    Http::Stop();
    EXPECT_EQ(CountLookups(), 1);
}

// A name server that leads to a real server.
class LookupOfAServer : public SlowLookup {
protected:
    void TearDown() override {
        SlowLookup::TearDown();
        SetOwnPorts({});
    }
    static void SetOwnPorts(std::vector<std::string> ports) {
        const std::lock_guard lock(m_lock);
        l_ownPorts = std::move(ports);
    }

    const TemporaryFolder m_folder;
    const ServerProcess m_server{"sqlite3://" + (m_folder / "test.db").string(), m_folder};
    const std::string s_port = m_server.Address().substr(m_server.Address().rfind(':') + 1);
};

TEST_F(LookupOfAServer, AddressesThatNeverAnswerDontKeepTheOthersFromBeingTried) {
    const SilentPort silent;
    SetOwnPorts({silent.s_port, silent.s_port, s_port});
    SetAnswered(true);
    RoomSocket socket(OWN_ROOMS_ADDRESS);
    EXPECT_EQ(FirstMessageOf(socket), RoomSocket::Message::Kind::Opened);
}

// Repeated, because the socket checks only now and then whether the lookup has ended.
TEST_F(LookupOfAServer, ASocketThatWasClosedJustBeforeTheAnswerDoesntOpen) {
    SetOwnPorts({s_port});
    for (int i = 0; i < 20; ++i) {
        SetAnswered(false);
        RoomSocket socket(OWN_ROOMS_ADDRESS);
        ASSERT_TRUE(WaitUntil([] { return CountLookups() == 1; }));
        socket.Close();
        SetAnswered(true);
        ASSERT_EQ(FirstMessageOf(socket), RoomSocket::Message::Kind::Closed);
        ASSERT_TRUE(WaitUntil([] { return CountLookups() == 0; }));
    }
}

}  // namespace

// Replaces that of the C library, also for other libraries.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    const bool isSlow = host && host == SLOW_HOST;
    const std::vector<std::string> ports = host && host == OWN_HOST ? OwnPorts() : std::vector<std::string>();
    if (!isSlow && ports.empty()) return lookUp(host, service, hints, found);
    LookUpSlowly();
    if (isSlow) return EAI_AGAIN;
    for (const std::string& port : ports) {
        if (const int error = lookUp("127.0.0.1", port.c_str(), hints, found)) return error;
        found = &(*found)->ai_next;
    }
    return 0;
}
