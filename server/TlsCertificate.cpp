#include "server/TlsCertificate.h"

#include "engine/base/Log.h"
#include "server/Handshake.h"

namespace asio = boost::asio;

namespace {

void Load(asio::ssl::context& tls, const std::string& certificate, const std::string& key) {
    boost::system::error_code error;
    tls.use_certificate_chain_file(certificate, error);
    if (error) throw std::runtime_error(fmt::format("can't read the certificate {}: {}", certificate, error.message()));
    tls.use_private_key_file(key, asio::ssl::context::pem, error);
    if (error) throw std::runtime_error(fmt::format("can't use the private key {}: {}", key, error.message()));
}

// A null pointer means now.
double SecondsBetween(const ASN1_TIME* from, const ASN1_TIME* to) {
    int days = 0, seconds = 0;
    ASN1_TIME_diff(&days, &seconds, from, to);
    return days * 86400.0 + seconds;
}

enum class Validity { Valid, Ending, Expired };

// Certificates are usually renewed when a third of their time is left.
Validity ValidityOf(const X509* certificate) {
    const ASN1_TIME* end = X509_get0_notAfter(certificate);
    const double left = SecondsBetween(nullptr, end);
    if (left <= 0) return Validity::Expired;
    return left < SecondsBetween(X509_get0_notBefore(certificate), end) / 6 ? Validity::Ending : Validity::Valid;
}

}  // namespace

TlsCertificate::TlsCertificate(const std::string& file, const std::string& keyFile)
    : s_file(file), m_context(asio::ssl::context::tls_server) {
    m_context.set_options(asio::ssl::context::default_workarounds | asio::ssl::context::no_tlsv1 |
                          asio::ssl::context::no_tlsv1_1);
    Load(m_context, file, keyFile);
    Handshake::Prepare(m_context.native_handle());
    m_certificate = SSL_CTX_get0_certificate(m_context.native_handle());
    Report();
}

const char* TlsCertificate::State() const {
    switch (ValidityOf(m_certificate)) {
        case Validity::Ending: return "expires soon";
        case Validity::Expired: return "expired";
        default: return "valid";
    }
}

void TlsCertificate::WarnUnlessValid() const {
    if (ValidityOf(m_certificate) != Validity::Valid) Report();
}

void TlsCertificate::Report() const {
    tm end{};
    ASN1_TIME_to_tm(X509_get0_notAfter(m_certificate), &end);
    const std::string day = fmt::format("{}-{:02}-{:02}", 1900 + end.tm_year, 1 + end.tm_mon, end.tm_mday);
    switch (ValidityOf(m_certificate)) {
        case Validity::Valid: return Log::Info("server: the certificate {} is valid until {}", s_file, day);
        case Validity::Ending:
            return Log::Warning("server: the certificate {} expires soon, on {}: renew and reload it", s_file, day);
        case Validity::Expired:
            return Log::Warning("server: the certificate {} expired on {}, and games refuse it: renew and reload it",
                                s_file, day);
    }
}
