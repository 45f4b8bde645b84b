#pragma once

#include "server/Network.h"
#include "server/Web.h"

#include <functional>
#include <memory>
#include <string>

class Connection;
class Loop;
class RateLimiter;

// HTTP and WebSocket on one port. Refuses requests from web pages (those with an "Origin" header).
class Listener {
public:
    struct Options {
        std::string s_address = "127.0.0.1";   // "::" for all
        int i_port = 0;                        // 0: any free one
        std::string s_certificateFile, s_key;  // with these files, only TLS connections are accepted
        Proxies m_proxies;
        bool b_onlyNear = false;  // refuses clients outside of this machine and its local networks
    };

    // Accepts as many connections as the system allows, shared between networks (ConnectionLimiter.h), and answers
    // further ones with status 503. Throws if the port can't be used.
    Listener(Loop& loop, RateLimiter& limiter, const Options& options);
    ~Listener();

    int Port() const;
    std::string Address() const;  // "http://127.0.0.1:PORT", or "http://[::]:PORT" for all network interfaces

    // Handles all paths with that prefix; the longest prefix wins.
    void Serve(std::string path, WebHandler handler);
    // `opened` is called for each new WebSocket, and sets its callbacks.
    void ServeSockets(std::string path, std::function<void(Connection&)> opened);

    void ReadCertificateAgain();  // after it was renewed
    void WarnAboutCertificate() const;
    const char* CertificateState() const;  // "none", "valid", "expires soon" or "expired"
    int Count() const;                     // open connections, of both kinds
    void StopAccepting();                  // closes the port; open connections continue

private:
    struct State;
    std::shared_ptr<State> m_state;
};
