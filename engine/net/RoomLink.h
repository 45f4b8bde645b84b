#pragma once

#include "engine/net/RoomSocket.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <map>
#include <string>

// A socket with requests: each has a number, which comes back with the response.
class RoomLink : public RoomSocket {
public:
    using Json = nlohmann::json;
    using ResponseHandler = std::function<void(const Json&)>;

    explicit RoomLink(std::string address) : RoomSocket(address), s_address(std::move(address)) {}

    const std::string s_address;
    int i_protocol = 0;  // the one that the server has accepted
    std::function<void()> a_opened;
    bool b_isInvalid = false;  // after an invalid message, nothing more is read

    void SendRequest(const char* what, Json request, ResponseHandler done) {
        request["id"] = ++i_lastID;
        d_pending[i_lastID] = std::move(done);
        Notify(what, std::move(request));
    }
    // Sends without expecting a response.
    void Notify(const char* what, Json message) {
        message["ask"] = what;
        Send(message.dump(-1, ' ', false, Json::error_handler_t::replace), false);
    }
    void HandleResponse(const Json& response) {
        const auto found = d_pending.find(response.at("id").get<int>());
        if (found == d_pending.end()) return;
        const ResponseHandler done = std::move(found->second);
        d_pending.erase(found);
        done(response);
    }

    void SetMessageTime(double time) { d_messageTime = time; }
    double MessageTime() const { return d_messageTime; }  // of the message being processed

private:
    std::map<int, ResponseHandler> d_pending;
    int i_lastID = 0;
    double d_messageTime = 0;
};
