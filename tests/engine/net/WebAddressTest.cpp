#include "engine/net/WebAddress.h"

#include <gtest/gtest.h>

namespace {

TEST(WebAddress, HasAPortAndAPathWhateverWasWritten) {
    struct Case {
        const char *s_text, *s_host, *s_authority, *s_path;
        bool b_isSecure;
    };
    const Case cases[] = {
        {"https://a.example", "a.example", "a.example:443", "/", true},
        {"ws://127.0.0.1:7350/rooms", "127.0.0.1", "127.0.0.1:7350", "/rooms", false},
        {"wss://[::1]/rooms", "::1", "[::1]:443", "/rooms", true},
        {"http://[fd00::1]:81", "fd00::1", "[fd00::1]:81", "/", false},
    };
    for (const Case& each : cases) {
        const WebAddress address(each.s_text);
        EXPECT_TRUE(address.b_isValid) << each.s_text;
        EXPECT_EQ(address.s_host, each.s_host);
        EXPECT_EQ(address.Authority(), each.s_authority);
        EXPECT_EQ(address.s_path, each.s_path);
        EXPECT_EQ(address.IsSecure(), each.b_isSecure) << each.s_text;
    }
    EXPECT_EQ(WebAddress("http://a.example/x?y=1", "z=2").s_url, "http://a.example/x?y=1&z=2");
    for (const char* broken : {"", "a.example", "http://", "http://a:b:c/"}) {
        EXPECT_FALSE(WebAddress(broken).b_isValid) << broken;
    }
}

}  // namespace
