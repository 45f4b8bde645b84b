/*
 * Turns requests to host, join or recover a match into asynchronous calls of the match service. A
 * request stores its callback in an _a_ field, waits if a match is just being left, and then goes
 * through Create or Enter, which pass the reply to a response handler. Rehost, Rejoin and
 * Reconnect leave the current match first by way of Drop. Requests that arrive meanwhile collect
 * in l_afterDrop, and FinishDrop runs them in order.
 */
#include "game/older/transport/MatchmakerConnection.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/older/transport/RoomMatchService.h"

REGISTER_COMPONENT(MatchmakerConnection);

namespace {

constexpr double BETWEEN_TRIES = 0.4;  // seconds; gives the other client time to create the match

// Picks a random element. The list must not be empty, which both callers check first; the upper
// bound given to Int has to be exclusive for the index to stay in range.
template <class List>
const auto& Any(const List& list) {
    return list[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(list.size())))];
}

}  // namespace

void MatchmakerConnection::ReconnectInfo::Bind(Binder& binder) {
    FIELD(b_isHost);
    // Field works on this local copy, so a value that it writes reaches netID only through the
    // assignment afterwards.
    auto id = static_cast<int64_t>(netID);  // same bits, because field lists have no unsigned 64-bit type
    binder.Field("netID", id);
    netID = static_cast<uint64_t>(id);
    FIELD(i_domain);
}

void MatchmakerConnection::Bind(Binder& binder) {
    ConnectionAdaptor::Bind(binder);
    FIELD(reconnectInfo);
    FIELD(b_isHost, {.readOnly = true});
    FIELD(s_privateRoomID, {.readOnly = true});
    FIELD(m_ConnectionIds, {.readOnly = true});
    FIELD(m_LastReceivedMessage, {.readOnly = true});
    binder.Method("Disconnect", this, &MatchmakerConnection::Disconnect);
    binder.Method("SetOpen", this, &MatchmakerConnection::SetOpen);
    binder.Method("d_debug", this, &MatchmakerConnection::d_debug);
    binder.Method("d_debug2", this, &MatchmakerConnection::d_debug2);
    binder.Method("d_state", this, &MatchmakerConnection::d_state);
    binder.Method("d_host", this, &MatchmakerConnection::d_host);
    binder.Method("d_join", this, &MatchmakerConnection::d_join);
    binder.Method("d_send", this, &MatchmakerConnection::d_send);
    binder.Method("d_sendTo", this, &MatchmakerConnection::d_sendTo);
    binder.Method("d_relay", this, &MatchmakerConnection::d_relay);
    binder.Method("d_rehost", this, &MatchmakerConnection::d_rehost);
    binder.Method("d_rejoin", this, &MatchmakerConnection::d_rejoin);
    binder.Method("d_reconnect", this, &MatchmakerConnection::d_reconnect);
}

void MatchmakerConnection::OnCreate() {
    Instance = this;
    // Keeps a service that was set with UseService before creation.
    if (!m_service) m_service = std::make_unique<RoomMatchService>();
}

void MatchmakerConnection::OnQuit() { m_service->Close(); }

void MatchmakerConnection::OnDestroy() {
    // A newer connection may have taken over Instance, and its entry must stay.
    if (Instance.Get() == this) Instance = nullptr;
}

void MatchmakerConnection::Log(const std::string& text) {
    // A listener replaces the normal log. The other branch needs the leading colons because this
    // method hides the global name.
    if (_a_log) return _a_log(text);
    ::Log::Info("matches: {}", text);
}

// --- finding

void MatchmakerConnection::Find(Found done, int domain, const std::string& filter) {
    // Static, so that the lambda can use it without a capture although std::min takes it by
    // reference.
    static constexpr size_t MAX_MATCHES = 1;
    m_service->List(filter, domain, [this, done](bool ok, const std::vector<IMatchService::Match>& matches) {
        if (!ok) return done(false, {});
        const size_t count = std::min(matches.size(), MAX_MATCHES);
        Log("Listed matches: " + std::to_string(count));
        // Replaced only after a successful listing; a failed one leaves the earlier matches in
        // place.
        d_matchInfos.clear();
        std::vector<std::string> ids;
        for (size_t i = 0; i < count; ++i) {
            // Callers get a local number, not the network id. With the counter at 4, the match is
            // stored under "4" and the next one gets "5"; Join looks the number up again.
            ids.push_back(std::to_string(i_lastNetworkID++));
            d_matchInfos[ids.back()] = matches[i];
        }
        done(true, ids);
    });
}

// The service reports success as an empty error text, which becomes the flag for the handler.
// Calls through a member pointer still dispatch virtually, so an override in a derived class is
// reached.
void MatchmakerConnection::Create(const std::string& name, int domain, ResponseHandler handler) {
    m_service->Create(name, domain, [this, handler](const std::string& error, const RelayAddress& relay) {
        (this->*handler)(error.empty(), error, relay);
    });
}

void MatchmakerConnection::Enter(uint64_t networkID, int domain, ResponseHandler handler) {
    m_service->Join(networkID, domain, [this, handler](const std::string& error, const RelayAddress& relay) {
        (this->*handler)(error.empty(), error, relay);
    });
}

// --- hosting

void MatchmakerConnection::Host(Done done) {
    _a_host = std::move(done);
    Log("Creating match");
    reconnectInfo.i_domain = k_domain;
    RunAfterDrop([this] { Create("public", k_domain, &MatchmakerConnection::OnMatchCreate); });
}

void MatchmakerConnection::HostPrivate(HostedPrivately done) {
    _a_hostPrivate = std::move(done);
    // Ten attempts to find a free code.
    RunAfterDrop([this] { HostPrivate(10); });
}

void MatchmakerConnection::HostPrivate(int tries) {
    constexpr int MAX_CODE = 100000;
    if (tries < 1) return ReportPrivateRoom(false, "0");
    // Starts at 1 because domain 0 is the public one. The code has at most five digits, as
    // JoinPrivate requires.
    const int code = Random::Shared().Int(1, MAX_CODE);
    m_service->List("private", code, [this, tries, code](bool ok, const auto& matches) {
        // A code already in use and a failed listing both cost one try, and the next try draws a
        // new code. At zero tries the request is reported as failed.
        if (!ok || !matches.empty()) return HostPrivate(tries - 1);
        Log("Creating private match: " + std::to_string(code));
        s_privateRoomID = std::to_string(code);
        reconnectInfo.i_domain = code;
        Create("private", code, &MatchmakerConnection::OnPrivateMatchCreate);
    });
}

// --- joining

void MatchmakerConnection::Join(const std::string& serverID, Done done) {
    Log("Joining public match");
    _a_join = std::move(done);
    const auto found = d_matchInfos.find(serverID);
    if (found == d_matchInfos.end()) return ReportResult(JoinType::Join, false);
    reconnectInfo.i_domain = k_domain;
    // The id is copied now, because a new listing may replace d_matchInfos before a waiting
    // request runs.
    RunAfterDrop([this, id = found->second.i_networkID] { Enter(id, k_domain, &MatchmakerConnection::OnMatchJoined); });
}

void MatchmakerConnection::JoinPrivate(const std::string& code, Done done) {
    Log("Joining private match");
    _a_join = std::move(done);
    int domain = 0;
    // Any other character makes the number negative, and further digits can't bring it back: "1a2"
    // gives 1, -1, -8. "00042" gives 42. Reading only five characters prevents an overflow; longer
    // codes are refused below, as is an empty one, which stays 0.
    for (const char digit : code.substr(0, 5)) domain = digit >= '0' && digit <= '9' ? domain * 10 + digit - '0' : -1;
    if (domain <= 0 || code.size() > 5) return ReportResult(JoinType::Join, false);
    const auto join = [this, domain](bool ok, const std::vector<IMatchService::Match>& matches) {
        if (!ok || matches.empty()) return ReportResult(JoinType::Join, false);
        reconnectInfo.i_domain = domain;
        Enter(Any(matches).i_networkID, domain, &MatchmakerConnection::OnMatchJoined);
    };
    // The service takes one request at a time, so even the search has to wait until the old match
    // has been left.
    RunAfterDrop([this, domain, join] { m_service->List("private", domain, join); });
}

// --- after a lost host

void MatchmakerConnection::Rehost(uint64_t id, Done done) {
    Drop([this, id, done] {
        _a_rehost = done;
        Log("Rehosting match: " + std::to_string(id));
        // The old id becomes the name of the new match, which is what SearchAndJoin looks for.
        Create(std::to_string(id), k_domain, &MatchmakerConnection::OnMatchRehost);
    });
}

void MatchmakerConnection::Rejoin(uint64_t id, Done done) { Rejoin(id, std::move(done), 10); }

void MatchmakerConnection::Rejoin(uint64_t id, Done done, int tries) {
    Drop([this, id, done, tries] {
        // Stored before the tries are checked, so that the final failure reaches the caller too.
        _a_rejoin = done;
        if (tries < 1) return ReportResult(JoinType::Rejoin, false);
        Log("Rejoining match: " + std::to_string(id));
        // A fruitless search comes back here with one try less. Starting with 10 tries, that makes
        // ten searches and 10 * 0.4 = 4 seconds of pauses before giving up.
        SearchAndJoin(id, &MatchmakerConnection::OnMatchRejoined,
                      [this, id, done, tries] { Rejoin(id, done, tries - 1); });
    });
}

void MatchmakerConnection::Reconnect(ReconnectInfo info, Done done, int tries) {
    Drop([this, info, done, tries] {
        _a_reconnect = done;
        if (tries < 1) return ReportResult(JoinType::Reconnect, false);
        Log("Reconnecting to match: " + std::to_string(info.netID));
        constexpr ResponseHandler handler = &MatchmakerConnection::OnMatchReconnected;
        // A client returns to the same match by its id, without a search. A previous host needs
        // the match that another client has created since, so it searches by name.
        if (!info.b_isHost) return Enter(info.netID, info.i_domain, handler);
        SearchAndJoin(info.netID, handler, [this, info, done, tries] { Reconnect(info, done, tries - 1); });
    });
}

// Another client has created the match again in the public domain, named after the old id.
void MatchmakerConnection::SearchAndJoin(uint64_t id, ResponseHandler handler, std::function<void()> again) {
    m_service->List(std::to_string(id), k_domain, [this, handler, again](bool ok, const auto& matches) {
        if (!ok || matches.empty()) {
            // A failed listing is treated like an empty one: wait, then let the caller decide by
            // its remaining tries. Unscaled, so the pause doesn't depend on the game speed.
            Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(BETWEEN_TRIES).AppendCallback(again);
            return;
        }
        reconnectInfo.i_domain = k_domain;
        Enter(Any(matches).i_networkID, k_domain, handler);
    });
}

// --- leaving

void MatchmakerConnection::RunAfterDrop(std::function<void()> request) {
    // Only waits for a departure in progress; unlike Drop, it doesn't start one.
    if (b_isDropping)
        l_afterDrop.push_back(std::move(request));
    else
        request();
}

// Leaves the current match, then runs the given step. A call during a departure only adds its step
// to the queue, so the service is asked once. Without a match, the step runs before this returns.
void MatchmakerConnection::Drop(std::function<void()> then) {
    if (then) l_afterDrop.push_back(std::move(then));
    if (b_isDropping) return;
    b_isDropping = true;
    if (!matchInfo) return FinishDrop();
    // The error is ignored: the local state is reset even if the service couldn't confirm the
    // departure.
    m_service->LeaveMatch([this](const std::string&) {
        Log("Connection has been dropped on matchmaker server");
        m_service->Close();
        m_HostId = -1;
        b_isHost = b_isDiscoverable = false;
        m_ConnectionIds.clear();
        matchInfo.reset();
        b_MatchCreated = b_MatchJoined = b_ConnectionEstablished = false;
        i_lastNetworkID = 0;
        // Last, because the waiting requests may set up a new match, which the resets above would
        // wipe out.
        FinishDrop();
    });
}

void MatchmakerConnection::FinishDrop() {
    // Cleared first, so that a request which calls Drop itself can finish instead of waiting for
    // this departure. The queue is swapped for an empty one, because such a request adds to it
    // during the loop.
    b_isDropping = false;
    for (const auto& request : std::exchange(l_afterDrop, {})) request();
}
