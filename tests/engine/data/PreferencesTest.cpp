#include "engine/base/Log.h"
#include "engine/data/Cipher.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/data/Store.h"
#include "engine/data/Texts.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <thread>

namespace {

namespace fs = std::filesystem;

// Each test has a data folder of its own.
class DataFolderFixture : public testing::Test {
protected:
    void SetUp() override { Preferences::Open(m_folder); }
    void TearDown() override { Preferences::Open({}); }
    void Write(const char* name, std::string_view text) { std::ofstream(m_folder / name) << text; }

    TemporaryFolder m_folder;
};

using PreferencesTest = DataFolderFixture;
using CipherTest = DataFolderFixture;
using SettingsTest = DataFolderFixture;
using TextsTest = DataFolderFixture;

TEST_F(PreferencesTest, KeepsBothKindsOverARestart) {
    Preferences::SetInt("coins", -7);
    Preferences::SetText("Playing_SP", "");
    Preferences::SetText("name", "中 \"é\"\n");
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    EXPECT_EQ(Preferences::Int("coins"), -7) << "valid before the flush";
    EXPECT_TRUE(Preferences::Flush());

    Preferences::SetInt("coins", 8);  // never flushed
    Preferences::Open(m_folder);
    EXPECT_EQ(Preferences::Int("coins"), -7);
    EXPECT_TRUE(Preferences::Has("Playing_SP")) << "an empty text counts as set";
    EXPECT_EQ(Preferences::Text("name"), "中 \"é\"\n");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::Int("name", 3), 3) << "a value of another type gives the default";
    EXPECT_EQ(Preferences::Text("gone", "default"), "default");
}

TEST_F(PreferencesTest, UnreadableFilesAreBackedUpAndReplacedByThePreviousVersion) {
    int i_later = 1;
    for (const char* text : {"{\"coins\":1", "[]", ""}) {
        Write("preferences.json", text);
        Preferences::Open(m_folder);
        EXPECT_TRUE(Preferences::WasDamaged());
        EXPECT_EQ(Preferences::Int("coins"), std::string_view(text).starts_with("{") ? 0 : 2);
        Preferences::SetInt("coins", 2);
        EXPECT_TRUE(Preferences::Flush());
        Preferences::SetInt("later", i_later++);  // makes the version with the coins the previous one
        EXPECT_TRUE(Preferences::Flush());
    }
    EXPECT_EQ(Files::Read(m_folder / "preferences.json.damaged"), "{\"coins\":1");
    EXPECT_EQ(Files::Read(m_folder / "preferences.json.damaged2"), "[]");
    EXPECT_EQ(Files::Read(m_folder / "preferences.json.damaged3"), "");
}

TEST_F(PreferencesTest, AChangedBitCostsAtMostTheNewestValueOfItsEntry) {
    const auto write = [](int number) {
        Preferences::SetInt("coins", number);
        Preferences::SetText("Save", fmt::format("game \"{}\"", number));
        Preferences::SetText("seen_3_RU", "é");
        ASSERT_TRUE(Preferences::Flush());
    };
    write(6);  // neither of the two files may still contain this
    Preferences::SetInt("gone", 1);
    write(7);
    Preferences::Delete("gone");
    write(8);
    const std::string good = Files::Read(m_folder / "preferences.json").value();
    for (size_t bit = 0; bit < good.size() * 8; bit += 3) {
        std::string bad = good;
        bad[bit / 8] = static_cast<char>(bad[bit / 8] ^ (1 << bit % 8));
        Write("preferences.json", bad);
        Preferences::Open(m_folder);
        const int coins = Preferences::Int("coins");
        const std::string save = Preferences::Text("Save");
        ASSERT_TRUE(coins == 7 || coins == 8) << "bit " << bit << ": " << bad;
        ASSERT_TRUE(save == "game \"7\"" || save == "game \"8\"") << "bit " << bit << ": " << bad;
        ASSERT_EQ(Preferences::Text("seen_3_RU"), "é") << "bit " << bit << ": " << bad;
        ASSERT_FALSE(Preferences::Has("gone")) << "bit " << bit << ": " << bad;
    }
}

TEST_F(PreferencesTest, FoldersOfOlderVersionsCanBeOpened) {
    Write("preferences.json", "{\n\"Playing_SP\": \"\",\n\"coins\": 12,\n\"name\": \"a\\nb\"\n}\n");
    Preferences::Open(m_folder);
    EXPECT_FALSE(Preferences::WasDamaged());
    EXPECT_EQ(Preferences::Int("coins"), 12);
    EXPECT_EQ(Preferences::Text("name"), "a\nb");

    Write("preferences.json", "{\n\"Playing_SP\": \"\",\n\"coins\": 12,\n\"name\": \"a\\nb\n}\n");
    Preferences::Open(m_folder);
    EXPECT_EQ(Preferences::Int("coins"), 12) << "an invalid line affects only itself";
}

TEST_F(PreferencesTest, FailedWritesAreRetriedAndReportedOnce) {
    const fs::path inTheWay = m_folder / "preferences.json.new" / "something";
    fs::create_directories(inTheWay);
    const int errors = Log::Count(Log::Level::Error);
    for (int i = 0; i < 3; ++i) {
        Preferences::SetInt("coins", i);
        EXPECT_FALSE(Preferences::Flush());
    }
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_EQ(Store::GetState(), Store::State::Failing);

    fs::remove_all(inTheWay.parent_path());
    EXPECT_TRUE(Preferences::Flush()) << "nothing has changed, but a write is pending";
    EXPECT_EQ(Store::GetState(), Store::State::Saved);
    Preferences::Open(m_folder);
    EXPECT_EQ(Preferences::Int("coins"), 2);
}

TEST_F(PreferencesTest, AFileCountsAsSavedWhenItsWriteIsFinished) {
    for (int i = 0; i < 20; ++i) {
        Store::Write("number", std::to_string(i));
        Store::FlushAsync();
        while (!Store::IsSaved()) std::this_thread::yield();
        ASSERT_EQ(Files::Read(m_folder / "number"), std::to_string(i));
    }
}

TEST_F(PreferencesTest, TheFolderIsLockedUntilTheProgramEnds) {
    Preferences::Open({});
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t other = fork();
    if (other == 0) {
        const char answer = Preferences::Open(m_folder) ? 'y' : 'n';
        if (write(ready[1], &answer, 1) != 1) _exit(1);
        for (;;) pause();
    }
    char answer = 0;
    ASSERT_EQ(read(ready[0], &answer, 1), 1);
    EXPECT_EQ(answer, 'y');
    EXPECT_FALSE(Preferences::Open(m_folder));
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    EXPECT_TRUE(Preferences::Open(m_folder));
    close(ready[0]);
    close(ready[1]);
}

// Network file systems share only the locks of files, and earlier versions of the game lock only the folder.
TEST_F(PreferencesTest, TheLocksOfOtherComputersAndVersionsCount) {
    for (const fs::path& path : {m_folder / "lock", m_folder / "."}) {
        Preferences::Open({});
        const int other = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        ASSERT_EQ(flock(other, LOCK_EX), 0) << path;
        EXPECT_FALSE(Preferences::Open(m_folder)) << path;
        close(other);
        EXPECT_TRUE(Preferences::Open(m_folder)) << path;
    }
}

TEST_F(PreferencesTest, InvalidTextsAffectNoOtherValue) {
    Preferences::SetText("broken", "a\xff");
    Preferences::SetInt("coins", 5);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Open(m_folder);
    EXPECT_EQ(Preferences::Int("coins"), 5);
}

TEST_F(PreferencesTest, AKilledWriterLeavesTheOldOrTheNewFile) {
    Preferences::SetInt("first", 0);
    Preferences::SetInt("last", 0);
    ASSERT_TRUE(Preferences::Flush());
    for (int round = 0; round < 40; ++round) {
        const pid_t writer = fork();
        if (writer == 0) {
            for (int i = 0;; ++i) {
                Preferences::SetInt("first", i);
                Preferences::SetText("middle", std::string(20000, 'x'));
                Preferences::SetInt("last", i);
                Preferences::Flush();
            }
        }
        usleep(static_cast<useconds_t>(200 + round * 97));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        Preferences::Open(m_folder);
        ASSERT_TRUE(Preferences::Has("first"));
        ASSERT_EQ(Preferences::Int("first"), Preferences::Int("last"));
    }
    EXPECT_FALSE(fs::exists(m_folder / "preferences.json.damaged"));
}

TEST_F(CipherTest, DecryptsItsOwnTextsAndRejectsModifiedOnes) {
    const std::string text = "{\"coins\":12}";
    const std::string locked = Cipher::Encrypt(text);
    EXPECT_EQ(Cipher::Decrypt(locked), text);
    EXPECT_NE(Cipher::Encrypt(text), locked) << "encrypting the same text again gives another result";
    EXPECT_EQ(Cipher::Decrypt(Cipher::Encrypt("")), "");

    for (size_t i = 0; i < locked.size(); ++i) {
        std::string changed = locked;
        changed[i] = changed[i] == 'A' ? 'B' : 'A';
        EXPECT_FALSE(Cipher::Decrypt(changed)) << "byte " << i;
    }
    for (const std::string& broken : {std::string(), std::string("no box"), locked.substr(4), locked + "A"}) {
        EXPECT_FALSE(Cipher::Decrypt(broken)) << broken;
    }
}

TEST_F(CipherTest, TheKeyIsPrivateAndOneForEachInstallation) {
    const std::string locked = Cipher::Encrypt("saved");
    ASSERT_TRUE(Preferences::Flush());
    EXPECT_EQ(fs::status(m_folder / "key").permissions(), fs::perms::owner_read | fs::perms::owner_write);

    Preferences::Open({});
    EXPECT_FALSE(Cipher::Decrypt(locked)) << "the key of another installation";
    Preferences::Open(m_folder);
    EXPECT_EQ(Cipher::Decrypt(locked), "saved");
}

TEST_F(CipherTest, ADamagedKeyIsRepaired) {
    const std::string locked = Cipher::Encrypt("saved");
    ASSERT_TRUE(Preferences::Flush());
    const std::string key = Files::Read(m_folder / "key").value();
    std::string changed = key;
    changed[3] ^= 4;
    changed[50] ^= 1;
    std::string noise(key.size(), '\0');
    std::ranges::generate(noise,
                          [state = 1u]() mutable { return static_cast<char>((state = state * 69069 + 1) >> 24); });
    for (const std::string& damaged :
         {changed, std::string(96, '\0'), std::string(key.size(), '\0'), noise, noise.substr(0, 96),
          noise.substr(0, 32), std::string("too short"), std::string()}) {
        Write("key", damaged);
        Preferences::Open(m_folder);
        EXPECT_EQ(Cipher::Decrypt(locked), "saved") << damaged.size();
        EXPECT_TRUE(Preferences::Flush());
        EXPECT_EQ(Files::Read(m_folder / "key"), key) << "repaired";
    }
    EXPECT_EQ(Files::Read(m_folder / "key.damaged"), std::string(96, 0)) << "only the first damaged file is kept";

    Write("key", key.substr(0, 32));  // the format of older versions
    fs::remove(m_folder / "key.before");
    Preferences::Open(m_folder);
    EXPECT_EQ(Cipher::Decrypt(locked), "saved");
}

// A program that synchronises two computers takes the newest of each file.
TEST_F(CipherTest, TheKeyMayComeFromAnotherComputer) {
    Preferences::SetText("data", Cipher::Encrypt("saved"));
    ASSERT_TRUE(Preferences::Flush());
    Preferences::Open(m_folder / "other");
    Cipher::Encrypt("there");
    ASSERT_TRUE(Preferences::Flush());
    for (const char* name : {"key", "key.before"}) {
        fs::copy_file(m_folder / "other" / name, m_folder / name, fs::copy_options::overwrite_existing);
    }
    Preferences::Open(m_folder);
    EXPECT_EQ(Cipher::Decrypt(Preferences::Text("data")), "saved");
}

TEST_F(CipherTest, NoTextReachesTheDiskBeforeItsKey) {
    const fs::path inTheWay = m_folder / "key.new" / "something";
    fs::create_directories(inTheWay);
    Preferences::SetText("data", Cipher::Encrypt("saved"));
    EXPECT_FALSE(Preferences::Flush());
    EXPECT_FALSE(fs::exists(m_folder / "preferences.json"));

    fs::remove_all(inTheWay.parent_path());
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Open(m_folder);
    EXPECT_EQ(Cipher::Decrypt(Preferences::Text("data")), "saved");
}

TEST_F(SettingsTest, LaterFilesWinValueByValue) {
    Write("a.json", "{ // comment\n \"window\": {\"width\": 720, \"height\": 1280}, \"server\": {\"address\": \"\"}}");
    Write("b.json", "{\"window\": {\"width\": 900}, \"server\": {\"address\": \"https://x\"}}");
    Write("broken.json", "{");
    Settings::Load({m_folder / "a.json", m_folder / "missing.json", m_folder / "broken.json", m_folder / "b.json"});
    EXPECT_EQ(Settings::Number("window.width"), 900);
    EXPECT_EQ(Settings::Number("window.height"), 1280);
    EXPECT_EQ(Settings::Text("server.address"), "https://x");
    EXPECT_EQ(Settings::Text("server.key", "off"), "off");
    EXPECT_EQ(Settings::Number("server.address", 4), 4);

    Settings::Set("window.width", "300");
    Settings::Set("server.name", "a.b");
    EXPECT_EQ(Settings::Number("window.width"), 300);
    EXPECT_EQ(Settings::Number("window.height"), 1280);
    EXPECT_EQ(Settings::Text("server.name"), "a.b");
    Settings::Load({});
}

TEST_F(SettingsTest, AMistakeIsReportedWithItsLine) {
    Write("a.json", R"({"window": {"width": 720}, "server": {"address": ""}, "debugLog": false})");
    struct Case {
        const char *s_text, *s_warning;
    };
    for (const Case& c : {
             Case{"{\n  \"server\": {\n    \"adress\": \"https://x\" } }", "b.json:3: 'server.adress': there is no"},
             Case{"{ // on\n \"debugLog\": \"yes\" }", "b.json:2: 'debugLog': this should be like false"},
             Case{"{\n \"window\": 900 }", "b.json:2: 'window': this should be like {"},
             Case{"{\n \"debugLog\": true\n \"window\": {} }", "b.json:3: not a JSON object"},
         }) {
        Write("b.json", c.s_text);
        Settings::Load({m_folder / "a.json", m_folder / "b.json"});
        EXPECT_NE(Log::LastText().find(c.s_warning), std::string::npos) << Log::LastText();
    }
    const int warnings = Log::Count(Log::Level::Warning);
    Write("b.json", R"({"window": {"width": "900"}, "debugLog": true})");
    Settings::Load({m_folder / "a.json", m_folder / "b.json"});
    EXPECT_EQ(Log::Count(Log::Level::Warning), warnings);
    Settings::Load({});
}

TEST_F(TextsTest, GiveTheLanguageInForceElseEnglishElseTheKey) {
    struct : Tracked {
        int i_heard = 0;
        void Hear() { ++i_heard; }
    } label;
    Texts::Load(
        [] { return std::string("key,english,german\nhouse,House,Haus\nonly,Only,\nnone,,\nlines,a\\nb,c\\nd\n"); });
    Texts::OnLanguageChanged.Add(&label, &decltype(label)::Hear);
    EXPECT_EQ(Texts::Language(), "english");
    Texts::SetLanguage("german");
    EXPECT_EQ(Texts::Get("house"), "Haus");
    EXPECT_EQ(Texts::Get("only"), "Only");
    EXPECT_EQ(Texts::Get("none"), "");
    EXPECT_EQ(Texts::Get("unknown"), "unknown");
    EXPECT_EQ(Texts::Get("lines"), "c\nd");
    EXPECT_EQ(Preferences::Text("Language"), "german");

    Texts::SetLanguage("german");
    EXPECT_EQ(label.i_heard, 1) << "no event without a change";
    Texts::SetLanguage("latin");
    EXPECT_EQ(Texts::Get("house"), "House");
    EXPECT_FALSE(Texts::HasLanguage("latin"));
    EXPECT_EQ(Texts::Languages(), (std::vector<std::string>{"english", "german"}));
    Texts::Load(nullptr);
}

}  // namespace
