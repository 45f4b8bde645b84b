#pragma once

#include <fmt/format.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

// A new private key and its self-signed certificate for "localhost", in files.
struct Certificate {
    explicit Certificate(const std::filesystem::path& folder)
        : s_certificate(folder / "certificate"), s_key(folder / "key") {
        const std::string command = fmt::format(
            "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 -subj /CN=localhost "
            "-addext subjectAltName=DNS:localhost -keyout {} -out {} 2>/dev/null",
            s_key, s_certificate);
        if (std::system(command.c_str()) != 0) throw std::runtime_error("can't create a certificate");
    }

    // Signs it again with another period, in seconds from now.
    void SetPeriod(long from, long until) const {
        const std::unique_ptr<BIO, int (*)(BIO*)> old(BIO_new_file(s_certificate.c_str(), "r"), &BIO_free),
            key(BIO_new_file(s_key.c_str(), "r"), &BIO_free);
        const std::unique_ptr<X509, void (*)(X509*)> x509(PEM_read_bio_X509(old.get(), nullptr, nullptr, nullptr),
                                                          &X509_free);
        const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> signer(
            PEM_read_bio_PrivateKey(key.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
        X509_gmtime_adj(X509_getm_notBefore(x509.get()), from);
        X509_gmtime_adj(X509_getm_notAfter(x509.get()), until);
        X509_sign(x509.get(), signer.get(), EVP_sha256());
        const std::unique_ptr<BIO, int (*)(BIO*)> file(BIO_new_file(s_certificate.c_str(), "w"), &BIO_free);
        PEM_write_bio_X509(file.get(), x509.get());
    }

    std::vector<std::string> Options() const { return {"--certificate", s_certificate, "--key", s_key}; }

    const std::string s_certificate, s_key;
};
