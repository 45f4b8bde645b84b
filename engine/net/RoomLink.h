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

    using RoomSocket::RoomSocket;

    std::function<void()> a_opened;

    void SendRequest(const char* what, Json question, ResponseHandler done) {
        question["id"] = ++i_lastID;
        d_asked[i_lastID] = std::move(done);
        Notify(what, std::move(question));
    }
    // Sends without expecting a response.
    void Notify(const char* what, Json order) {
        order["ask"] = what;
        Send(order.dump(-1, ' ', false, Json::error_handler_t::replace), false);
    }
    void HandleResponse(const Json& answer) {
        const auto found = d_asked.find(answer.at("id").get<int>());
        if (found == d_asked.end()) return;
        const ResponseHandler done = std::move(found->second);
        d_asked.erase(found);
        done(answer);
    }

    void SetMessageTime(double time) { d_arrival = time; }
    double MessageTime() const { return d_arrival; }  // of the message being processed

private:
    std::map<int, ResponseHandler> d_asked;
    int i_lastID = 0;
    double d_arrival = 0;
};
