#pragma once

#include <boost/asio/ssl/context.hpp>

#include <string>

// The server's certificate with its private key, and the TLS settings of the connections that use it.
class TlsCertificate {
public:
    // Logs until when the certificate is valid. Throws if the files can't be used.
    TlsCertificate(const std::string& file, const std::string& keyFile);

    boost::asio::ssl::context& Context() { return m_context; }
    const char* State() const;  // "valid", "expires soon" or "expired"
    void WarnUnlessValid() const;

private:
    void Report() const;

    const std::string s_file;
    boost::asio::ssl::context m_context;
    const X509* m_certificate = nullptr;  // belongs to m_context
};
