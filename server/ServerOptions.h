#pragma once

#include "server/Listener.h"

#include <filesystem>
#include <optional>
#include <string>

// What the command line of a server says.
struct ServerOptions {
    Listener::Options m_listener;
    std::string s_database;  // empty: a file in the folder
    std::string s_address;   // under which clients reach this server's rooms
    // The server of one player, or of one home: its data lies here, and the file "address" tells games on this
    // machine where it listens.
    std::filesystem::path m_folder;
    bool b_isOwn = false;         // started by a game: ends 10 s after the last connection
    bool HasOwnDatabase() const;  // in its folder: nobody else uses it, and nobody looks after it

    // None after saying why, or after the help; the exit code then.
    static std::optional<ServerOptions> Parse(int count, char** words, int& exitCode);
};
