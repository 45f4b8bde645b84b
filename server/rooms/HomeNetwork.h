#pragma once

#include "server/Task.h"
#include "server/rooms/Rooms.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Connection;
class Listener;
class Loop;
class RateLimiter;

// Lets friends in the same home network enter each other's private rooms by their numbers, without any settings. Each
// game has a server of its own, and these ask each other by broadcast who has a room.
//
// While there is a private room here, this server answers such questions, and lets guests in through a port that serves
// nothing but such rooms (ClientSession::Owner::Friend). At all other times, other computers can't reach a game's own
// server. A common server uses this class, too, for visitors who don't have its address in their settings.
class HomeNetwork {
public:
    using Accept = std::function<void(Connection& guest)>;

    HomeNetwork(Loop& loop, RateLimiter& limiter, Rooms& rooms, Accept accept);
    ~HomeNetwork();

    // Returns the address of the server that has this private room; empty if none has answered within about 2 s.
    static Task<std::string> Find(Loop& loop, std::string version, std::string name);

private:
    struct Socket;

    void Serve();
    void Open();
    void Close();
    bool AnswerQuestions();  // returns whether more may be waiting

    Loop& m_loop;
    RateLimiter& m_limiter;
    const Rooms& m_rooms;
    const Accept a_accept;
    bool b_isOpen = false;
    std::unique_ptr<Socket> m_socket;      // for questions
    std::unique_ptr<Listener> m_listener;  // for guests
    std::vector<std::weak_ptr<Connection>> l_guests;
};
