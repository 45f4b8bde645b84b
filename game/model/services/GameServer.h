#pragma once

#include "engine/base/Tracked.h"
#include "engine/net/Ping.h"

#include <functional>
#include <string>

// Finds the game server: the one in the setting "server.address" or, without it, a server shared by all games on this
// device, which is started if necessary.
class GameServer {
public:
    // Calls back once, in a later frame, with an address such as "http://127.0.0.1:PORT"; with an empty text if none is
    // found within 5 s. If the owner has been destroyed, the callback is skipped.
    static void Find(const Tracked* owner, std::function<void(const std::string& address)> done);

    // The same, with the address for room clients.
    static void FindRoomsAddress(std::function<void(std::string address)> done);

    // URLs below such an address.
    static std::string CommandsAddress(const std::string& address);  // ends with "/v1/"
    static std::string RoomsAddress(const std::string& address);     // WebSocket URL

    // Driven games share a server with each other, unless the settings name another folder for it. They don't share it
    // with the player's own game, nor with games of another build, whose server may not know their messages.
    static void ShareWithDrivenGames();

    static bool IsOwn();        // no address in the settings
    static bool IsLocal();      // on this device
    static std::string Name();  // identifies the server: "own" or its address
    // The server's id, as received with the last login; empty if unknown. All servers that share a database have the
    // same id, regardless of their address. The player's own server keeps its id even if it loses its data.
    static std::string ID();
    static void SetID(const std::string& id);
    // For the player's own server, also accepts its database's id.
    static bool IsID(std::string_view id);
    static std::string Host();                       // of the server in the settings
    static Ping PingServer(const Purpose& purpose);  // pings the server in the settings
};
