// The driver's command for the player's account on the game server.

#include "engine/data/Preferences.h"
#include "engine/platform/Driver.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <thread>

#ifdef BUILD_DEVELOPMENT

namespace {

using Driver::Arguments;
using Driver::Value;

constexpr auto ACCOUNT_TIMEOUT = std::chrono::seconds(40);  // timeout for a slow login followed by a slow request

// Lets the commands below use the server without null checks; in a scene without one, the driver
// gets an error instead.
ClientServerController& Server() {
    if (!ClientServerController::Instance) throw Driver::Error("this scene has no game server");
    return *ClientServerController::Instance;
}

// Gathers what the client holds at this moment and sends no request. It asks for the server first,
// so it fails in a scene without one even though most values come from PlayerData.
Value DescribeAccount() {
    const ClientServerController& server = Server();
    const PlayerData& data = PlayerData::Instance();
    Value characters = Value::object();
    // Keyed by ID, so of two entries with the same ID the later one would remain.
    for (const CharData& character : data.l_charData) {
        characters[character.ID] = {{"level", character.i_lvl},
                                    {"exp", character.f_exp},
                                    {"energy", character.i_energyLeft},
                                    {"skins", character.l_csIDs}};
    }
    return {{"loggedIn", server.b_isLoggedIn},
            {"name", data.s_name},
            {"level", data.i_mpLv},
            {"exp", data.f_mpExp},
            {"coins", data.i_mpCoins},
            {"characters", characters},
            {"battle", Preferences::Text("roomID")},
            {"reply", ClientServerController::requestData}};
}

// Starts a request and runs frames until its callback was called.
template <class Start>
Value WaitFor(Start start) {
    // Shared, because the answer may arrive after the timeout.
    const auto told = std::make_shared<std::optional<std::string>>();
    // The optional has three states: empty while waiting, an empty string for success, and a text
    // such as "7: no room" for a failure with code 7.
    start([told] { *told = ""; },
          [told](int code, const std::string& why) { *told = fmt::format("{}: {}", code, why); });
    // The steady clock doesn't jump when the system time is changed, so the wait keeps its length.
    const auto end = std::chrono::steady_clock::now() + ACCOUNT_TIMEOUT;
    // Frames have to go on running here, because the command holds up the main loop while it
    // waits. The short sleep keeps the loop from using a whole core.
    while (!*told) {
        if (std::chrono::steady_clock::now() > end) throw Driver::Error("nobody was called back");
        Driver::RunFrames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    if (!(*told)->empty()) throw Driver::Error(**told);
    return DescribeAccount();
}

// Without arguments it only describes the account. The other forms send one request, wait for its
// answer and then describe the account as it is afterwards.
Value Account(const Arguments& given) {
    ClientServerController& server = Server();
    if (given.Count() == 0) return DescribeAccount();
    const std::string& what = given.At(0);
    if (what == "login") return WaitFor([&](auto yes, auto no) { server.Login(yes, no); });
    if (what == "battle") {
        // The clock's count makes the room name differ from one call to the next.
        const std::string room = "driven" + std::to_string(std::chrono::steady_clock::now().time_since_epoch().count());
        return WaitFor([&](auto yes, auto no) { server.StartBattle(room, given.At(1), yes, no); });
    }
    if (what == "finish") {
        // Reads a single digit: "3" gives 3, while "10" has two characters and gives 0.
        const int place = given.At(1).size() == 1 ? given.At(1)[0] - '0' : 0;
        return WaitFor([&](auto yes, auto no) { server.CompleteBattle(place, yes, no); });
    }
    if (what == "buy") return WaitFor([&](auto yes, auto no) { server.BuyChar(given.At(1), yes, no); });
    throw Driver::Error("say login, battle CHARACTER, finish PLACE or buy CHARACTER");
}

const bool b_hasAccountCommand = Driver::Add("account", "[login|battle CHARACTER|finish PLACE|buy CHARACTER]", Account);

}  // namespace

#endif
