#include "engine/net/WebAddress.h"

#include <curl/curl.h>

#include <memory>

WebAddress::WebAddress(const std::string& text, const std::string& furtherQuery) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    const auto get = [&url](CURLUPart part) -> std::string {
        char* found = nullptr;
        if (curl_url_get(url.get(), part, &found, CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) return {};
        const std::unique_ptr<char, decltype(&curl_free)> kept(found, &curl_free);
        return found;
    };
    if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) return;
    if (!furtherQuery.empty()) {
        const std::string present = get(CURLUPART_QUERY);
        const std::string query = present.empty() ? furtherQuery : present + '&' + furtherQuery;
        curl_url_set(url.get(), CURLUPART_QUERY, query.c_str(), 0);
    }
    s_scheme = get(CURLUPART_SCHEME);
    s_host = get(CURLUPART_HOST);
    if (s_host.starts_with('[')) s_host = s_host.substr(1, s_host.size() - 2);
    const std::string port = get(CURLUPART_PORT);
    i_port = !port.empty() ? std::stoi(port) : IsSecure() ? 443 : 80;
    s_path = get(CURLUPART_PATH);
    s_query = get(CURLUPART_QUERY);
    s_url = get(CURLUPART_URL);
    b_isValid = !s_host.empty();
}

std::string WebAddress::Authority() const {
    const std::string host = s_host.find(':') == std::string::npos ? s_host : '[' + s_host + ']';
    return host + ':' + std::to_string(i_port);
}
