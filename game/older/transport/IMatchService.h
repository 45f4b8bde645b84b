#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// A service for listing, creating and joining matches, with a relay between host and clients. Callbacks run in later
// frames, on the main thread; one request at a time. The error text is empty on success.
class IMatchService {
public:
    struct Match {
        std::string s_name;
        int i_domain = 0;
        uint64_t i_networkID = 0;
    };
    // Connection data of the relay.
    struct RelayAddress {
        uint64_t i_networkID = 0;
        int i_nodeID = 0;  // the local client's id
        std::string s_address, s_token;
        int i_port = 0;
    };
    struct Event {
        enum class Kind { RelayUp, RelayDown, Connected, Data, Disconnected };
        Kind m_kind = Kind::Data;
        int i_connection = 0;
        std::string s_text;
    };
    using Done = std::function<void(const std::string& error)>;
    using Entered = std::function<void(const std::string& error, const RelayAddress& relay)>;
    using Listed = std::function<void(bool ok, const std::vector<Match>& matches)>;

    virtual ~IMatchService() = default;

    virtual void List(const std::string& name, int domain, Listed done) = 0;
    virtual void Create(const std::string& name, int domain, Entered done) = 0;
    virtual void Join(uint64_t networkID, int domain, Entered done) = 0;
    virtual void LeaveMatch(Done done) = 0;
    virtual void SetListed(Done done) = 0;

    // --- the relay of the current match; synchronous
    virtual std::string Open(const RelayAddress& relay, bool asHost) = 0;
    virtual void Close() = 0;
    virtual std::string Send(int connection, const std::string& text) = 0;
    virtual std::string DisconnectClient(int connection) = 0;  // disconnects a client; only for the host
    virtual bool Poll(Event& event) = 0;                       // returns false if there are no more events
};
