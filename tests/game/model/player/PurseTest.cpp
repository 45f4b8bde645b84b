#include "game/model/player/Purse.h"

#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "game/model/player/PlayerData.h"
#include "tests/game/model/player/RecordFixture.h"

#include <regex>
#include <sstream>

namespace {

namespace fs = std::filesystem;

class PurseTest : public RecordFixture {};

}  // namespace

TEST_F(PurseTest, TakesAllOrNothingAndSavesAsAsked) {
    Start();
    PlayerData& player = PlayerData::Instance();
    player.i_coins = 100;
    player.i_Ticket = 1;
    PlayerData::SaveAndWrite();
    EXPECT_FALSE(Purse::Take({.i_gems = 10, .i_tickets = 2}, Purse::Saving::Now));
    EXPECT_FALSE(Purse::Take({.i_gems = -10}, Purse::Saving::Now));
    EXPECT_EQ(player.i_coins, 100);

    const std::string before = Stored();
    EXPECT_TRUE(Purse::Take({.i_gems = 10, .i_tickets = 1}, Purse::Saving::ByCaller));
    Purse::Give({.i_gems = 5}, Purse::Saving::ByCaller);
    EXPECT_EQ(Stored(), before);
    Purse::Give({.i_gems = 5}, Purse::Saving::Now);
    EXPECT_EQ(Restart().data.i_coins, 100);
    EXPECT_EQ(Restart().data.i_Ticket, 0);
}

// A payment that is written in another way is lost as soon as somebody copies the wrong example.
TEST_F(PurseTest, NothingElseChangesGemsAndTickets) {
    const std::set<std::string> accepted{
        "Purse.cpp",
        "PlayerData_Remote.cpp",  // the game server's number, for a new record
        "ClientServerHooks.cpp",  // an example of a record
    };
    const std::regex change(R"re([\w)\]](\.|->|::)i_(coins|Ticket)\s*=(?!=))re"
                            R"re(|\bi_(coins|Ticket)\s*([-+*/]=|\+\+|--)|(\+\+|--)i_(coins|Ticket)\b)re"
                            R"re(|AddClamped\([^,]*i_(coins|Ticket)\b)re"
                            R"re(|(\+\+|--|[^&]&)[\w.:>()-]*(\.|->|::)i_(coins|Ticket)\b)re"
                            R"re(|\bint& \w+ = .*(\.|->)i_(coins|Ticket)\b)re");
    const fs::path game = Resources::FindFile("texts/texts.csv")->parent_path().parent_path().parent_path() / "game";
    int files = 0;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(game)) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        ++files;
        if (accepted.contains(file.path().filename())) continue;
        std::istringstream text(Files::Read(file.path()).value_or(""));
        int number = 0;
        for (std::string line; std::getline(text, line);) {
            ++number;
            if (line.find("i_coins") == std::string::npos && line.find("i_Ticket") == std::string::npos) continue;
            EXPECT_FALSE(std::regex_search(line, change))
                << file.path() << ':' << number << ": purchases pay by GameUtils::MakePurchase, all else changes by "
                << "Purse::Give and Purse::Take (game/screens/economy/README.md)\n"
                << line;
        }
    }
    EXPECT_GT(files, 500);
}
