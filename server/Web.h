#pragma once

#include "server/Task.h"

#include <functional>
#include <string>

// An HTTP request and its response, between the listener and the handler of a path.
struct WebRequest {
    std::string s_path;  // without the query
    std::string s_body;
    std::string s_from;  // the client's IP address
    bool b_isPost = false;
};

struct WebAnswer {
    int i_status = 200;
    std::string s_body;  // JSON
};

// An exception becomes status 500 and a log line.
using WebHandler = std::function<Task<WebAnswer>(WebRequest)>;
