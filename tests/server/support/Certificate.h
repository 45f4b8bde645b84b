#pragma once

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <cstdio>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

// A new private key and its self-signed certificate, in files.
class Certificate {
public:
    explicit Certificate(const std::filesystem::path& folder)
        : s_certificate(folder / "certificate.pem"), s_key(folder / "key.pem") {
        const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
        const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), &X509_free);
        X509_set_version(certificate.get(), X509_VERSION_3);
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        X509_set_pubkey(certificate.get(), key.get());
        X509_sign(certificate.get(), key.get(), EVP_sha256());
        const auto write = [](const std::string& name, const auto& content) {
            const std::unique_ptr<std::FILE, decltype(&std::fclose)> file(std::fopen(name.c_str(), "w"), &std::fclose);
            content(file.get());
        };
        write(s_certificate, [&](std::FILE* file) { PEM_write_X509(file, certificate.get()); });
        write(s_key,
              [&](std::FILE* file) { PEM_write_PrivateKey(file, key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
    }

    std::vector<std::string> Options() const { return {"--certificate", s_certificate, "--key", s_key}; }

    const std::string s_certificate, s_key;
};
