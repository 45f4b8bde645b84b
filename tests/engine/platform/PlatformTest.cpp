#include "engine/data/Preferences.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "engine/platform/Platform.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/ScopedLocale.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include <unistd.h>

namespace {

// Prints its callbacks to standard error, and saves in OnPause as the game does.
class EndWitness : public Component {
public:
    void OnPause(bool paused) override {
        std::fputs(paused ? "paused " : "resumed ", stderr);
        if (paused) Preferences::SetInt("saved", 1);
    }
    void OnFocus(bool focused) override { std::fputs(focused ? "focused " : "unfocused ", stderr); }
    void OnQuit() override { std::fputs("quit ", stderr); }
    void OnDestroy() override { std::fputs("destroyed ", stderr); }
};
REGISTER_COMPONENT(EndWitness);

// Ends the program, so it runs in a process of its own.
[[noreturn]] void EndBySignal(const std::filesystem::path& folder) {
    Preferences::Open(folder);
    if (!Platform::Start({.i_width = 64, .i_height = 64})) std::exit(1);
    SceneObject::Make("Witness").Add<EndWitness>();
    Platform::RunFrame();
    Platform::SetFocused(false);  // losing the focus doesn't pause the game
    Platform::SetPaused(true);
    Platform::SetPaused(true);  // only changes are reported
    Platform::SetPaused(false);
    std::raise(SIGTERM);
    while (!Platform::IsEnding()) Platform::RunFrame();
    Platform::Stop();
    std::exit(0);
}

TEST(PlatformDeathTest, SignalsQuitCleanlyAndKeepSavedData) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The child process runs this test from the beginning, so the folder's name is passed in the environment.
    const std::string name = "platform-test-" + std::to_string(getpid());
    setenv("PLATFORM_TEST_FOLDER", name.c_str(), 0);
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / std::getenv("PLATFORM_TEST_FOLDER");
    std::filesystem::create_directories(folder);
    EXPECT_EXIT(EndBySignal(folder), testing::ExitedWithCode(0), "unfocused paused resumed paused quit destroyed");
    EXPECT_TRUE(std::filesystem::exists(folder / "preferences.json"));
    std::filesystem::remove_all(folder);
}

TEST(Desktop, OpensSecureAddressesOnly) {
    EXPECT_TRUE(Desktop::OpenAddress("https://example.com/"));
    EXPECT_EQ(Desktop::RecordedCalls().back(), "open https://example.com/");
    EXPECT_FALSE(Desktop::OpenAddress("http://example.com/"));
    EXPECT_FALSE(Desktop::OpenAddress("file:///etc/passwd"));
}

TEST(Device, ReportsTheLanguageAndNonZeroValues) {
    struct Case {
        const char *s_locale, *s_list;
        std::vector<std::string> l_languages;
    };
    for (const Case& c : {Case{"C.UTF-8", "", {"en"}},
                          {"pt_BR.UTF-8", "", {"pt"}},
                          {"de", "", {"de"}},
                          {"zh_CN.UTF-8", "", {"zh-Hans"}},
                          {"zh_TW", "", {"zh-Hant"}},
                          {"de_DE.UTF-8", "pt_BR:pt::es", {"pt", "pt", "es"}},
                          {"C.UTF-8", "fr:C", {"fr", "en"}},
                          {"C", "fr", {"en"}},
                          {"de_DE.UTF-8", ":", {"en"}}}) {
        const ScopedLocale locale(c.s_locale, c.s_list);
        EXPECT_EQ(Device::SystemLanguages(), c.l_languages) << c.s_locale << " " << c.s_list;
    }

    EXPECT_GT(Device::GraphicsMemory(), 0);
    EXPECT_GT(Device::ProcessorSpeed(), 0);
    EXPECT_GT(Device::RenderTargetCount(), 0);
    EXPECT_GE(Device::DotsPerInch(), 50);
    EXPECT_FALSE(Device::Model().empty());
}

}  // namespace
