#include "engine/base/AddressScope.h"
#include "engine/data/Settings.h"
#include "engine/net/WebAddress.h"
#include "tests/support/TemporaryFolder.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

// What ./play --server-only prints on a computer with these network devices and their addresses.
std::string Print(const std::string& addresses) {
    const std::string command = fmt::format(
        R"(bash -c '. tools/addresses.sh; ip() {{ printf "1: %s inet %s/24 scope global\n" {}; }}; tell_addresses')",
        addresses);
    std::string text;
    FILE* output = popen(command.c_str(), "r");
    for (int c = fgetc(output); c != EOF; c = fgetc(output)) text += static_cast<char>(c);
    pclose(output);
    return text;
}

// Games refuse unencrypted servers at public addresses.
TEST(PrintedAddress, IsOneThatGamesAccept) {
    const TemporaryFolder folder;
    const std::filesystem::path file = std::filesystem::path(folder) / "settings.json";
    const std::pair<const char*, const char*> cases[] = {
        {"eth0 192.168.1.20 eth0 2001:db8::5", "192.168.1.20"},
        {"eth0 203.0.113.7 eth0 fd00::2", "fd00::2"},
        {"eth0 172.32.0.1 wlan0 10.1.2.3 wlan0 fd00::2", "10.1.2.3"},
        {"docker0 172.17.0.1 virbr0 192.168.122.1 eth0 192.168.1.20", "192.168.1.20"},
        {"docker0 172.17.0.1 eth0 203.0.113.7 eth0 172.32.0.1 eth0 2001:db8::5", nullptr},
        {"lo 127.0.0.1", nullptr},
    };
    for (const auto& [addresses, expected] : cases) {
        const std::string text = Print(addresses);
        const size_t start = text.find('{');
        ASSERT_EQ(start != std::string::npos, expected != nullptr) << text;
        if (!expected) continue;
        std::ofstream(file) << text.substr(start);
        Settings::Load({file});
        const WebAddress address(Settings::Text("server.address"));
        EXPECT_EQ(address.s_host, expected);
        EXPECT_EQ(ScopeOf(address.s_host), AddressScope::LocalNetwork);
    }
    Settings::Load({});
}

}  // namespace
