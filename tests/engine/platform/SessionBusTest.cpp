#include "engine/platform/SessionBus.h"

#include "tests/support/FakeDesktop.h"

#include <gtest/gtest.h>

namespace {

using Strings = std::vector<std::string>;

TEST(SessionBus, ShowsMessagesAndFilesWithAnyCharacters) {
    FakeDesktop desktop;
    EXPECT_EQ(SessionBus::Show({"Grüße", "a broken \xff letter", "/none.png"}), 1u);
    SessionBus::CloseNotification(1);
    EXPECT_TRUE(SessionBus::ShowFile("/tmp/my score/Größe 100%.png"));
    EXPECT_EQ(desktop.Messages(), (Strings{"show Grüße|a broken \xef\xbf\xbd letter", "close 1",
                                           "file file:///tmp/my%20score/Gr%C3%B6%C3%9Fe%20100%25.png"}));
}

TEST(SessionBus, ReportsAMissingService) {
    FakeDesktop desktop;
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere/bus", 1);
    EXPECT_FALSE(SessionBus::Show({"Title", "text", ""}));
    EXPECT_FALSE(SessionBus::ShowFile("/tmp/score.png"));
    EXPECT_TRUE(desktop.Messages().empty());
}

}  // namespace
