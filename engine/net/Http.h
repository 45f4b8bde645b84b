#pragma once

#include "engine/base/Tracked.h"
#include "engine/net/Purpose.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// HTTP requests, sent in the background. The result arrives on the main thread:
//
//   Http::Send(HttpRequest::Get(Purposes::TIME, address).Query("id", id), this, [this](const HttpCall& call) {
//       if (call.HasFailed()) return ShowOffline(call.Error());
//       Read(call.Text());
//   });
//   HttpCall call = Http::Send(HttpRequest::Get(purpose, address));   // or poll it each frame
//   co_await call;                                                   // or wait for it in a routine
//
// Each request finishes exactly once, in a later frame, whether it succeeds or fails. If the owner is gone, the
// callback isn't called. Only https is allowed, and plain http to this machine. A request whose purpose isn't allowed
// fails, also if that changes while it runs.

struct HttpRequest {
    static HttpRequest Get(const Purpose& purpose, std::string address);
    static HttpRequest Post(const Purpose& purpose, std::string address);  // a form, unless a body is set

    // Values are escaped here.
    HttpRequest& Query(std::string_view name, std::string_view value);
    HttpRequest& Form(std::string_view name, std::string_view value);
    HttpRequest& Header(std::string_view name, std::string_view value);
    HttpRequest& Json(std::string body);
    HttpRequest& Body(std::string bytes, std::string_view type = "application/octet-stream");
    HttpRequest& Timeout(double seconds);
    HttpRequest& MaxBytes(size_t bytes);
    HttpRequest& AllowLocalNetwork();  // also allows plain http to private IP addresses, for a server at home
    HttpRequest& NoRedirects();        // doesn't follow redirects
    HttpRequest& Quietly();            // doesn't log failures, for requests that are repeated often

    const Purpose& m_purpose;
    std::string s_address, s_query, s_body;
    std::vector<std::string> l_headers;
    bool b_isPost = false, b_isQuiet = false, b_allowsLocalNetwork = false, b_followsRedirects = true;
    double d_timeoutSeconds = 15;
    size_t i_maxBytes = 8u << 20;

private:
    HttpRequest(const Purpose& purpose, std::string address) : m_purpose(purpose), s_address(std::move(address)) {}
};

// The kind of failure, for decisions in code. HttpCall::Error has the message.
enum class HttpFault {
    None,
    NotSent,  // no network, insecure address, or the purpose isn't allowed
    ConnectionRefused,
    Lost,            // timeout or incomplete response
    TooLarge,        // the response exceeds the limit
    RefusedByStatus  // status 400 or above
};

// A request and its response. Copies refer to the same request.
class HttpCall {
public:
    bool IsDone() const;
    // No response, or a status of 400 and above. Error() has a message.
    bool HasFailed() const { return Fault() != HttpFault::None; }
    HttpFault Fault() const;
    const std::string& Error() const;
    // The purpose isn't allowed, or no longer. Nobody needs to be notified.
    bool WasDisallowed() const;
    int Status() const;               // 0 without a response
    const std::string& Text() const;  // the response body, empty until done
    float Progress() const;           // 0 to 1, if the length of the response is known
    // Cancels the request. The callback won't be called.
    void Cancel();

    struct State;

private:
    friend class Http;
    std::shared_ptr<State> m_state;
};

enum class Reachability { None, Carrier, LocalNetwork };

class Http {
public:
    using Listener = std::function<void(const HttpCall&)>;

    static HttpCall Send(HttpRequest request);
    static HttpCall Send(HttpRequest request, const Tracked* owner, Listener listener);

    // Whether this machine has a network connection.
    static Reachability GetReachability();
    // Overrides the result above; nothing restores the system's answer. Without a connection every request fails
    // immediately.
    static void SetReachability(std::optional<Reachability> told);

    static bool IsForcedOffline();  // overridden to "no connection", which applies to this machine too

    // Called only by Frame.
    static void RunCallbacks();
    // Cancels all pending requests.
    static void Stop();

    static std::string Escape(std::string_view text);
};
