#pragma once

#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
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

    std::vector<std::string> Options() const { return {"--certificate", s_certificate, "--key", s_key}; }

    const std::string s_certificate, s_key;
};
