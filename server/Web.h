#pragma once

#include "server/Task.h"

#include <functional>
#include <string>

// What the listener hands to whoever serves a part of its addresses, and what comes back.
struct WebRequest {
    std::string s_path;  // without the query
    std::string s_body;
    std::string s_from;  // the caller's numeric address
    bool b_isPost = false;
};

struct WebAnswer {
    int i_status = 200;
    std::string s_body;  // JSON
};

// One that throws becomes status 500 and a line of log.
using WebHandler = std::function<Task<WebAnswer>(WebRequest)>;
