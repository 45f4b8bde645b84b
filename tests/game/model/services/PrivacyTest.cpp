#include "engine/base/AddressScope.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "engine/platform/Platform.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/OutsideServices.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/services/SocialController.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/Pace.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <set>
#include <thread>

namespace {

using Names = std::set<std::string>;

// A row of the table "What leaves the game" in the README of the services.
struct Row {
    std::string s_purpose, s_when;
    Names l_settings;
};

std::string ReadServiceFile(const char* name) {
    const std::filesystem::path settings = Resources::FindFile("config/settings.json").value();
    return Files::Read(settings.parent_path() / "../../game/model/services" / name).value_or("");
}

std::vector<Row> ReadTable() {
    const std::string readme = ReadServiceFile("README.md");
    const size_t begin = readme.find("## What leaves the game");
    const std::string part = readme.substr(begin, readme.find("\n## ", begin) - begin);
    std::vector<Row> rows;
    for (size_t at = part.find("\n| ") + 1; at != 0; at = part.find("\n| ", at) + 1) {
        const size_t second = part.find(" | ", at), third = part.find(" | ", second + 1);
        Row row{part.substr(at + 2, second - at - 2), part.substr(third + 3, part.find('\n', at) - third - 3), {}};
        for (size_t open = part.find('`', second); open < third;) {
            const size_t close = part.find('`', open + 1);
            row.l_settings.insert(part.substr(open + 1, close - open - 1));
            open = part.find('`', close + 1);
        }
        if (!row.l_settings.empty()) rows.push_back(row);
    }
    return rows;
}

Names Expected(std::initializer_list<std::string_view> scenarios) {
    Names settings;
    for (const Row& row : ReadTable()) {
        const auto fits = [&row](std::string_view when) { return row.s_when.starts_with(when); };
        if (std::ranges::any_of(scenarios, fits)) settings.insert(row.l_settings.begin(), row.l_settings.end());
    }
    // The ping needs a numeric address, which no test server can have. Without it the game tests the connection to the
    // server itself.
    settings.erase("ping");
    return settings;
}

// Returns an address of this machine that the game treats as a remote one.
std::string LocalNetworkAddress() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return {};
    std::string found;
    for (const ifaddrs* entry = list; entry; entry = entry->ifa_next) {
        if (!entry->ifa_addr || !(entry->ifa_flags & IFF_UP) || ScopeOf(*entry->ifa_addr) != AddressScope::LocalNetwork)
            continue;
        char text[INET6_ADDRSTRLEN] = "";
        if (entry->ifa_addr->sa_family == AF_INET) {
            inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(entry->ifa_addr)->sin_addr, text, sizeof text);
        } else {
            const in6_addr& address = reinterpret_cast<sockaddr_in6*>(entry->ifa_addr)->sin6_addr;
            if (IN6_IS_ADDR_LINKLOCAL(&address)) continue;  // would need the name of the network interface
            inet_ntop(AF_INET6, &address, text, sizeof text);
        }
        found = text;
    }
    freeifaddrs(list);
    return found;
}

void RunCallbacks() {
    Http::RunCallbacks();
    RoomClient::RunCallbacks();
}

// The whole game with test servers that record everything they receive.
class RecordingServers : public GameFixture {
protected:
    void SetUp() override {
        const std::string near = LocalNetworkAddress();
        if (near.empty()) GTEST_SKIP() << "this machine has no address that the game treats as remote";
        const auto serve = [this](const std::string& setting, const std::string& at) {
            const auto keep = [this, setting](const std::string& request) {
                const std::lock_guard lock(m_lock);
                d_requests[setting] += request + "\n";
                return LoopbackServer::Ok(AnswerTo(request));
            };
            auto server = std::make_unique<LoopbackServer>(keep, at);
            const std::string address = server->Address("");
            Settings::Set(setting, address);
            d_servers[setting] = std::move(server);
        };
        for (const char* setting : {"configuration.versionServer", "configuration.dataServer", "timeZone.address",
                                    "reports.address", "attribution.address", "comments.address"}) {
            serve(setting, "127.0.0.1");
        }
        serve("server.address", near);
        Settings::Set("attribution.key", "0123456789abcdef");
        m_takeBefore = std::exchange(Frame::GetSteps().m_takeAnswers, RunCallbacks);
        GameFixture::SetUp();
        EventRecorder::Open(m_folder);
        SkipTutorials();
        PlayerData::Instance().s_name = NAME;
        PlayerData::SaveAndWrite();
    }
    void TearDown() override {
        if (d_servers.empty()) return;
        Scenes::Clear();
        Http::Stop();
        EventRecorder::Close();
        Frame::GetSteps().m_takeAnswers = m_takeBefore;
        for (const auto& [setting, server] : d_servers) Settings::Set(setting, "");
        Settings::Set("attribution.key", "");
        GameFixture::TearDown();
        d_servers.clear();
    }

    static std::string AnswerTo(const std::string& request) {
        if (request.find("/v1/getToken") != std::string::npos) return R"({"result":{"token":"t","uuid":"u"}})";
        if (request.find("/v1/login") != std::string::npos) return R"({"result":{"User":{"hc":"1"}}})";
        if (request.find("/v1/getScores") != std::string::npos) return R"({"result":{"scores":[],"players":0}})";
        if (request.find("/v1/") != std::string::npos) return R"({"result":{"hc":"1"}})";
        return R"({"data":{"business_config":"new"},"ret":0})";
    }

    // Passes more time than any sender waits, with real time for the network in between.
    static void WaitForRequests() {
        for (int second = 0; second < 45; ++second) {
            Clock::AdvanceManual(1);
            EventRecorder::Flush();
            for (int i = 0; i < 4; ++i) {
                Frames(1);
                std::this_thread::sleep_for(std::chrono::milliseconds(2));
                Pace::WaitForThreads();
            }
        }
    }
    // Restarts the game, plays, earns gems, returns to the title screen, and switches to another window and back.
    void PlaySession() {
        ResetRecords();
        Relaunch();
        WaitForRequests();
        Session().Play(false);
        Settle();
        PlayerData::Instance().i_coins += GEMS;
        Screens().Game_Home();
        Settle();
        Platform::SetPaused(true);
        Platform::SetPaused(false);
        WaitForRequests();
    }
    void ResetRecords() {
        WaitForRequests();
        const std::lock_guard lock(m_lock);
        d_requests.clear();
        for (const auto& [setting, server] : d_servers) d_connectionsBefore[setting] = server->ConnectionCount();
    }
    // Returns the settings of all servers that got a connection, even without a request.
    Names ContactedServers() {
        Names reached;
        for (const auto& [setting, server] : d_servers) {
            if (server->ConnectionCount() > d_connectionsBefore[setting]) reached.insert(setting);
        }
        return reached;
    }
    std::string Received(const std::string& setting) {
        const std::lock_guard lock(m_lock);
        return d_requests[setting];
    }
    bool HasSentGems() { return Received("server.address").find("reportG") != std::string::npos; }

    bool HasSentName() {
        const std::lock_guard lock(m_lock);
        return std::ranges::any_of(d_requests,
                                   [](const auto& kept) { return kept.second.find(NAME) != std::string::npos; });
    }

    static constexpr int GEMS = 7;
    static constexpr const char* NAME = "Wilhelmina";
    std::mutex m_lock;
    std::map<std::string, std::string> d_requests;
    std::map<std::string, int> d_connectionsBefore;
    std::map<std::string, std::unique_ptr<LoopbackServer>> d_servers;
    void (*m_takeBefore)() = nullptr;
};

TEST(LeavingTable, HasARowForEachPurpose) {
    Names rows, purposes;
    for (const Row& row : ReadTable()) rows.insert(row.s_purpose);
    for (const Purpose* purpose : Purposes::All()) purposes.insert(purpose->s_name);
    EXPECT_EQ(rows, purposes);

    const std::string header = ReadServiceFile("Purposes.h"), declaration = "extern const Purpose ";
    size_t declared = 0;
    for (size_t at = header.find(declaration); at != header.npos; at = header.find(declaration, at + 1)) ++declared;
    EXPECT_EQ(Purposes::All().size(), declared) << "Purposes::All lacks a purpose of the header";
}

TEST_F(RecordingServers, OnlyServersListedInTheTableAreContacted) {
    const Names unasked = Expected({"at each start"}), agreed = Expected({"at each start", "after consent"});
    PlaySession();
    EXPECT_EQ(ContactedServers(), unasked) << "before an answer";
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
    PlaySession();
    EXPECT_EQ(ContactedServers(), unasked) << "no";
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    PlaySession();
    EXPECT_EQ(ContactedServers(), agreed) << "yes";
    EXPECT_TRUE(HasSentGems());
    EXPECT_FALSE(HasSentName()) << "as promised in the letter that asks for consent";

    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
    ResetRecords();  // the player is still logged in
    Session().Play(false);
    Settle();
    Screens().Game_Home();
    WaitForRequests();
    EXPECT_EQ(ContactedServers(), Names{}) << "consent withdrawn";
    PlaySession();
    EXPECT_EQ(ContactedServers(), unasked) << "consent withdrawn, at the next start";
}

TEST_F(RecordingServers, ActionsSendOnlyWhatTheyNeed) {
    SocialController::OnAskToJoin.Add(this, [](const std::string&, const auto& answered) { answered(true); });
    ResetRecords();
    SocialController::Instance->ShowLeaderboard();
    WaitForRequests();
    EXPECT_EQ(ContactedServers(), Expected({"when joining"}));
    EXPECT_NE(Received("server.address").find("reportScore"), std::string::npos);
    EXPECT_TRUE(HasSentName());
    Session().Play(false);
    Settle();
    Screens().Game_Home();
    WaitForRequests();
    EXPECT_FALSE(HasSentGems()) << "only the name and the best score, as announced";
    SocialController::OnAskToJoin.Remove(this);

    ResetRecords();
    ClientServerController::Instance->StartBattle("12345", "c1");
    WaitForRequests();
    EXPECT_EQ(ContactedServers(), Expected({"when playing"}));
    EXPECT_FALSE(HasSentGems());

    ResetRecords();
    OutsideServices::SendComment({.s_comment = "more cats"});
    WaitForRequests();
    EXPECT_EQ(ContactedServers(), Expected({"when the player sends"}));
    EXPECT_NE(Received("comments.address").find("more%20cats"), std::string::npos);
}

}  // namespace
