#pragma once

#include <string>

// An address of the web, taken apart.
//   const WebAddress address("wss://a.example/rooms");
//   address.s_host                                      "a.example"
//   address.i_port                                      443
struct WebAddress {
    bool b_isValid = false;
    std::string s_scheme;  // "https", "ws"...
    std::string s_host;    // without the brackets of "[::1]"
    int i_port = 0;        // the scheme's usual one when none is named
    std::string s_path;    // at least "/"
    std::string s_query;
    std::string s_whole;

    explicit WebAddress(const std::string& text, const std::string& furtherQuery = {});

    bool IsSecure() const { return s_scheme == "https" || s_scheme == "wss"; }
    std::string Authority() const;  // host and port, as a request names them
};
