#include "game/match/rooms/ConnectionTester.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/net/Ping.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"

REGISTER_COMPONENT(ConnectionTester);

namespace {

constexpr double TIMEOUT_SECONDS = 5, FIRST_TEST_SECONDS = 10;
constexpr const char* TEST_ROUTINE = "TestConnection";

}  // namespace

void ConnectionTester::Bind(Binder& binder) {
    FIELD(b_testingConnection);
    FIELD(b_testedConnection);
    FIELD(b_hasConnection);
}

void ConnectionTester::OnFirstFrame() { TestAgain(); }

void ConnectionTester::OnPause(bool paused) {
    if (!paused && Clock::RealTime() > FIRST_TEST_SECONDS) TestAgain();
}

void ConnectionTester::TestAgain() {
    StopRoutine(TEST_ROUTINE);
    StartRoutine(TestConnection(), TEST_ROUTINE);
}

void ConnectionTester::End(bool hasConnection) {
    b_testedConnection = true;
    b_hasConnection = hasConnection;
    b_testingConnection = false;
}

Routine ConnectionTester::TestConnection() {
    b_testedConnection = b_hasConnection = false;
    b_testingConnection = true;
    const std::string address = GameServer::IsLocal() ? "" : Settings::Text("ping");
    if (Http::IsForcedOffline()) {
        End(false);
        co_return;
    }
    if (GameServer::IsOwn()) {
        End(true);
        co_return;
    }
    if (Http::GetReachability() == Reachability::None) {
        End(false);
        co_return;
    }
    // Without consent, don't contact the server in advance: the next match shows whether it answers.
    const Purpose& purpose = address.empty() ? Purposes::ACCOUNT : Purposes::CONNECTION;
    if (!purpose.a_isAllowed()) {
        End(true);
        co_return;
    }
    const double start = Clock::GameTime();
    const Ping ping = address.empty() ? GameServer::PingServer(purpose) : Ping::Echo(purpose, address);
    while (!ping.HasAnswer()) {
        if (ping.HasFailed() || Clock::GameTime() - start > TIMEOUT_SECONDS) {
            End(ping.IsForbidden());
            co_return;
        }
        co_await EndOfFrame{};
    }
    End(true);
}
