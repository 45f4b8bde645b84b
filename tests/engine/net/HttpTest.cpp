#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "tests/support/AnyPurpose.h"
#include "tests/support/LoopbackServer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {

// Polls until all calls are done, for at most 20 s, which is longer than any timeout used here.
void WaitFor(const std::vector<HttpCall>& calls) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (std::chrono::steady_clock::now() < end) {
        Http::RunCallbacks();
        if (std::all_of(calls.begin(), calls.end(), [](const HttpCall& call) { return call.IsDone(); })) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

std::string PathOf(const std::string& request) {
    const size_t start = request.find(' ') + 1;
    return request.substr(start, request.find(' ', start) - start);
}

// Echoes the request, or misbehaves according to its path.
std::string Answer(const std::string& request) {
    const std::string path = PathOf(request);
    if (path == "/silent") return LoopbackServer::NO_RESPONSE;
    if (path == "/huge") return LoopbackServer::Ok(std::string(20u << 20, 'x'));
    if (path == "/half") return "HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nonly this";
    if (path == "/nonsense") return "good morning\r\n\r\n";
    if (path == "/closed") return "";
    if (path == "/missing") return "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone";
    if (path == "/round") return "HTTP/1.1 302 Found\r\nLocation: /round\r\nContent-Length: 0\r\n\r\n";
    if (path == "/moved") return "HTTP/1.1 302 Found\r\nLocation: /there\r\nContent-Length: 0\r\n\r\n";
    if (path == "/away") return "HTTP/1.1 302 Found\r\nLocation: http://192.0.2.1/\r\nContent-Length: 0\r\n\r\n";
    return LoopbackServer::Ok(request);
}

TEST(Http, SendsQueryFormHeadersAndBodies) {
    LoopbackServer server(Answer);
    const HttpCall get = Http::Send(HttpRequest::Get(ANY_PURPOSE, server.Address("/a?x=1")).Query("na me", "a&b=c ü"));
    const HttpCall form = Http::Send(HttpRequest::Post(ANY_PURPOSE, server.Address()).Form("k", "1+1").Form("l", ""));
    const HttpCall json = Http::Send(
        HttpRequest::Post(ANY_PURPOSE, server.Address()).Json("{\"a\":1}").Header("X-Key", "one\r\nX-Injected: two"));
    const HttpCall moved = Http::Send(HttpRequest::Get(ANY_PURPOSE, server.Address("/moved")));
    EXPECT_FALSE(get.IsDone());  // never completes within Send
    WaitFor({get, form, json, moved});

    EXPECT_STRCASEEQ(PathOf(get.Text()).c_str(), "/a?x=1&na%20me=a%26b%3Dc%20%C3%BC");  // older curl: lower case
    EXPECT_TRUE(form.Text().ends_with("\r\n\r\nk=1%2B1&l="));
    EXPECT_NE(form.Text().find("application/x-www-form-urlencoded"), std::string::npos);
    EXPECT_TRUE(json.Text().ends_with("\r\n\r\n{\"a\":1}"));
    EXPECT_NE(json.Text().find("Content-Type: application/json\r\n"), std::string::npos);
    EXPECT_EQ(json.Text().find("\r\nX-Injected"), std::string::npos);
    EXPECT_EQ(PathOf(moved.Text()), "/there");
    EXPECT_EQ(get.Status(), 200);
    EXPECT_EQ(get.Progress(), 1);
}

TEST(Http, EveryFailureIsReportedExactlyOnce) {
    LoopbackServer server(Answer);
    std::vector<std::string> addresses = {"http://example.com/", "file:///etc/passwd", "", "https://"};
    for (const char* path : {"/silent", "/huge", "/half", "/nonsense", "/closed", "/missing", "/round", "/away"}) {
        addresses.push_back(server.Address(path));
    }
    std::map<std::string, int> told;
    std::vector<HttpCall> calls;
    Tracked owner;
    for (const std::string& address : addresses) {
        calls.push_back(
            Http::Send(HttpRequest::Get(ANY_PURPOSE, address).Timeout(address.ends_with("/missing") ? 15 : 1), &owner,
                       [&told, address](const HttpCall& call) {
                           EXPECT_TRUE(call.HasFailed()) << address;
                           EXPECT_EQ(call.Text(), address.ends_with("/missing") ? "gone" : "") << address;
                           ++told[address];
                       }));
    }
    EXPECT_TRUE(told.empty());
    WaitFor(calls);
    for (int i = 0; i < 10; ++i) Http::RunCallbacks();
    for (const std::string& address : addresses) EXPECT_EQ(told[address], 1) << address;
}

TEST(Http, NoCallbackAfterCancellingOrDestroyingTheOwner) {
    LoopbackServer server(Answer);
    int told = 0;
    auto owner = std::make_unique<Tracked>();
    const auto count = [&told](const HttpCall&) { ++told; };
    const HttpCall orphan = Http::Send(HttpRequest::Get(ANY_PURPOSE, server.Address()), owner.get(), count);
    HttpCall cancelled = Http::Send(HttpRequest::Get(ANY_PURPOSE, server.Address()), nullptr, count);
    cancelled.Cancel();
    owner.reset();
    const HttpCall last = Http::Send(HttpRequest::Get(ANY_PURPOSE, server.Address()), nullptr, count);
    WaitFor({orphan, last});
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(cancelled.IsDone());
}

TEST(Http, LogsNeitherQueryNorBody) {
    LoopbackServer server(Answer);
    const HttpCall call = Http::Send(
        HttpRequest::Post(ANY_PURPOSE, server.Address("/missing")).Query("key", "s3cret").Form("word", "s3cret"));
    WaitFor({call});
    // A 404 is an ordinary response. Only failed requests are logged.
    EXPECT_FALSE(call.HasFailed());
    const HttpCall failed = Http::Send(HttpRequest::Get(ANY_PURPOSE, "http://example.com/path?key=s3cret"));
    WaitFor({failed});
    EXPECT_NE(Log::LastText().find("example.com/path"), std::string::npos);
    EXPECT_EQ(Log::LastText().find("s3cret"), std::string::npos);
}

TEST(Http, OfflineFailsAtOnceButNotInsideTheCall) {
    Http::SetReachability(Reachability::None);
    const HttpCall call = Http::Send(HttpRequest::Get(ANY_PURPOSE, "https://example.com/"));
    EXPECT_FALSE(call.IsDone());
    Http::RunCallbacks();
    EXPECT_TRUE(call.HasFailed());
    EXPECT_EQ(Http::GetReachability(), Reachability::None);
    Http::SetReachability(std::nullopt);
}

}  // namespace
