#include "server/Network.h"

#include <gtest/gtest.h>

namespace {

TEST(NetworkTest, AddressesAreGroupedByNetwork) {
    const std::pair<const char*, const char*> CASES[]{{"192.0.2.7", "192.0.2.7"},
                                                      {"::ffff:192.0.2.7", "192.0.2.7"},
                                                      {"2001:db8:1:2::7", "2001:db8:1::/56"},
                                                      {"2001:db8:1:ff:ffff::1", "2001:db8:1::/56"},
                                                      {"2001:db8:1:102::7", "2001:db8:1:100::/56"}};
    for (const auto& [address, owner] : CASES) EXPECT_EQ(Network::PrefixOf(address), owner);
}

TEST(NetworkTest, OnlyTrustedProxiesMayForwardAddresses) {
    Proxies proxies;
    proxies.Add("10.0.0.0/9, 2001:db8::/32,::1");
    struct Case {
        const char *s_peerAddress, *s_forwarded, *s_caller;
    };
    const Case CASES[]{
        {"192.0.2.1", "for=198.51.100.7", "192.0.2.1"},  // a client that forges its address
        {"10.0.0.1", "", "10.0.0.1"},
        {"10.0.0.1", "for=198.51.100.7", "198.51.100.7"},
        {"10.128.0.1", "for=198.51.100.7", "10.128.0.1"},  // just outside the trusted network
        {"::1", "proto=https;For=\"198.51.100.7:4711\" ; by=10.0.0.1", "198.51.100.7"},
        {"2001:db8::5", "for=\"[2a00::7]:4711\"", "2a00::7"},
        // An entry sent by the client itself comes first and is ignored.
        {"10.0.0.1", "for=203.0.113.9, for=198.51.100.7", "198.51.100.7"},
        {"10.0.0.1", "for=203.0.113.9, for=198.51.100.7, for=10.0.0.2", "198.51.100.7"},
        {"10.0.0.1", "for=unknown", "10.0.0.1"},
        {"10.0.0.1", "for=198.51.100.7/0032", "10.0.0.1"},
        {"10.0.0.1", "for=\"a,b;for=1.2.3.4\"", "10.0.0.1"},
        {"10.0.0.1", "for=\"[\"", "10.0.0.1"},
        {"10.0.0.1", ";;,=,for=", "10.0.0.1"},
    };
    for (const Case& one : CASES) {
        EXPECT_EQ(proxies.ClientAddress(one.s_peerAddress, one.s_forwarded), one.s_caller) << one.s_forwarded;
    }
    // Now the other header counts; the first entry is the client's own.
    proxies.SetHeader("x-forwarded-for");
    const Case X_FORWARDED_FOR_CASES[]{
        {"10.0.0.1", "203.0.113.9, 198.51.100.7", "198.51.100.7"},
        {"10.0.0.1", "198.51.100.7:4711", "198.51.100.7"},
        {"::1", "2a00::7", "2a00::7"},
        {"::1", "[2a00::7]:4711, 10.0.0.2", "2a00::7"},
        {"10.0.0.1", "for=198.51.100.7", "10.0.0.1"},
        {"192.0.2.1", "198.51.100.7", "192.0.2.1"},
    };
    for (const Case& one : X_FORWARDED_FOR_CASES) {
        EXPECT_EQ(proxies.ClientAddress(one.s_peerAddress, one.s_forwarded), one.s_caller) << one.s_forwarded;
    }
    EXPECT_THROW(proxies.SetHeader("X-Real-IP"), std::runtime_error);
    for (const char* wrong : {"", "10.0.0.0/33", "10.0.0.0/", "a.example", "10.0.0.1,"}) {
        EXPECT_THROW(proxies.Add(wrong), std::runtime_error) << wrong;
    }
}

}  // namespace
