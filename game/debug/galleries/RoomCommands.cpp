// The driver's command for match rooms, to test connections without the match screens.

#include "engine/data/Json.h"
#include "engine/platform/Driver.h"
#include "game/match/rooms/NetConnection.h"
#include "game/rules/Messages.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <deque>
#include <thread>

#ifdef BUILD_DEVELOPMENT

namespace {

using Driver::Arguments;
using Driver::Value;

constexpr auto ROOM_TIMEOUT = std::chrono::seconds(12);  // real time, because the answers come from another process
constexpr size_t MAX_RECEIVED_EVENTS = 10;

std::deque<std::string> l_receivedEvents;
[[maybe_unused]] const bool b_isListeningToRooms = (NetConnection::OnHeard.Add(+[](int code, std::string text) {
    l_receivedEvents.push_back(fmt::format("{}: {}", code, text));
    if (l_receivedEvents.size() > MAX_RECEIVED_EVENTS) l_receivedEvents.pop_front();
}),
                                                    true);

NetConnection& Connection() {
    if (!NetConnection::Instance) throw Driver::Error("this scene has no connection");
    return *NetConnection::Instance;
}

template <class Condition>
void WaitUntil(Condition isSo) {
    const auto end = std::chrono::steady_clock::now() + ROOM_TIMEOUT;
    while (!isSo()) {
        if (std::chrono::steady_clock::now() > end) throw Driver::Error("no answer");
        Driver::RunFrames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

Value DescribeRoom() {
    const NetConnection& net = Connection();
    Value properties = Value::object(), players = Value::array();
    for (const auto& [key, value] : net.Properties()) {
        std::visit(
            [&, name = key](const auto& held) {
                if constexpr (!std::is_same_v<std::decay_t<decltype(held)>, std::monostate>) properties[name] = held;
            },
            value);
    }
    for (const RoomPlayer& player : net.Players()) {
        if (net.b_joinedRoom()) players.push_back({{"number", player.i_playerNumber}, {"user", player.s_user}});
    }
    return {{"state", net.StateName()},     {"room", NetConnection::s_cachedRoomID},
            {"number", net.i_selfNumber()}, {"master", net.i_hostNumber()},
            {"players", players},           {"properties", properties},
            {"clock", net.Clock()},         {"heard", l_receivedEvents}};
}

// Starts an operation and runs frames until its callback was called.
template <class Start>
Value Enter(Start start) {
    enum class Result { None, Joined, Failed, NotFound };
    // Shared, because the answer may arrive after the timeout.
    const auto result = std::make_shared<Result>(Result::None);
    start([result](bool isJoined) { *result = isJoined ? Result::Joined : Result::Failed; },
          [result] { *result = Result::NotFound; });
    WaitUntil([&] { return *result != Result::None; });
    if (*result == Result::NotFound) throw Driver::Error("there is no such room");
    if (*result == Result::Failed) throw Driver::Error("no connection");
    Driver::RunFrames(2);  // receives the properties
    return DescribeRoom();
}

// Hexadecimal bytes, or any other text as it is.
std::string BytesOf(const std::string& text) {
    if (text.size() % 2 != 0 || text.find_first_not_of("0123456789abcdef") != std::string::npos) return text;
    std::string bytes;
    for (size_t i = 0; i < text.size(); i += 2) bytes += static_cast<char>(std::stoi(text.substr(i, 2), nullptr, 16));
    return bytes;
}

Value Room(const Arguments& given) {
    NetConnection& net = Connection();
    if (given.Count() == 0) return DescribeRoom();
    const std::string& what = given.At(0);
    if (what == "host") {
        return Enter([&](auto done, auto) { net.HostPrivate([done](bool ok, const std::string&) { done(ok); }); });
    }
    if (what == "join") {
        return Enter([&](auto done, auto notFound) { net.JoinPrivate(given.At(1), done, notFound); });
    }
    if (what == "random") {
        return Enter([&](auto done, auto) { net.FindPublicAndJoin(done); });
    }
    if (what == "leave") {
        net.Leave();
        WaitUntil([] { return Connection().IsReady() || !Connection().IsConnected(); });
        return DescribeRoom();
    }
    if (!net.b_joinedRoom()) throw Driver::Error("in no room");
    if (what == "cut") {
        net.EmulateLostConnection();
    } else if (what == "set") {
        net.SetProperty(given.At(1), given.RestFrom(2));
    } else if (what == "open") {
        net.SetOpen(given.At(1) == "yes");
    } else if (what == "event") {
        const auto code = static_cast<uint8_t>(given.Number(1)), kind = static_cast<uint8_t>(given.Number(2));
        net.Send(code, {kind, BytesOf(given.RestFrom(3))});
    } else if (what == "say") {
        NetMessage_MSG message;
        message.chat = given.RestFrom(1);
        net.Send(Json::Write(message), [](bool) {});
    } else {
        throw Driver::Error(
            "say host, join CODE, random, leave, cut, set KEY VALUE, open yes|no, event CODE KIND BYTES or say TEXT");
    }
    return {};
}

const bool b_hasRoomCommand = Driver::Add(
    "room", "[host|join CODE|random|leave|cut|set KEY VALUE|open yes|no|event CODE KIND BYTES|say TEXT]", Room);

}  // namespace

#endif
