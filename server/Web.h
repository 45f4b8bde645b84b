#pragma once

#include "server/RateLimiter.h"
#include "server/Task.h"

#include <functional>
#include <memory>
#include <string>

// An HTTP request and its response, between the listener and the handler of a path.
struct WebRequest {
    std::string s_path;  // without the query
    std::string s_body;
    bool b_isPost = false;
    std::shared_ptr<RateLimiter::Client> m_client;  // its connection
};

struct WebAnswer {
    int i_status = 200;
    std::string s_body;        // JSON
    bool b_isDelayed = false;  // sent after a second, to slow down clients that exceed a limit
};

// An exception becomes status 500 and a log line.
using WebHandler = std::function<Task<WebAnswer>(WebRequest)>;
