#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <vector>

// Interface of a text connection between a host and its clients. This base class connects to nothing.
class ConnectionAdaptor : public Component {
public:
    using Done = std::function<void(bool)>;
    using Found = std::function<void(bool, const std::vector<std::string>& serverIDs)>;
    using HostedPrivately = std::function<void(bool, const std::string& code)>;
    using ConnectionCallback = std::function<void(const std::string& connection)>;
    using Received = std::function<void(const std::string& connection, const std::string& text)>;

    virtual void Find(Found /*done*/) {}
    virtual void Host(Done /*done*/) {}
    virtual void HostPrivate(HostedPrivately /*done*/) {}
    virtual void Join(const std::string& /*serverID*/, Done /*done*/) {}
    virtual void JoinPrivate(const std::string& /*code*/, Done /*done*/) {}
    virtual void Send(const std::string& /*text*/, Done /*done*/) {}
    virtual void SendTo(const std::string& /*text*/, const std::string& /*connection*/, Done /*done*/) {}
    virtual void Relay(const std::string& /*text*/, const std::string& /*butTo*/, Done /*done*/) {}
    virtual void SetOpen(bool /*open*/) {}
    virtual void Disconnect() {}
    virtual void DisconnectClient(const std::string& /*connection*/) {}

    Received OnReceive;
    ConnectionCallback OnClientConnected, OnClientDisconnected;  // on the host
    ConnectionCallback OnDisconnectedFromServer;                 // on a client
    bool b_isHost = false, b_isDiscoverable = false, b_isPrivate = false;
    std::string s_privateRoomID;

    // Call before hosting or joining.
    void Init(Received receive, ConnectionCallback clientConnected, ConnectionCallback clientDisconnected,
              ConnectionCallback serverDisconnected) {
        OnReceive = std::move(receive);
        OnClientConnected = std::move(clientConnected);
        OnClientDisconnected = std::move(clientDisconnected);
        OnDisconnectedFromServer = std::move(serverDisconnected);
    }
    void d_debug() {}
};
