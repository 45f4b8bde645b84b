#pragma once

#include "server/Network.h"
#include "server/Web.h"

#include <functional>
#include <memory>
#include <string>

class Connection;
class Loop;

// HTTP and WebSocket on one port. Requests of web pages (they bear an "Origin") are refused.
class Listener {
public:
    struct Options {
        std::string s_address = "127.0.0.1";  // "::" for all
        int i_port = 0;                       // 0: any free one
        std::string s_certificate, s_key;     // files; with them TLS alone is spoken
        Proxies m_proxies;
    };

    // Takes as many connections as the system allows; those beyond are told that it is full. Throws when the port can't
    // be had.
    Listener(Loop& loop, const Options& options);
    ~Listener();

    int Port() const;

    // All paths that begin so. The longest one counts.
    void Serve(std::string path, WebHandler handler);
    // Called with each WebSocket; sets what that one tells.
    void ServeSockets(std::string path, std::function<void(Connection&)> opened);

    int Count() const;     // open connections, of both kinds
    void StopAccepting();  // gives the port back; open connections go on

private:
    struct State;
    std::shared_ptr<State> m_state;
};
