#include "engine/base/AddressScope.h"

#include <gtest/gtest.h>

namespace {

TEST(AddressScope, OnlyNumericPrivateAddressesAreNear) {
    const auto here = AddressScope::ThisMachine, near = AddressScope::LocalNetwork, far = AddressScope::Internet;
    const std::pair<const char*, AddressScope> cases[] = {
        {"localhost", here},     {"127.8.0.1", here},       {"[::1]", here},          {"::ffff:127.0.0.1", here},
        {"10.0.0.1", near},      {"172.16.0.1", near},      {"172.31.255.1", near},   {"192.168.1.20", near},
        {"169.254.1.1", near},   {"[fd00::1]", near},       {"[fe80::1%eth0]", near}, {"172.32.0.1", far},
        {"172.15.0.1", far},     {"192.169.0.1", far},      {"11.0.0.1", far},        {"2001:db8::1", far},
        {"::ffff:8.8.8.8", far}, {"10.0.0.1.example", far}, {"127.example", far},     {"", far},
    };
    for (const auto& [host, scope] : cases) EXPECT_EQ(ScopeOf(host), scope) << host;
}

}  // namespace
