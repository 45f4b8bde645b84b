/*
 * Runs the leaderboard, the sign-in, the consent question and the push identifiers against a
 * server that the scene objects start on this machine. Begin stands for a start of the game: it
 * rebuilds the scene, so what a test finds after a second call has come through the saved
 * preferences or the server's folder. Tests then work through m_social, and Leaderboard turns the
 * callbacks of a table request into one comparable string. Settings and listeners outlive a scene,
 * which is why TearDown resets them by hand.
 */
#include "game/model/services/SocialController.h"

#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/NotificationLogic.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/WaitUntil.h"

#include <chrono>
#include <thread>

namespace {

// The leaderboard and profile with the local server that the game starts itself.
class SocialTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        // The folder has to be set before Begin creates the ClientServerController. It lies in the
        // fixture's own folder, and a second Begin in the same test finds the scores of the first
        // there.
        Settings::Set("server.folder", (m_folder / "home").string());
        Begin();
    }
    void TearDown() override {
        bool isOver = false;  // the next test must not join a search for this server
        // The callback writes to a local variable, so the method may not return before the
        // callback has run. Frames are run meanwhile so that the answer can arrive.
        GameServer::Find(nullptr, [&](const std::string&) { isOver = true; });
        while (!isOver) Frames(1);
        Http::Stop();
        Settings::Set("server.folder", "");
        Settings::Set("server.address", "");
        // The handler added by the consent test refers to local variables of that test, so it must
        // be gone before the next one. The call is made after the other tests too, where no
        // handler was added.
        SocialController::OnAskToJoin.Remove(this);
        RecordFixture::TearDown();
    }
    // A second game with the same server, but another player.
    void BeginAsSomebodyElse() {
        // Without preferences the next Begin knows neither the old player nor the sign-in. The
        // server's folder stays, so the old player's score is still in the table.
        Preferences::DeleteAll();
        Preferences::Flush();
        Begin();
    }
    // Waits for pending preferences before it restarts; otherwise the new scene could begin
    // without the last changes. The objects of an earlier call are replaced, so m_social is
    // assigned anew and older copies of the pointer must not be used.
    void Begin() {
        while (!Preferences::IsSaved()) std::this_thread::yield();
        Restart();
        Clock::UseManual(static_cast<double>(time(nullptr)));
        SceneObject::Make("Settings").Add<GameSettingsController>().Init();
        SceneObject::Make("Calls").Add<MainThreadCall>();
        SceneObject::Make("Server").Add<ClientServerController>().Init();
        m_social = &SceneObject::Make("Social").Add<SocialController>();
        m_social->Init();
        m_social->b_forceSignout = false;  // as in the game, where the record is loaded later
    }
    // "1 900 own, 2 …"
    std::string Leaderboard() {
        // Three outcomes can be told apart: rows give text such as "1 1200 own, 2 950", a table
        // without rows gives "", and the second callback gives "none".
        std::string text;
        bool isDone = false;
        const auto fill = [&](const ScoreTable& table) {
            for (const ScoreTable::Row& row : table.l_rows) {
                text += fmt::format("{}{} {}{}", text.empty() ? "" : ", ", row.i_rank, row.i_score,
                                    row.b_isOwn ? " own" : "");
            }
            isDone = true;
        };
        m_social->LoadTable(fill, [&] {
            text = "none";
            isDone = true;
        });
        // Both callbacks refer to locals of this method, so it stays here, handing out HTTP
        // answers, until one of them has set isDone.
        WaitUntil([&isDone] {
            Http::RunCallbacks();
            return isDone;
        });
        return text;
    }

    SocialController* m_social = nullptr;
};

TEST_F(SocialTest, TwoCopiesSeeEachOther) {
    PlayerData::Instance().RaiseHighScore(900);
    m_social->_ReportScore();  // signed out: not sent, now or later
    EXPECT_EQ(Leaderboard(), "");
    bool isIn = false;
    // The result is checked without running a frame, so with the local server the callback has to
    // come before SignIn returns.
    m_social->SignIn([&](bool isSignedIn) { isIn = isSignedIn; });
    EXPECT_TRUE(isIn && SocialController::b_authenicated());
    // No explicit _ReportScore follows here, unlike above: once the player is signed in, the new
    // high score has to reach the table without it.
    PlayerData::Instance().RaiseHighScore(950);
    EXPECT_EQ(Leaderboard(), "1 950 own");

    BeginAsSomebodyElse();
    EXPECT_FALSE(SocialController::b_authenicated());
    // An empty callback is a valid argument.
    m_social->SignIn({});
    PlayerData::Instance().RaiseHighScore(1200);
    // The first player's 950 is still listed, but without "own", because another player is asking
    // now.
    EXPECT_EQ(Leaderboard(), "1 1200 own, 2 950");
    // This time the preferences are kept, so it is the second player who returns.
    Begin();
    EXPECT_TRUE(SocialController::b_authenicated()) << "the sign-in is remembered";
    m_social->SignOut();
    EXPECT_FALSE(SocialController::b_authenicated());
}

TEST_F(SocialTest, RemoteServersAskOnceForConsent) {
    std::string host;
    bool answer = false;
    int asked = 0;
    // The handler answers at once with the current value of answer, which it holds by reference.
    // Changing that variable is therefore enough to turn a refusal into consent.
    SocialController::OnAskToJoin.Add(this,
                                      [&](const std::string& where, const SocialController::SignInCallback& callback) {
                                          host = where;
                                          ++asked;
                                          callback(answer);
                                      });
    EventCounter shown(SocialController::OnShowLeaderboard);
    // Names under .invalid are reserved and don't resolve, so no real server is contacted. The
    // handler is given the bare host, without scheme, port and path.
    Settings::Set("server.address", "https://games.invalid:7350/there");
    m_social->ShowLeaderboard();
    EXPECT_EQ(host, "games.invalid");
    EXPECT_EQ(shown.i_count, 0);
    EXPECT_FALSE(SocialController::b_authenicated());

    answer = true;
    m_social->ShowLeaderboard();
    EXPECT_EQ(shown.i_count, 1);
    // A refusal isn't kept, so the second attempt asked again. The consent is kept, and the third
    // attempt below leaves the count at 2.
    EXPECT_EQ(asked, 2);
    m_social->ShowLeaderboard();
    EXPECT_EQ(asked, 2);
    // The consent belongs to one server: with another address the player counts as signed out
    // again.
    Settings::Set("server.address", "https://others.invalid");
    EXPECT_FALSE(SocialController::b_authenicated());
}

TEST_F(SocialTest, ConsentIsAskedOnlyIfDataWouldBeSent) {
    auto& consent = SceneObject::Make("Consent").Add<QorvinGDPRUtils>();
    // Each row changes one setting while the others are empty. The question is due for an address
    // elsewhere that would receive data, but not for the loopback address.
    const struct {
        const char* setting;
        const char* address;
        bool isDue;
    } CASES[]{{"reports.address", "", false},
              {"reports.address", "https://a.example", true},
              {"attribution.address", "https://a.example", false},  // without a key nothing is sent
              {"reports.address", "http://127.0.0.1:7350", false},
              {"ping", "192.0.2.1", false},  // only used with a server elsewhere
              {"server.address", "https://a.example", true},
              {"server.address", "http://127.0.0.1:7350", false}};
    for (const auto& [setting, address, isDue] : CASES) {
        Settings::Set(setting, address);
        EXPECT_EQ(consent.IsQuestionDue(), isDue) << setting << address;
        EXPECT_EQ(QorvinGDPRUtils::checkIsGDPREnforcedCountry(), isDue);
        // Emptied again so that the next row is judged by its own setting alone.
        Settings::Set(setting, "");
    }
    // The same setting and address made the question due in the table above, so the difference
    // comes from the answer.
    Settings::Set("reports.address", "https://a.example");
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
    EXPECT_FALSE(consent.IsQuestionDue()) << "declining counts as an answer";
    Settings::Set("reports.address", "");
}

TEST_F(SocialTest, ThePushServiceLearnsNoKeyOfTheAccount) {
    const auto told = NotificationLogic::GetSendInfo();
    // An ASSERT, because the lines below use fixed indexes and would read past the end of a
    // shorter list.
    ASSERT_EQ(told.size(), 4u);
    EXPECT_EQ(told[0].second, "Ostramere");
    EXPECT_EQ(told[2].first, "deviceuid");
    // The identifier must differ from the one the account uses, yet stay the same from call to
    // call, as the comparison of two results shows.
    EXPECT_NE(told[2].second, ClientServerController::GetDUID());
    EXPECT_EQ(told, NotificationLogic::GetSendInfo());
    // Midnights are multiples of 86400 seconds in Unix time: 19676 * 86400 = 1'700'006'400. A time
    // that is itself midnight gives the following one, 86400 seconds later, so the result lies
    // after the argument.
    EXPECT_EQ(NotificationLogic::NextMidnight(1'700'000'000), 1'700'006'400);
    EXPECT_EQ(NotificationLogic::NextMidnight(1'700'006'400), 1'700'092'800);
}

}  // namespace
