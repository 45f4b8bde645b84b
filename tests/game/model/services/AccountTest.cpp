#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/records/Chars.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/LoopbackServer.h"

#include <chrono>
#include <thread>

namespace {

constexpr int SHORT_WAIT = 200, LONG_WAIT = 10'000;  // milliseconds; the second only ends a test that has failed
constexpr const char* CHARACTER = R"({"e":3,"exp":10,"lv":2,"skins":["s1_1"]})";

// The client side of an account. The test defines the server's responses.
class AccountTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Settings::Set("server.address", m_web.Address(""));
        d_answers["getToken"] = R"({"result":{"uuid":"u1","token":"t1"}})";
        d_answers["login"] = R"({"result":{"User":{"n":"Ann","c":5,"chars":{"c1":)" + std::string(CHARACTER) + "}}}}";
        Begin();
    }
    void TearDown() override {
        Http::Stop();
        RecordFixture::TearDown();
        Settings::Set("server.address", "");
    }
    void Begin() {
        for (int i = 0; i < 10'000 && !Preferences::IsSaved(); ++i) Settle(1);  // the disk may be busy
        Restart();
        SceneObject::Make("Settings").Add<GameSettingsController>().Init();
        SceneObject::Make("Calls").Add<MainThreadCall>();
        m_server = &SceneObject::Make("Server").Add<ClientServerController>();
    }

    std::string Answer(const std::string& request) {
        const size_t begin = request.find("/v1/") + 4;
        const std::string command = request.substr(begin, request.find(' ', begin) - begin);
        const std::lock_guard lock(m_lock);
        l_requests.push_back(command + " " + request.substr(request.find("\r\n\r\n") + 4));
        const auto found = d_answers.find(command);
        return found == d_answers.end()            ? LoopbackServer::Ok(R"({"result":"done"})")
               : found->second.empty()             ? ""  // closes the connection
               : found->second.starts_with("HTTP") ? found->second
                                                   : LoopbackServer::Ok(found->second);
    }
    // The previous request may still be answered.
    void SetAnswer(const std::string& command, const std::string& answer) {
        const std::lock_guard lock(m_lock);
        d_answers[command] = answer;
    }
    size_t CountRequests() {
        const std::lock_guard lock(m_lock);
        return l_requests.size();
    }
    // Returns the requests since the last call, as "command field,field". Waits until there are at least `count`.
    std::vector<std::string> TakeRequests(size_t count = 0) {
        for (int i = 0; i < 10'000 && CountRequests() < count; ++i) Settle(1);
        const std::lock_guard lock(m_lock);
        std::vector<std::string> lines;
        for (const std::string& request : std::exchange(l_requests, {})) {
            const size_t end = request.find(' ');
            std::string line = request.substr(0, end), separator = " ";
            const JsonValue body = ParseJson(request.substr(end)).value_or(JsonValue{});
            for (const auto& [name, value] : body.items()) {
                EXPECT_TRUE(value.is_string()) << request;
                line += std::exchange(separator, ",") + name;
            }
            lines.push_back(line);
        }
        return lines;
    }

    // Whether the game sends the request by itself, within that time.
    bool Follows(const std::string& request, int milliseconds) {
        for (int i = 0; i < milliseconds; ++i) {
            if (const auto requests = TakeRequests(); std::ranges::find(requests, request) != requests.end())
                return true;
            Settle(1);
        }
        return false;
    }

    // Waits for a callback and a little longer, to notice a second one.
    std::string CallAndWait(
        const std::function<void(ClientServerController::Success, ClientServerController::Failure)>& ask) {
        std::string told;
        ask([&] { told += "success"; },
            [&](int code, const std::string& why) {
                told += std::to_string(code);
                s_why = why;
            });
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (told.empty() && std::chrono::steady_clock::now() < end) Settle(1);
        Settle(100);
        return told;
    }
    static void Settle(int milliseconds) {
        for (int i = 0; i < milliseconds; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Http::RunCallbacks();
            Frames(1);
        }
    }
    std::string Login() {
        return CallAndWait([this](auto success, auto failure) { m_server->Login(success, failure); });
    }

    std::mutex m_lock;
    std::map<std::string, std::string> d_answers;
    std::vector<std::string> l_requests;
    LoopbackServer m_web{[this](const std::string& request) { return Answer(request); }};
    ClientServerController* m_server = nullptr;
    std::string s_why;
};

using Lines = std::vector<std::string>;

TEST_F(AccountTest, TheFirstRunLogsInAndTheNextOneTiesTheAccountOnce) {
    PlayerDataController::Instance->b_newSave = true;
    m_server->Init();
    EXPECT_EQ(Login(), "success");
    EXPECT_EQ(TakeRequests(2), (Lines{"getToken dID", "login token,bID,v,dID"}));
    const std::string secret = ClientServerController::GetDUID();
    EXPECT_EQ(secret.size(), 64u);
    EXPECT_EQ(ClientServerController::requestData.find("t1"), std::string::npos);

    Begin();
    m_server->Init();
    EXPECT_EQ(Login(), "success");
    EXPECT_EQ(ClientServerController::GetDUID(), secret);
    EXPECT_EQ(TakeRequests(4), (Lines{"getToken dID", "login token,bID,v,dID", "syncUserData token,bID,userID,hc,v,dID",
                                      "getToken dID"}));

    Begin();
    m_server->Init();
    EXPECT_EQ(Login(), "success");
    EXPECT_EQ(TakeRequests(3), (Lines{"getToken dID", "login token,bID,v,dID", "reportG token,bID,g,v"}));
}

TEST_F(AccountTest, RepliesChangeEverythingOrNothing) {
    ASSERT_EQ(Login(), "success");
    const struct {
        const char* reply;
        const char* told;
        int coins;
        size_t characters;
    } CASES[]{
        {R"({"error":"owned","result":{"User":{"c":9}}})", "0", 5, 1},
        {R"({"result":"test"})", "success", 5, 1},
        {R"({"result":{"User":{"c":6}}})", "success", 6, 1},
        {R"({"result":{"User":{"c":9,"chars":[]}}})", "2", 5, 1},
        {R"({"result":{"User":{"c":9,"chars":{"c2":{"lv":2},"c3":{"lv":"many"}}}}})", "2", 5, 1},
        {R"({"result":{"GameProfile":{"maxE":9,"PP":[]},"User":{"c":9}}})", "2", 5, 1},
        {R"({"result":{"GameProfile":{"maxE":9},"User":{"c":9,"adItems":7}}})", "2", 5, 1},
        {R"({"result":{"User":{"chars":{"c4":{"lv":2}}}}})", "success", 5, 2},
        {R"({"result":null})", "2", 5, 1},
        {"good morning", "2", 5, 1},
        {"[1]", "2", 5, 1},
        {"", "1", 5, 1},
    };
    PlayerData& data = PlayerData::Instance();
    const std::vector<CharData> characters = data.l_charData;
    for (const auto& [reply, told, coins, count] : CASES) {
        SCOPED_TRACE(reply);
        data.i_mpCoins = 5;
        data.l_charData = characters;
        SetAnswer("buyChar", reply);
        EXPECT_EQ(CallAndWait([this](auto success, auto failure) { m_server->BuyChar("c4", success, failure); }), told);
        EXPECT_EQ(data.i_mpCoins, coins);
        EXPECT_EQ(data.l_charData.size(), count);
        EXPECT_EQ(m_server->cache_gameProfile.i_maxEnergy, 0);
    }
}

TEST_F(AccountTest, OnlyARejectionDiscardsAPendingReward) {
    const std::string unavailable = "HTTP/1.1 503 x\r\nContent-Length: 23\r\n\r\n{\"error\":\"unavailable\"}";
    const std::string failed = "HTTP/1.1 500 x\r\nContent-Length: 18\r\n\r\n{\"error\":\"failed\"}";
    const struct {
        std::string answer;
        const char* code;
        bool isKept;
    } CASES[]{
        {"", "1", true},
        {unavailable, "0", true},
        {failed, "0", true},
        {R"({"error":"token"})", "0", true},
        {R"({"error":"Please sign in to this network"})", "0", true},
        {R"({"error":{"code":404}})", "0", true},
        {"<html>", "2", true},
        {R"({"result":null})", "2", true},
        {R"({"error":"unknown"})", "0", false},
        {R"({"result":{}})", "success", false},
    };
    for (const auto& [answer, code, isKept] : CASES) {
        SCOPED_TRACE(answer);
        SetAnswer("watchAdFor", answer);
        EXPECT_EQ(CallAndWait([this](auto success, auto failure) { m_server->WatchAdFor("s2_2", success, failure); }),
                  code);
        EXPECT_EQ(ClientServerController::IsRewardPending("s2_2"), isKept);
        EXPECT_LE(PlayerData::Instance().l_pendingRewards.size(), 1u) << "a repeated request isn't added again";
    }
}

// Whatever a foreign server sends, the player's record must remain acceptable to other servers.
TEST_F(AccountTest, OversizedDataFromAServerIsRejected) {
    PlayerData& data = PlayerData::Instance();
    data.s_name = "Anna";
    std::string characters;
    for (int i = 1; i <= 5000; ++i) characters += fmt::format(R"({}"c{}":{{"lv":2}})", i > 1 ? "," : "", i);
    const std::string name(70'000, 'x');
    SetAnswer("getToken", fmt::format(R"({{"result":{{"uuid":"{}","token":"t1"}}}})", name));
    const std::pair<std::string, const char*> CASES[]{
        {fmt::format(R"("hc":"{}")", name), "2"},
        {fmt::format(R"("chars":{{{}}})", characters), "2"},
        // The player may have typed the name, so the login succeeds without it.
        {fmt::format(R"("n":"{}")", name), "success"},
        {R"("n":" ")", "success"},
    };
    for (const auto& [user, told] : CASES) {
        SetAnswer("login", fmt::format(R"({{"result":{{"User":{{{}}}}}}})", user));
        EXPECT_EQ(Login(), told);
        EXPECT_EQ(data.s_name, "Anna");
        EXPECT_EQ(data.s_hash, "");
        EXPECT_EQ(data.l_charData.size(), 1u);
        EXPECT_EQ(Preferences::Text("uid"), "");
    }

    Preferences::SetText("uid", name);
    data.s_name = name;
    for (int i = 2000; i > 1; --i) data.UnlockChar("c" + std::to_string(i));
    data.GetCharData("c2")->i_lvl = 3;
    PlayerData::SaveAndWrite();
    Begin();
    EXPECT_LT(PlayerData_Remote::Describe(PlayerData::Instance()).size(), 10'000u)
        << "an oversized record of an earlier version is trimmed";
    EXPECT_EQ(PlayerData::Instance().GetCharData("c2")->i_lvl, 3);
    m_server->Init();
    EXPECT_EQ(Login(), "success");
    EXPECT_FALSE(m_server->firebaseUser());
}

TEST_F(AccountTest, ANewServerReceivesThePlayersName) {
    PlayerData::Instance().s_name = "Anna";
    const std::string request = "setName token,bID,name,v";
    for (const char* user : {R"("c":5)", R"("n":" ")"}) {
        SetAnswer("login", fmt::format(R"({{"result":{{"User":{{{}}}}}}})", user));
        EXPECT_EQ(Login(), "success");
        EXPECT_TRUE(Follows(request, LONG_WAIT)) << user;
        EXPECT_FALSE(Follows(request, SHORT_WAIT)) << user;
        EXPECT_EQ(PlayerData::Instance().s_name, "Anna");
    }
    SetAnswer("login", R"({"result":{"User":{"n":"Ben"}}})");
    EXPECT_EQ(Login(), "success");
    EXPECT_FALSE(Follows(request, SHORT_WAIT));
    EXPECT_EQ(PlayerData::Instance().s_name, "Ben");
}

TEST_F(AccountTest, OnlyTheTrueBooleanFillsAllEnergy) {
    ASSERT_EQ(Login(), "success");
    CharData& character = *PlayerData::Instance().GetCharData(Chars::hathren);
    m_server->cache_gameProfile.i_maxEnergy = 3;
    for (const auto& [isFull, energy] : {std::pair{"\"true\"", 1}, std::pair{"true", 3}}) {
        character.i_energyLeft = 1;
        SetAnswer("refillEnergy", fmt::format(R"({{"result":{{"eFull":{}}}}})", isFull));
        CallAndWait([this](auto success, auto failure) { m_server->RefillEnergy("c1", success, failure); });
        EXPECT_EQ(character.i_energyLeft, energy);
    }
}

TEST_F(AccountTest, ALoginReplacesTheCharactersUnlessItsReplyIsBroken) {
    PlayerData& data = PlayerData::Instance();
    data.UnlockChar("c2");
    const std::string whole = d_answers["login"];
    SetAnswer("login", R"({"result":{"User":{"chars":[]}}})");
    EXPECT_EQ(Login(), "2");
    EXPECT_EQ(data.l_charData.size(), 2u);
    EXPECT_FALSE(m_server->b_isLoggedIn) << "the next request logs in again";

    SetAnswer("login", whole);
    EXPECT_EQ(Login(), "success");
    ASSERT_EQ(data.l_charData.size(), 1u);
    EXPECT_EQ(data.l_charData[0].i_lvl, 2);
    EXPECT_EQ(data.l_charData[0].f_exp, 10);
}

TEST_F(AccountTest, AVideoForTheDoubleRewardCountsAfterARestart) {
    ASSERT_EQ(Login(), "success");
    SetAnswer("doubleReward", "");
    EXPECT_EQ(CallAndWait([this](auto success, auto failure) { m_server->DoubleReward(success, failure); }), "1");
    const auto asksAgain = [this](int milliseconds) {
        Begin();
        TakeRequests();
        EXPECT_EQ(Login(), "success");
        return Follows("doubleReward token,bID,v", milliseconds);
    };
    SetAnswer("doubleReward", R"({"result":{}})");
    EXPECT_TRUE(asksAgain(LONG_WAIT));
    EXPECT_FALSE(asksAgain(SHORT_WAIT));
}

TEST_F(AccountTest, MatchesAreReportedAtStartAndEnd) {
    const auto start = [this](auto success, auto failure) { m_server->StartBattle("r1", "c1", success, failure); };
    EXPECT_EQ(CallAndWait(start), "success");
    EXPECT_EQ(TakeRequests().back(), "startBattle token,bID,room,char,v");

    // Killed during the match: the next login gives the match up.
    Begin();
    EXPECT_EQ(Login(), "success");
    for (int i = 0; i < 10'000 && Preferences::Has("roomID"); ++i) Settle(1);  // sent automatically after the login
    const std::vector<std::string> followed = TakeRequests();                  // together with the gems, in any order
    EXPECT_NE(std::ranges::find(followed, "giveupBattle token,bID,room,char,v"), followed.end());
    EXPECT_FALSE(Preferences::Has("roomID") || Preferences::Has("roomID_cID"));

    EXPECT_EQ(CallAndWait(start), "success");
    const auto finish = [this](auto success, auto failure) { m_server->CompleteBattle(2, success, failure); };
    SetAnswer("completeBattle", R"({"error":"busy"})");
    EXPECT_EQ(CallAndWait(finish), "0");
    EXPECT_TRUE(Preferences::Has("roomID"));
    SetAnswer("completeBattle", R"({"result":{}})");
    EXPECT_EQ(CallAndWait(finish), "success");
    EXPECT_EQ(TakeRequests().back(), "completeBattle token,bID,room,char,r,hc,v");
    EXPECT_FALSE(Preferences::Has("roomID") || Preferences::Has("roomID_cID"));

    CallAndWait(start);
    SetAnswer("startBattle", R"({"error":"no_energy"})");
    EXPECT_EQ(CallAndWait(start), "0");
    EXPECT_FALSE(Preferences::Has("roomID")) << "an older match isn't completed instead of this one";
}

TEST_F(AccountTest, AWonMatchIsReportedAfterARestart) {
    CallAndWait([this](auto success, auto failure) { m_server->StartBattle("r1", "c1", success, failure); });
    SetAnswer("completeBattle", "");
    CallAndWait([this](auto success, auto failure) { m_server->CompleteBattle(1, success, failure); });
    SetAnswer("completeBattle", R"({"result":{}})");
    Begin();
    TakeRequests();
    EXPECT_EQ(Login(), "success");
    for (int i = 0; i < 10'000 && Preferences::Has("roomID"); ++i) Settle(1);
    for (const std::string& command : TakeRequests()) EXPECT_FALSE(command.starts_with("giveup")) << command;
    EXPECT_FALSE(Preferences::Has("roomID") || Preferences::Has("roomPlace"));
}

TEST_F(AccountTest, OldFormatsBecomePendingRewards) {
    for (const auto& [key, text] : {std::pair{"roomID", "r1"}, {"roomID_cID", "c1"}, {"owedVideos", " s2_2  c1 "}}) {
        Preferences::SetText(key, text);
    }
    Preferences::SetInt("roomPlace", 1);
    Preferences::SetInt("doubleReward", 1);
    m_server->Init();
    std::string promises;
    for (const PendingReward& one : PlayerData::Instance().l_pendingRewards)
        promises += one.s_command + " " + one.s_for + ", ";
    EXPECT_EQ(promises, "completeBattle r1, doubleReward r1, watchAdFor s2_2, refillEnergy c1, ");
}

TEST_F(AccountTest, EachCallFailsOnceWhileTheServerIsSilentAndWorksAfterwards) {
    using Server = ClientServerController;
    using Call = void (*)(Server&, Server::Success, Server::Failure);
    constexpr Call CALLS[]{
        [](Server& s, Server::Success y, Server::Failure n) { s.Login(y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.SetName("Anna", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.StartBattle("r", "c1", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.CompleteBattle(1, y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.GiveUpBattle("r", "c1", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.DoubleReward(y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.UnlockCharLv("c1", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.BuyChar("c4", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.BuySkin("s1_2", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.WatchAdFor("s2_2", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.RefillEnergy("c1", y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.ReportG(false, y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.WatchAdSingle(y, n); },
        [](Server& s, Server::Success y, Server::Failure n) { s.ResetAccount(y, n); },
    };
    const std::string token = d_answers["getToken"];
    SetAnswer("getToken", "");
    for (const Call call : CALLS) {
        EXPECT_EQ(CallAndWait([&](auto success, auto failure) { call(*m_server, success, failure); }), "1");
        EXPECT_EQ(s_why.substr(0, s_why.find('\n')), Texts::Get("server_silent"));
    }
    SetAnswer("getToken", token);
    for (const Call call : CALLS) {
        EXPECT_EQ(CallAndWait([&](auto success, auto failure) { call(*m_server, success, failure); }), "success");
    }
    m_server->b_dryRun = true;
    TakeRequests();
    for (const Call call : CALLS) {
        EXPECT_EQ(CallAndWait([&](auto success, auto failure) { call(*m_server, success, failure); }), "success");
    }
    EXPECT_EQ(TakeRequests(), Lines{});
}

}  // namespace
