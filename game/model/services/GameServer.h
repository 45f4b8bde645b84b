#pragma once

#include "engine/base/Tracked.h"
#include "engine/net/Ping.h"

#include <functional>
#include <string>

// The server that joins games: the one of the setting "server.address", or the one that the games of this machine
// share, which is started here when nobody has done so.
class GameServer {
public:
    // Answers once, in a later frame, with "http://127.0.0.1:PORT" or the like; with nothing when none is found
    // within 5 s. Its owner gone, nobody is told.
    static void Find(const Tracked* owner, std::function<void(const std::string& address)> done);

    // As a room client wants it.
    static void FindRooms(std::function<void(std::string address)> done);

    // What is asked for below such an address.
    static std::string CommandsAddress(const std::string& address);  // ends with "/v1/"
    static std::string RoomsAddress(const std::string& address);     // a WebSocket

    static bool IsOwn();        // none in the settings
    static bool IsHere();       // on this machine, whoever started it
    static std::string Name();  // tells whether it is still the same one: "own", or its address
    // Which server it is, as it said at the last login: the same for all servers of one database, whatever their
    // address. Empty when that is unknown. The own server stays the same when it loses its data.
    static std::string ID();
    static void SetID(const std::string& id);
    static bool IsID(std::string_view id);    // also the ID that the own server's database had at home
    static std::string Host();                // of the one in the settings
    static Ping Knock(const Errand& errand);  // at the one in the settings
};
