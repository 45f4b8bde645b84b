#include "server/Connection.h"
#include "server/Listener.h"
#include "server/Loop.h"
#include "server/RateLimiter.h"
#include "tests/server/support/Player.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <atomic>
#include <thread>

namespace {

// Bob visits a neighbour, whose server answers every question for a room, and sends what no other does.
class HostileServerTest : public testing::Test {
protected:
    void SetUp() override {
        m_listener.ServeSockets("/rooms", [this](Connection& guest) {
            guest.a_received = [this, &guest](std::string_view frame, bool isBinary) {
                if (!isBinary) Answer(guest, nlohmann::json::parse(frame));
                return true;
            };
        });
        m_thread = std::thread([this] { m_loop.Run(); });
        m_bob.Connect(fmt::format("ws://127.0.0.1:{}/rooms", m_listener.Port()));
        ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsReady(); }));
    }
    void TearDown() override {
        m_bob.m_client.Disconnect();
        WaitUntil([this] { return !m_bob.m_client.IsConnected(); });
        m_loop.Post([this] { m_loop.Stop(); });
        m_thread.join();
    }

    void Answer(Connection& guest, const nlohmann::json& asked) {
        const bool isJoin = asked.at("ask") == "join";
        nlohmann::json answer{{"id", asked.value("id", 0)}, {"user", "bob"}, {"key", "k"}};
        if (isJoin) {
            answer.update({{"room", "1"}, {"player", 1}, {"master", 2}, {"time", 1}});
            answer["players"] = nlohmann::json::array({{{"number", 1}, {"user", "bob"}}});
            answer["properties"] = nlohmann::json::object();
        }
        guest.SendText(answer.dump());
        if (isJoin) a_joined(guest);
    }

    std::function<void(Connection&)> a_joined;
    std::atomic<int> i_sent = 0;  // events; a member, because the loop still runs when a test has ended
    Loop m_loop;
    RateLimiter m_limiter;
    Listener m_listener{m_loop, m_limiter, {}};
    std::thread m_thread;
    Player m_bob;
};

TEST_F(HostileServerTest, ARoomWithoutEndIsLeft) {
    a_joined = [](Connection& guest) {
        for (int i = 2; i < 1000; ++i)
            guest.SendText(fmt::format(R"({{"tell":"entered","player":{{"number":{},"user":"u{}"}}}})", i, i));
    };
    size_t most = 0;
    m_bob.a_told = [&](const std::string&) { most = std::max(most, m_bob.m_client.Players().size()); };
    m_bob.m_client.Join("1");
    EXPECT_TRUE(WaitUntil([this] { return m_bob.HasHeard("disconnected"); }));
    EXPECT_GT(most, 4u);
    EXPECT_LT(most, 200u);
}

TEST_F(HostileServerTest, AFloodIsReadInPartsThatFitIntoAFrame) {
    constexpr int EVENTS = 20'000, EVENTS_AT_ONCE = 200;
    a_joined = [this](Connection& guest) {
        m_loop.Every(0.001, [this, known = guest.weak_from_this()] {
            const auto connection = known.lock();
            for (int i = 0; connection && i < EVENTS_AT_ONCE && i_sent < EVENTS; ++i, ++i_sent)
                connection->Send(std::make_shared<const std::string>(std::string("\0\2\1\0x", 5)), true);
        });
    };
    m_bob.m_client.Join("1");
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsInRoom(); }));
    for (int i = 0; i < 20'000 && i_sent < EVENTS; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    ASSERT_EQ(i_sent, EVENTS);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    size_t most = 0, all = 0;
    ASSERT_TRUE(WaitUntil([&] {
        most = std::max(most, m_bob.l_log.size());
        all += std::exchange(m_bob.l_log, {}).size();
        return all >= EVENTS;
    }));
    EXPECT_LT(most, 5000u);
}

}  // namespace
