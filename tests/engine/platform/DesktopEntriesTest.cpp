#include "engine/platform/DesktopEntries.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

namespace {

// A user's data folder with desktop entries written by the test.
class Entries : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::create_directories(m_folder / "applications");
        if (const char* value = std::getenv("XDG_DATA_HOME")) s_previousDataHome = value;
        setenv("XDG_DATA_HOME", m_folder.c_str(), 1);
    }
    void TearDown() override {
        if (s_previousDataHome.empty())
            unsetenv("XDG_DATA_HOME");
        else
            setenv("XDG_DATA_HOME", s_previousDataHome.c_str(), 1);
    }
    void Write(const std::string& id, const std::string& categories, const std::string& command) const {
        std::ofstream(m_folder / "applications" / (id + ".desktop"))
            << "[Desktop Entry]\nType=Application\nName=Any\nExec=" << command << "\nCategories=" << categories << "\n";
    }
    TemporaryFolder m_folder;
    std::string s_previousDataHome;
};

TEST_F(Entries, OnlyGamesCount) {
    Write("org.example.game", "Game;LogicGame;", "true");
    Write("org.example.office", "Office;", "true");
    Write("org.example.gamepad", "GameTool;", "true");
    EXPECT_TRUE(DesktopEntries::HasGame("org.example.game"));
    for (const char* none : {"org.example.office", "org.example.gamepad", "org.example.missing", "",
                             "../applications/org.example.game", "org.example.game;true"}) {
        EXPECT_FALSE(DesktopEntries::HasGame(none)) << none;
        EXPECT_FALSE(DesktopEntries::StartGame(none)) << none;
    }
}

TEST_F(Entries, RunTheirCommandWithoutAShell) {
    const std::filesystem::path trace = m_folder / "a$(true);b";  // a shell would expand this name
    Write("org.example.game", "Game;", "touch \"" + (m_folder / "a\\\\$(true);b").string() + "\"");
    ASSERT_TRUE(DesktopEntries::StartGame("org.example.game"));
    for (int i = 0; i < 5000 && !std::filesystem::exists(trace); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(std::filesystem::exists(trace));
}

}  // namespace
