#include "engine/platform/Reminders.h"

#include "engine/base/Clock.h"
#include "engine/data/Store.h"
#include "engine/platform/Platform.h"
#include "tests/support/FakeDesktop.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/TemporaryFolder.h"

#include <cstdlib>

namespace {

class RemindersTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        Store::Open(m_folder);
        Reminders::UseDesktop(true);
        d_now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    }
    void TearDown() override {
        Reminders::CancelAll();
        Reminders::UseDesktop(false);
        Reminders::SetNotificationsEnabled(true);
        Store::Open({});
        SceneFixture::TearDown();
    }
    // Runs the program as the timer would.
    void Remind() const {
        const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
        EXPECT_EQ(std::system(fmt::format(R"("{}" --remind --data "{}")", game.string(), m_folder.string()).c_str()),
                  0);
    }
    bool HasList() const { return std::filesystem::exists(m_folder / "reminders.json"); }
    using Strings = std::vector<std::string>;

    FakeDesktop m_desktop;
    TemporaryFolder m_folder;
    double d_now = 0;  // real time, because another process compares it
};

TEST_F(RemindersTest, OneTimerIsSetForTheEarliestReminder) {
    Reminders::Schedule({3, "Game", "later", 1'900'000'100});
    Reminders::Schedule({7, "Game", "first", 1'900'000'000});
    EXPECT_FALSE(HasList());
    Platform::SetPaused(true);

    const Strings orders = m_desktop.Commands(1);
    ASSERT_EQ(orders.size(), 1u);
    EXPECT_NE(orders[0].find("--on-calendar=2030-03-17 17:46:40 UTC"), std::string::npos) << orders[0];
    EXPECT_TRUE(orders[0].ends_with("--remind --data " + m_folder.string())) << orders[0];

    Platform::SetPaused(false);
    Reminders::CancelAll();
    const std::string timer = orders[0].substr(orders[0].find("--unit=") + 7, 34);
    EXPECT_EQ(m_desktop.Commands(2)[1], "systemctl --user --quiet stop " + timer + ".timer");
    EXPECT_FALSE(HasList());
    EXPECT_TRUE(Reminders::List().empty());
}

TEST_F(RemindersTest, OnlyTheLowestIdIsShownAndReturningClosesIt) {
    Reminders::Schedule({7, "Game", "seven", d_now - 50});
    Reminders::Schedule({6, "Game", "six", d_now - 10});
    Reminders::Schedule({3, "Game", "three", d_now + 5000});
    Platform::SetPaused(true);  // the game is minimised and keeps the folder locked
    m_desktop.Commands(1);
    Remind();
    EXPECT_EQ(m_desktop.Messages(), Strings{"show Game|six"});
    EXPECT_EQ(m_desktop.Commands(2).size(), 2u);  // the next timer
    Remind();
    EXPECT_EQ(m_desktop.Messages().size(), 1u);

    Platform::SetPaused(false);
    Reminders::CancelAll();
    while (m_desktop.Messages().size() < 2) std::this_thread::yield();
    EXPECT_EQ(m_desktop.Messages()[1], "close 1");
    Remind();  // the timer fired just before it was cancelled
    EXPECT_EQ(m_desktop.Messages().size(), 2u);
}

TEST_F(RemindersTest, DisabledRemindersAreSavedButNotShown) {
    for (const bool usesDesktop : {true, false}) {
        Reminders::UseDesktop(usesDesktop);
        Reminders::SetNotificationsEnabled(!usesDesktop);
        Reminders::Schedule({3, "Game", "text", d_now + 5000});
        Platform::SetPaused(true);
        EXPECT_TRUE(HasList());
        Platform::SetPaused(false);
        Reminders::CancelAll();
    }
    EXPECT_TRUE(m_desktop.Commands(0).empty());
    EXPECT_TRUE(m_desktop.Messages().empty());
}

}  // namespace
