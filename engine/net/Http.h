#pragma once

#include "engine/base/Tracked.h"
#include "engine/net/Errand.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Web requests, sent in the background and answered on the main thread:
//
//   Http::Send(HttpRequest::Get(Errands::TIME, address).Query("id", id), this, [this](const HttpCall& call) {
//       if (call.HasFailed()) return ShowOffline(call.Error());
//       Read(call.Text());
//   });
//   HttpCall call = Http::Send(HttpRequest::Get(errand, address));   // or asked each frame
//   co_await call;                                                   // or waited for by a routine
//
// Each request ends exactly once, in the answers' step of a later frame, whatever goes wrong; when its
// owner is gone, nobody is told. Only https, and plain http to this machine itself. What its errand doesn't allow
// fails at once, or as soon as that changes.

struct HttpRequest {
    static HttpRequest Get(const Errand& errand, std::string address);
    static HttpRequest Post(const Errand& errand, std::string address);  // a form, unless a body is given

    // Escaped here: give the plain values.
    HttpRequest& Query(std::string_view name, std::string_view value);
    HttpRequest& Form(std::string_view name, std::string_view value);
    HttpRequest& Header(std::string_view name, std::string_view value);
    HttpRequest& Json(std::string body);
    HttpRequest& Body(std::string bytes, std::string_view type = "application/octet-stream");
    HttpRequest& Within(double seconds);
    HttpRequest& AtMost(size_t bytes);
    HttpRequest& AlsoNear();  // plain http to private addresses in digits too: a server at home
    HttpRequest& Directly();  // an answer that leads elsewhere is taken as it is
    HttpRequest& Quietly();   // a failure is no line of log: for what is tried again and again

    const Errand& m_errand;
    std::string s_address, s_query, s_body;
    std::vector<std::string> l_headers;
    bool b_isPost = false, b_isQuiet = false, b_mayBeNear = false, b_mayBeLed = true;
    double d_seconds = 15;
    size_t i_mostBytes = 8u << 20;

private:
    HttpRequest(const Errand& errand, std::string address) : m_errand(errand), s_address(std::move(address)) {}
};

// What went wrong, for those who decide by it; words for people stand in HttpCall::Error.
enum class HttpFault {
    None,
    NotSent,         // no network, no secure address, or its errand may not go
    NobodyListens,   // there is no such server, or it has ended
    Lost,            // no answer in time, or half of one
    TooLarge,        // more than was asked for at most
    RefusedByStatus  // an answer, with status 400 or above
};

// One request on its way and its answer; copies speak of the same one.
class HttpCall {
public:
    bool IsDone() const;
    // No answer, or one that says so (status 400 and above): then there is an error text.
    bool HasFailed() const { return Fault() != HttpFault::None; }
    HttpFault Fault() const;
    const std::string& Error() const;
    // Its errand didn't allow it, or no longer does: a failure that nobody need hear of.
    bool WasStopped() const;
    int Status() const;               // 0 without an answer
    const std::string& Text() const;  // the body's bytes, empty until done
    float Progress() const;           // 0 to 1, of the answer's known length
    // Nobody will be told, and it is never done.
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

    // Whether there is a way out of this machine at all.
    static Reachability GetReachability();
    // What it answers from now on; none: as the machine says. Without reachability nothing is sent, and every
    // request fails at once.
    static void SetReachability(std::optional<Reachability> told);

    static bool IsShut();  // told that there is none: this machine isn't asked either

    // Called by the frame alone.
    static void TakeAnswers();
    // Drops what is still on its way.
    static void Stop();

    static std::string Escape(std::string_view text);
};
