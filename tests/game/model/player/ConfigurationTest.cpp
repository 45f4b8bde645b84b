/*
 * Checks how a remote configuration is downloaded, kept between launches and turned into typed
 * values. A loopback server gives two answers, a version document and a data document, which a
 * test sets through Serve. Relaunch then rebuilds the scene and waits for the download, after
 * which the test reads DraveloData or AppConfigController and compares the numbers of requests,
 * events and log entries. Some tests skip the server and hand a document straight to praseData.
 * The server addresses and DraveloData::config are global, so TearDown resets them for the next
 * test.
 */
#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/PraseCloudConfig.h"
#include "game/model/player/RemoteServiceController.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/LoopbackServer.h"

#include <thread>

namespace {

// Starts the program several times against a test server.
class Configuration : public RecordFixture {
protected:
    void TearDown() override {
        SetServer("");
        RecordFixture::TearDown();
        DraveloData::config.clear();
    }

    static void SetServer(const std::string& server) {
        Settings::Set("configuration.versionServer", server);
        Settings::Set("configuration.dataServer", server);
    }

    // Restarts with what is on the disk, and waits until the download has ended.
    void Relaunch() {
        // Values a test has just set, such as a changed "version", have to be written before Open
        // reads m_folder again.
        Preferences::Flush();
        Scenes::Clear();
        Preferences::Open(m_folder);
        SceneObject& object = SceneObject::Make("Data");
        object.Add<MainThreadCall>();
        const PraseCloudConfig& cloud = object.Add<PraseCloudConfig>();
        object.Add<RemoteServiceController>();
        object.Add<GameSettingsController>().Init();
        Frames(1);
        // Gives up after 10,000 turns of at least 1 ms, so after ten seconds or more. No frames
        // pass in this loop, so it has to run the HTTP callbacks itself.
        for (int i = 0; i < 10'000 && cloud.IsRequesting(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Http::RunCallbacks();
        }
        // A failure here ends Relaunch but not the calling test, whose later checks still run.
        ASSERT_FALSE(cloud.IsRequesting());
    }

    // Chooses the answer by how the request starts. A data request has to carry this build's
    // version and the fixed query values to match; an unknown request gets an empty answer.
    std::string Answer(const std::string& request) {
        if (request.starts_with("GET /Ostramere_android/getversions.php HTTP")) {
            return LoopbackServer::Ok(s_version);
        }
        const std::string address =
            fmt::format("GET /api/GetCloudMsgAdv?lan=null&apkversion={}&os=android", Build::Version());
        if (!request.starts_with(address)) return "";
        // Version requests return earlier and aren't counted, so an unchanged count shows that a
        // launch didn't ask for the data.
        ++i_dataRequests;
        return LoopbackServer::Ok(s_data);
    }
    // The id is placed between quotes without escaping, while the elements are inserted as raw
    // JSON. Serve("a", "[]") gives {"data":{"business_config":"a"}} and {"data":[]}.
    void Serve(const std::string& id, const std::string& elements) {
        s_version = R"({"data":{"business_config":")" + id + R"("}})";
        s_data = R"({"data":)" + elements + "}";
        SetServer(m_server.Address(""));
    }

    std::string s_version, s_data;
    std::atomic<int> i_dataRequests = 0;
    // Declared last and therefore destroyed first, while the texts and the counter used by its
    // handler still exist.
    LoopbackServer m_server{[this](const std::string& request) { return Answer(request); }};
};

// The id "a" is downloaded once and then recognised. A different stored program version brings
// back the default 1800, although the id "a" stays stored.
TEST_F(Configuration, DownloadsAreKeptUntilTheProgramIsUpdated) {
    EventCounter<> fetched(DraveloData::OnFetchFinish);
    Serve("a", R"([{"section":"stage_settings","key_value":{"recover":900}}])");
    Relaunch();
    EXPECT_EQ(DraveloData::getConfig("recover"), "900");
    EXPECT_EQ(fetched.i_count, 1);

    Relaunch();  // the same version: nothing is downloaded
    EXPECT_EQ(i_dataRequests, 1);
    EXPECT_EQ(fetched.i_count, 1);

    SetServer("");
    Relaunch();
    EXPECT_EQ(DraveloData::getConfig("recover"), "900");
    // Imitates data left behind by another version of the program. The server is still unset, so
    // no download can replace the default afterwards.
    Preferences::SetText("version", "0.9.0");
    Relaunch();
    EXPECT_EQ(DraveloData::getConfig("recover"), "1800");
    EXPECT_EQ(Preferences::Text("business_config"), "a");
}

TEST_F(Configuration, StagesArriveWithItAndStayWhenTheNextOneHasNone) {
    // Returns an empty text for a stage the cloud levels don't contain, so a missing stage and an
    // empty one look the same here.
    const auto textOf = [](int stage) {
        const auto* level = GameController::cloudLevelsConfig.Retrieve(stage);
        return level ? level->data : "";
    };
    Serve("a", R"([{"section":"levelupdate","key_value":{"levelcontent":{"levels":[{"id":12,"data":"a#b"}]}}}])");
    Relaunch();
    EXPECT_EQ(textOf(12), "a#b");
    EXPECT_EQ(textOf(11), "");
    // Two contents without levels: an empty text, and a text that isn't JSON. The quotes are part
    // of the values, because they are inserted into the document as they are.
    for (const char* useless : {"\"\"", "\"[nonsense\""}) {
        Serve(useless, fmt::format(R"([{{"section":"levelupdate","key_value":{{"levelcontent":{}}}}}])", useless));
        // Serve has put the quoted text into the version document, which breaks its JSON, so a
        // proper one replaces it.
        s_version = R"({"data":{"business_config":"b"}})";
        Relaunch();
        EXPECT_EQ(textOf(12), "a#b");
        // Forgets the id "b". Otherwise the second round would offer a version that is already
        // known, and its content might never be requested.
        Preferences::SetText("business_config", "");
    }
    // The levels are global and TearDown doesn't reset them.
    GameController::cloudLevelsConfig = {};
}

// The list holds a proper section, a bare number, and a section whose key_value is JSON sent as
// text. Both sections apply and the fetch still counts as finished.
TEST_F(Configuration, InvalidPartsAreRetriedAndAffectNoOthers) {
    EventCounter<> fetched(DraveloData::OnFetchFinish);
    Serve("b", R"([{"section":"stage_settings","key_value":{"recover":1}}, 2,
                   {"section":"generalProfile","key_value":"{\"themetrial\":3}"}])");
    Relaunch();
    EXPECT_EQ(DraveloData::getConfig("recover"), "1");
    EXPECT_EQ(DraveloData::getConfig("themetrial"), "3");
    EXPECT_EQ(fetched.i_count, 1);
    // The id is the same, but the data is requested again because one element was invalid. A fully
    // valid document would have left the count at 1, as in the first test.
    Relaunch();
    EXPECT_EQ(i_dataRequests, 2);
}

TEST_F(Configuration, InvalidDocumentsChangeNothing) {
    // A million arrays opened and never closed. It is used alone and also as the value of an
    // otherwise proper section, so that the nesting is met at both places.
    const std::string deep(1'000'000, '[');
    const std::string document = R"({"data":[{"section":"stage_settings","key_value":{"recover":)";
    const std::vector<std::string> bad{"",     "{\"data\":[{\"sec", "[]",
                                       "null", "{\"data\":7}",      "{\"data\":\"no list\"}",
                                       deep,   document + deep,     std::string(9u << 20, ' ')};
    EventCounter<> fetched(DraveloData::OnFetchFinish);
    // Launches before a server is set, so that the values to compare with come from no download.
    Relaunch();
    const auto before = DraveloData::config;
    // Each text is served twice: first as the data behind a proper version, then as the version
    // itself. Either launch has to log exactly one warning and leave the configuration as it was.
    for (const std::string& text : bad) {
        SCOPED_TRACE(text.substr(0, 40));
        Serve("c", "[]");
        s_data = text;
        int warnings = Log::Count(Log::Level::Warning);
        Relaunch();
        EXPECT_EQ(Log::Count(Log::Level::Warning), warnings + 1);

        const int asked = i_dataRequests;
        s_version = text;
        warnings = Log::Count(Log::Level::Warning);
        Relaunch();
        EXPECT_EQ(Log::Count(Log::Level::Warning), warnings + 1);
        // Without a readable version the launch must stop before the data request.
        EXPECT_EQ(i_dataRequests, asked);
        EXPECT_EQ(DraveloData::config, before);
    }
    EXPECT_EQ(fetched.i_count, 0);
    // The id "c" was readable in every round, but it must not be stored, since its data never was.
    EXPECT_EQ(Preferences::Text("business_config"), "");
}

// A key is accepted only from the section it belongs to, and section names are case-sensitive.
// praseData still returns true when it ignores a key, so the stored value has to be compared.
TEST_F(Configuration, SectionsSetOnlyTheirOwnKeys) {
    Relaunch();
    const struct {
        const char* section;
        const char* key;
        bool isApplied;
    } CASES[]{
        {"achievement", "wheel_diamonds", false},    {"achievement", "recover", false},
        {"ufoProfile", "wheel_diamonds", true},      {"stage_settings", "recover", true},
        {"Achievement", "achievement_Level", false}, {"", "Firebase2Kesh", false},
        {"login", "Firebase2Kesh", false},
    };
    for (const auto& [section, key, isApplied] : CASES) {
        SCOPED_TRACE(std::string(section) + " " + key);
        const std::string old = DraveloData::getConfig(key);
        EXPECT_TRUE(DraveloData::praseData(
            fmt::format(R"({{"data":[{{"section":"{}","key_value":{{"{}":"new"}}}}]}})", section, key)));
        EXPECT_EQ(DraveloData::getConfig(key), isApplied ? "new" : old);
    }

    // Values of all types are stored as text. The list itself may be sent as text, too.
    EXPECT_TRUE(DraveloData::praseData(
        R"({"data":"[{\"section\":\"worldmap\",\"key_value\":{\"dailydeals\":{\"a\":[1,null]},\"special_offer\":null}}]"})"));
    EXPECT_EQ(DraveloData::getConfig("dailydeals"), R"({"a":[1,null]})");
    // A JSON null reads back as an empty text, not as the word null.
    EXPECT_EQ(DraveloData::getConfig("special_offer"), "");
}

TEST_F(Configuration, WholeNumbers) {
    const struct {
        const char* text;
        bool isNumber;
        int value;
    } CASES[]{{"12", true, 12}, {"12a", false, 0}, {"", false, 0}, {"99999999999", false, 0}};
    for (const auto& [text, isNumber, expected] : CASES) {
        DraveloData::setConfig("tickets", text);
        // Starts at 7 to show that a failed GetInt overwrites the variable with 0 instead of
        // leaving it alone. 99999999999 fails because it exceeds the largest 32-bit int,
        // 2147483647.
        int value = 7;
        EXPECT_EQ(DraveloData::GetInt("tickets", value), isNumber) << text;
        EXPECT_EQ(value, expected) << text;
    }
}

// --- Typed values

TEST_F(Configuration, TypedValuesFollowADownloadBeforeItsListeners) {
    Relaunch();
    AppConfigController& typed = *AppConfigController::GetInstance();
    EXPECT_EQ(typed.getAutoAdType(), ADType::IncentivizedAd);
    ASSERT_EQ(typed.getAdMediationProfile()->adNetworkProfiles.size(), 1u);

    EventCounter<> updated(AppConfigController::OnAppConfigUpdated);
    EXPECT_TRUE(DraveloData::praseData(R"({"data":[{"section":"cpHistoricVersion","key_value":{"autoAdType":"Video",
        "customData":{"data":[{"key":"gameConfig","value":"1"},{"key":"gameConfig","value":"2"}]}}}]})"));
    // No frame runs in between, so the typed values have to be current as soon as praseData
    // returns.
    EXPECT_EQ(updated.i_count, 1);
    EXPECT_EQ(typed.getAutoAdType(), ADType::Video);
    // Of two entries with the same key the first counts. A missing key gives nullopt rather than
    // an empty text.
    EXPECT_EQ(typed.getCustomData("gameConfig"), "1");
    EXPECT_EQ(typed.getCustomData("ytDemo"), std::nullopt);
}

// Must not depend on the order of the components in the first scene.
TEST_F(Configuration, ValuesAreLoadedBeforeTheyAreParsed) {
    Relaunch();
    Preferences::SetText("autoAdType", "Banner");
    Scenes::Clear();
    // Relaunch adds the components in a fixed order, so the real scene is loaded here to test its
    // own order.
    Scenes::Load("first");
    Frames(1);
    EXPECT_EQ(AppConfigController::GetInstance()->getAutoAdType(), ADType::Banner);
}

TEST_F(Configuration, InvalidTypedValuesFallBackIndividually) {
    Relaunch();
    RemoteServiceController& service = *RemoteServiceController::GetInstance();
    const AppConfigController& typed = *AppConfigController::GetInstance();
    const struct {
        const char* key;
        const char* text;
    } CASES[]{{"autoAdType", ""},
              {"autoAdType", "Radio"},
              {"autoAdType", "5"},
              {"customData", "{\"data\":"},
              {"customData", ""},
              {"cpData", "[1]"},
              {"adMediationProfile", R"({"adNetworkProfiles":{}})"}};
    for (const auto& [key, text] : CASES) {
        SCOPED_TRACE(std::string(key) + " " + text);
        DraveloData::initData(true);
        // "3" stands for Banner. When the tested key is autoAdType, the next line overwrites it
        // and the default IncentivizedAd is expected; in the other cases Banner has to survive the
        // broken neighbour.
        DraveloData::setConfig("autoAdType", "3");
        DraveloData::setConfig(key, text);
        const int errors = Log::Count(Log::Level::Error);
        service.onRemoteConfigFetched();
        EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
        EXPECT_EQ(typed.getAutoAdType(), std::string(key) == "autoAdType" ? ADType::IncentivizedAd : ADType::Banner);
        // Both profiles must exist even when their own text was the invalid one, so callers get a
        // default and not null.
        EXPECT_TRUE(AppConfigController::GetInstance()->getAdMediationProfile());
        EXPECT_TRUE(AppConfigController::GetInstance()->getCPData());
    }
}

TEST_F(Configuration, ASecondServiceDoesntReplaceTheFirst) {
    Relaunch();
    const RemoteServiceController* first = RemoteServiceController::GetInstance();
    SceneObject::Make("Second").Add<RemoteServiceController>();
    Frames(2);
    EXPECT_EQ(RemoteServiceController::GetInstance(), first);
    // The whole second object has to disappear, not just its component.
    EXPECT_FALSE(Scenes::FindObject("Second"));
}

}  // namespace
