#pragma once

#include "engine/net/RoomClient.h"
#include "game/older/transport/IMatchService.h"

#include <deque>

// Implements matches as rooms of the game's server, separate from the game's own rooms. The creator is the host:
// clients communicate only with the host, and the match ends when the host leaves.
//
//   room name    network id as a decimal number
//   room text    "DOMAIN/NAME/"
class RoomMatchService : public IMatchService {
public:
    RoomMatchService();

    void List(const std::string& name, int domain, Listed done) override;
    void Create(const std::string& name, int domain, Entered done) override;
    void Join(uint64_t networkID, int domain, Entered done) override;
    void LeaveMatch(Done done) override;
    void SetListed(Done done) override;

    std::string Open(const RelayAddress& relay, bool asHost) override;
    void Close() override;
    std::string Send(int connection, const std::string& text) override;
    std::string DisconnectClient(int connection) override;
    bool Poll(Event& event) override;

private:
    void WhenReady(std::function<void()> go, std::function<void()> fail);
    void HandleJoined();
    void ReportEntered();
    void ReportFailure(const std::string& reason);
    void Left();
    void HandleText(std::string_view text, int sender);
    bool IsHost() const { return m_client.PlayerNumber() == HOST_NUMBER; }
    void AddEvent(Event::Kind kind, int connection, std::string text = {});

    static constexpr int HOST_NUMBER = 1;  // the first number assigned in a room

    RoomClient m_client;
    std::function<void()> a_ready, a_offline;
    Entered a_entered;
    Done a_dropped;
    std::deque<Event> l_events;
    std::vector<int> l_connections;  // connected clients
    bool b_isOpen = false;           // whether the relay is open
};
