#include "engine/net/HttpWorker.h"

#include "engine/base/AddressScope.h"

#include <curl/curl.h>
#include <sys/socket.h>

#include <algorithm>

namespace {

constexpr long MAX_REDIRECTS = 5;

}  // namespace

struct HttpWorker::Transfer {
    Call m_call;
    CURL* m_easy = curl_easy_init();
    curl_slist* m_headers = nullptr;
    bool b_isTooLarge = false;

    explicit Transfer(Call call) : m_call(std::move(call)) {}
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer() {
        curl_easy_cleanup(m_easy);
        curl_slist_free_all(m_headers);
    }

    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(m_easy, option, value);
    }

    void Prepare(CURLSH* sessions) {
        const HttpRequest& request = m_call->m_request;
        const bool isSecure = request.s_address.starts_with("https:");
        Set(CURLOPT_URL, request.s_address.c_str());
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_SHARE, sessions);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // a hanging name lookup must not delay the exit
        Set(CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>(std::min(request.d_timeoutSeconds, 3600.0) * 1000)));
        Set(CURLOPT_ACCEPT_ENCODING, "");
        Set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");

        // Redirects may not lead from https to http, nor from http to another machine.
        Set(CURLOPT_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, request.b_followsRedirects ? 1L : 0L);
        Set(CURLOPT_MAXREDIRS, MAX_REDIRECTS);
        Set(CURLOPT_OPENSOCKETFUNCTION, &Transfer::OpenSocket);
        Set(CURLOPT_OPENSOCKETDATA, this);

        for (const std::string& header : request.l_headers) {
            m_headers = curl_slist_append(m_headers, header.c_str());
        }
        m_headers = curl_slist_append(m_headers, "Expect:");  // no extra round trip before a large body
        Set(CURLOPT_HTTPHEADER, m_headers);
        if (request.b_isPost) {
            Set(CURLOPT_POST, 1L);
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.s_body.size()));
            Set(CURLOPT_POSTFIELDS, request.s_body.data());
        }

        Set(CURLOPT_WRITEFUNCTION, &Transfer::Write);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_NOPROGRESS, 0L);
        Set(CURLOPT_XFERINFOFUNCTION, &Transfer::Progress);
        Set(CURLOPT_XFERINFODATA, this);
    }

    // Called before each connection, also after redirects.
    static curl_socket_t OpenSocket(void* self, curlsocktype, curl_sockaddr* peer) {
        const auto* transfer = static_cast<Transfer*>(self);
        const char* url = nullptr;
        curl_easy_getinfo(transfer->m_easy, CURLINFO_EFFECTIVE_URL, &url);
        const bool isSecure = url && curl_strnequal(url, "https:", 6);
        const AddressScope farthest =
            transfer->m_call->m_request.b_allowsLocalNetwork ? AddressScope::LocalNetwork : AddressScope::ThisMachine;
        if (!isSecure && ScopeOf(peer->addr) > farthest) return CURL_SOCKET_BAD;
        return socket(peer->family, peer->socktype | SOCK_CLOEXEC, peer->protocol);
    }

    static size_t Write(char* bytes, size_t size, size_t count, void* data) {
        auto* self = static_cast<Transfer*>(data);
        std::string& text = self->m_call->s_text;
        if (text.size() + size * count > self->m_call->m_request.i_maxBytes) {
            self->b_isTooLarge = true;
            return 0;
        }
        text.append(bytes, size * count);
        return size * count;
    }

    static int Progress(void* data, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
        HttpCall::State& call = *static_cast<Transfer*>(data)->m_call;
        if (total > 0) call.f_progress = static_cast<float>(now) / static_cast<float>(total);
        return call.b_isCancelled || call.b_isStopped ? 1 : 0;
    }

    void SetResult(CURLcode code) {
        long status = 0;
        curl_easy_getinfo(m_easy, CURLINFO_RESPONSE_CODE, &status);
        if (b_isTooLarge) {
            m_call->Fail(HttpFault::TooLarge, "The answer is too large");
        } else if (code != CURLE_OK) {
            const bool isNobodyThere = code == CURLE_COULDNT_CONNECT;
            m_call->Fail(isNobodyThere ? HttpFault::ConnectionRefused : HttpFault::Lost, curl_easy_strerror(code));
        } else {
            m_call->i_status = static_cast<int>(status);
            if (status >= 400) m_call->Fail(HttpFault::RefusedByStatus, fmt::format("The server answered {}", status));
            return;
        }
        m_call->s_text.clear();  // discard an incomplete response
    }
};

HttpWorker::HttpWorker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_multi = curl_multi_init();
    m_tlsSessions = curl_share_init();
    curl_share_setopt(m_tlsSessions, CURLSHOPT_SHARE, CURL_LOCK_DATA_SSL_SESSION);  // one thread uses it, without locks
    m_thread = std::thread([this] { Run(); });
}

HttpWorker::~HttpWorker() {
    b_isStopping = true;
    curl_multi_wakeup(m_multi);
    m_thread.join();
    for (const auto& transfer : l_transfers) curl_multi_remove_handle(m_multi, transfer->m_easy);
    l_transfers.clear();
    curl_multi_cleanup(m_multi);
    curl_share_cleanup(m_tlsSessions);
}

void HttpWorker::Send(Call call) {
    {
        std::lock_guard lock(m_lock);
        l_waiting.push_back(std::move(call));
    }
    curl_multi_wakeup(m_multi);
}

std::vector<HttpWorker::Call> HttpWorker::TakeFinished() {
    if (!b_hasFinishedCalls) return {};
    std::lock_guard lock(m_lock);
    b_hasFinishedCalls = false;
    return std::exchange(l_finished, {});
}

void HttpWorker::Run() {
    while (!b_isStopping) {
        std::vector<Call> waiting;
        {
            std::lock_guard lock(m_lock);
            waiting.swap(l_waiting);
        }
        for (Call& call : waiting) Begin(std::move(call));

        int running = 0;
        curl_multi_perform(m_multi, &running);
        FinishTransfers();
        curl_multi_poll(m_multi, nullptr, 0, 1000, nullptr);
    }
}

void HttpWorker::Begin(Call call) {
    auto transfer = std::make_unique<Transfer>(std::move(call));
    transfer->Prepare(m_tlsSessions);
    curl_multi_add_handle(m_multi, transfer->m_easy);
    l_transfers.push_back(std::move(transfer));
}

void HttpWorker::FinishTransfers() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        const CURLcode code = message->data.result;
        CURL* easy = message->easy_handle;
        auto found = std::find_if(l_transfers.begin(), l_transfers.end(),
                                  [easy](const auto& transfer) { return transfer->m_easy == easy; });
        (*found)->SetResult(code);
        curl_multi_remove_handle(m_multi, easy);
        Finish((*found)->m_call);
        l_transfers.erase(found);
    }
}

void HttpWorker::Finish(Call call) {
    std::lock_guard lock(m_lock);
    l_finished.push_back(std::move(call));
    b_hasFinishedCalls = true;
}
