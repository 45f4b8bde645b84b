#pragma once

#include "server/RateLimiter.h"
#include "server/Task.h"
#include "server/rooms/Rooms.h"

#include <nlohmann/json.hpp>

#include <memory>
#include <string>
#include <string_view>

// A client in the rooms. Validates each message and answers each request once. Malformed messages close the connection.
class ClientSession : public Room::Client, public std::enable_shared_from_this<ClientSession> {
public:
    using Json = nlohmann::json;

    // Whose server this is, as seen by the client. On a friend's, players can only play in private rooms.
    enum class Owner { Operator, Player, Friend };

    // Handles messages until the connection ends.
    static void Accept(Rooms& rooms, RateLimiter& limiter, Connection& connection, Owner owner);

    ClientSession(Rooms& rooms, RateLimiter& limiter, Connection& connection, Owner owner);

    void Send(const Connection::Bytes& frame, bool isBinary) override { m_connection->Send(frame, isBinary); }
    void SendJson(const Json& told);
    void OnRemoved(const char* why) override;
    void Report(std::string_view what) override { m_client.Report(what); }
    double HeardAt() const override { return d_lastReceived; }
    void Disconnect() override { m_connection->Close(""); }
    bool AllowWaiting() override;
    std::string NetworkPrefix() const override { return Network::PrefixOf(m_client.Address()); }

private:
    bool AllowFrame();                                        // returns false after closing the connection
    bool HandleFrame(std::string_view frame, bool isBinary);  // returns false if the client has to wait
    void HandleText(std::string_view frame);
    void HandleEvent(std::string_view frame);
    void HandleCommand(const std::string& what, const Json& json);
    void RefuseMessage(const std::string& what);
    bool AllowQuery();
    bool AllowEntering(bool returns);
    bool MayEnter(const Room& room, bool returns) const;
    void Close(const std::exception& error);
    void HandleClosed(const std::string& why);

    Task<Json> RunRequest(std::string what, Json asked);
    Task<> HandleRequest(std::string what, Json asked);
    Task<Json> HandleHello(Json asked);
    Task<Json> FindAndEnter(std::string what, Json asked);
    Task<Rooms::Found> Find(std::string name, bool returns);

    Rooms& m_rooms;
    const Owner m_owner;
    const std::shared_ptr<Connection> m_connection;
    RateLimiter& m_limiter;
    RateLimiter::Client m_client;
    std::string s_user, s_version;
    bool b_visits = false;  // may be sent to friends' servers; older games would reveal their key there
    std::shared_ptr<Room> m_room;
    int i_playerNumber = 0;
    bool b_isEntering = false, b_isGone = false;
    double d_lastReceived = 0;
};
