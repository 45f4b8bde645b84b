#include "engine/net/Http.h"

#include "engine/base/AddressScope.h"
#include "engine/base/Log.h"
#include "engine/net/HttpWorker.h"
#include "engine/net/WebAddress.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

namespace {

std::unique_ptr<HttpWorker> m_worker;
// Requests that were never sent, and pending callbacks: their captures must be destroyed on this thread.
std::vector<HttpWorker::Call> l_refused, l_running;
std::optional<Reachability> m_forcedReachability;

void AppendPair(std::string& list, std::string_view name, std::string_view value) {
    if (!list.empty()) list += '&';
    list += Http::Escape(name) + '=' + Http::Escape(value);
}

bool IsAddressAllowed(const WebAddress& address, bool alsoNear) {
    if (!address.b_isValid) return false;
    if (address.s_scheme == "https") return true;
    if (address.s_scheme != "http") return false;
    const AddressScope scope = ScopeOf(address.s_host);
    return scope == AddressScope::ThisMachine || (alsoNear && scope == AddressScope::LocalNetwork);
}

void Stop(HttpCall::State& state) {
    state.b_isStopped = true;
    Log::Info("http: {}: stopped, since '{}' may not go now", state.s_name, state.m_request.m_purpose.s_name);
}

// The purpose may no longer be allowed.
void StopDisallowed() {
    for (const HttpWorker::Call& call : l_running) {
        if (!call->b_isStopped && !call->b_isCancelled && !call->m_request.m_purpose.a_isAllowed()) Stop(*call);
    }
}

void Complete(const HttpCall& call, HttpCall::State& state) {
    if (state.b_isCancelled) return;
    if (state.b_isStopped) {
        state.Fail(HttpFault::NotSent, "It may not go now");
        state.s_text.clear();
        state.i_status = 0;
    }
    state.b_isDone = true;
    state.f_progress = 1;
    const bool isNews = !state.m_request.b_isQuiet && !state.b_isStopped;
    if (!state.s_error.empty() && isNews) Log::Warning("http: {}: {}", state.s_name, state.s_error);
    const Http::Listener listener = std::exchange(state.m_listener, nullptr);
    if (!listener || (state.b_hasOwner && !state.m_owner)) return;
    try {
        listener(call);
    } catch (const std::exception& error) {
        Log::Error("http: {}: the listener failed: {}", state.s_name, error.what());
    }
}

}  // namespace

HttpRequest HttpRequest::Get(const Purpose& purpose, std::string address) { return {purpose, std::move(address)}; }

HttpRequest HttpRequest::Post(const Purpose& purpose, std::string address) {
    HttpRequest request = Get(purpose, std::move(address));
    request.b_isPost = true;
    return request;
}

HttpRequest& HttpRequest::Query(std::string_view name, std::string_view value) {
    AppendPair(s_query, name, value);
    return *this;
}

HttpRequest& HttpRequest::Form(std::string_view name, std::string_view value) {
    AppendPair(s_body, name, value);
    return *this;
}

HttpRequest& HttpRequest::Header(std::string_view name, std::string_view value) {
    std::string line = fmt::format("{}: {}", name, value);
    std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });  // prevents header injection
    l_headers.push_back(std::move(line));
    return *this;
}

HttpRequest& HttpRequest::Json(std::string body) { return Body(std::move(body), "application/json"); }

HttpRequest& HttpRequest::Body(std::string bytes, std::string_view type) {
    s_body = std::move(bytes);
    return Header("Content-Type", type);
}

HttpRequest& HttpRequest::Timeout(double seconds) {
    d_timeoutSeconds = seconds;
    return *this;
}

HttpRequest& HttpRequest::MaxBytes(size_t bytes) {
    i_maxBytes = bytes;
    return *this;
}

HttpRequest& HttpRequest::AllowLocalNetwork() {
    b_allowsLocalNetwork = true;
    return *this;
}

HttpRequest& HttpRequest::NoRedirects() {
    b_followsRedirects = false;
    return *this;
}

HttpRequest& HttpRequest::Quietly() {
    b_isQuiet = true;
    return *this;
}

bool HttpCall::IsDone() const { return m_state && m_state->b_isDone; }
HttpFault HttpCall::Fault() const { return IsDone() ? m_state->m_fault : HttpFault::None; }
int HttpCall::Status() const { return IsDone() ? m_state->i_status : 0; }
bool HttpCall::WasDisallowed() const { return IsDone() && m_state->b_isStopped; }
float HttpCall::Progress() const { return m_state ? m_state->f_progress.load() : 0; }

const std::string& HttpCall::Error() const {
    static const std::string none;
    return IsDone() ? m_state->s_error : none;
}

const std::string& HttpCall::Text() const {
    static const std::string none;
    return IsDone() ? m_state->s_text : none;
}

void HttpCall::Cancel() {
    if (!m_state || m_state->b_isDone) return;
    m_state->b_isCancelled = true;
    m_state->m_listener = nullptr;
}

HttpCall Http::Send(HttpRequest request) { return Send(std::move(request), nullptr, nullptr); }

HttpCall Http::Send(HttpRequest request, const Tracked* owner, Listener listener) {
    HttpCall call;
    call.m_state = std::make_shared<HttpCall::State>(std::move(request));
    HttpCall::State& state = *call.m_state;
    state.b_hasOwner = owner != nullptr;
    state.m_owner = owner;
    state.m_listener = std::move(listener);

    const WebAddress address(state.m_request.s_address, state.m_request.s_query);
    state.s_name = fmt::format("{} {}{}", state.m_request.b_isPost ? "POST" : "GET", address.s_host, address.s_path);
    if (IsForcedOffline()) state.Fail(HttpFault::NotSent, "There is no network");
    if (!IsAddressAllowed(address, state.m_request.b_allowsLocalNetwork)) {
        state.Fail(HttpFault::NotSent, "The address is not a secure one");
    }
    if (!state.m_request.m_purpose.a_isAllowed()) ::Stop(state);
    if (state.m_fault != HttpFault::None || state.b_isStopped) {
        l_refused.push_back(call.m_state);
        return call;
    }
    state.m_request.s_address = address.s_url;
    if (!m_worker) m_worker = std::make_unique<HttpWorker>();
    l_running.push_back(call.m_state);
    m_worker->Send(call.m_state);
    return call;
}

Reachability Http::GetReachability() {
    if (m_forcedReachability) return *m_forcedReachability;
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return Reachability::None;
    bool hasWayOut = false;
    for (const ifaddrs* entry = list; entry; entry = entry->ifa_next) {
        if (!entry->ifa_addr || !(entry->ifa_flags & IFF_UP) || (entry->ifa_flags & IFF_LOOPBACK)) continue;
        const int family = entry->ifa_addr->sa_family;
        if (family == AF_INET) hasWayOut = true;
        if (family == AF_INET6) {
            const auto* address = reinterpret_cast<const sockaddr_in6*>(entry->ifa_addr);
            hasWayOut |= !IN6_IS_ADDR_LINKLOCAL(&address->sin6_addr);
        }
    }
    freeifaddrs(list);
    return hasWayOut ? Reachability::LocalNetwork : Reachability::None;
}

void Http::SetReachability(std::optional<Reachability> told) { m_forcedReachability = told; }
bool Http::IsForcedOffline() { return m_forcedReachability == Reachability::None; }

void Http::RunCallbacks() {
    if (l_refused.empty() && l_running.empty()) return;
    StopDisallowed();
    std::vector<HttpWorker::Call> finished = std::exchange(l_refused, {});
    if (m_worker) {
        for (HttpWorker::Call& state : m_worker->TakeFinished()) finished.push_back(std::move(state));
    }
    for (const HttpWorker::Call& state : finished) {
        std::erase(l_running, state);
        HttpCall call;
        call.m_state = state;
        Complete(call, *state);
    }
}

void Http::Stop() {
    m_worker.reset();
    l_refused.clear();
    l_running.clear();
}

std::string Http::Escape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                             c == '_' || c == '.' || c == '~';
        if (isPlain) {
            escaped += c;
        } else {
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
        }
    }
    return escaped;
}
