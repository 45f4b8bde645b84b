#pragma once

#include <string>

// A parsed URL.
//   const WebAddress address("wss://a.example/rooms");
//   address.s_host                                      "a.example"
//   address.i_port                                      443
struct WebAddress {
    bool b_isValid = false;
    std::string s_scheme;  // "https", "ws"...
    std::string s_host;    // without the brackets of "[::1]"
    int i_port = 0;        // the default port of the scheme if not specified
    std::string s_path;    // at least "/"
    std::string s_query;
    std::string s_url;

    explicit WebAddress(const std::string& text, const std::string& furtherQuery = {});

    bool IsSecure() const { return s_scheme == "https" || s_scheme == "wss"; }
    std::string Authority() const;  // host and port, as in the Host header
};
