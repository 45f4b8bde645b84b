#pragma once

#include "server/Listener.h"

#include <filesystem>
#include <optional>
#include <string>

// The command line options of the server.
struct ServerOptions {
    Listener::Options m_listener;
    std::string s_database;  // empty: a file in the folder
    std::string s_address;   // URL under which clients reach this server's rooms
    // The server of a single player or home network: its data is stored here, and the file "address" tells games on
    // this machine where it listens.
    std::filesystem::path m_folder;
    std::string s_removedScore;      // only remove the score of the player with this name or account
    bool b_isPlayersServer = false;  // started by a game: ends 10 s after its last connection
    // The database is in its folder, so no other server uses it and no operator maintains it.
    bool HasOwnDatabase() const;
    // It isn't reached from the internet, and players meet friends in their home network (HomeNetwork.h).
    bool IsAtHome() const;

    // Returns nullopt after an error message or the help text, with the exit code.
    static std::optional<ServerOptions> Parse(int count, char** words, int& exitCode);
};
