#include "server/rooms/Room.h"

#include "engine/base/Random.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

struct SilentClient : Room::Client {
    void Send(const Connection::Bytes&, bool) override {}
    void OnRemoved(const char*) override {}
    void Report(std::string_view) override {}
    double HeardAt() const override { return 0; }
    void Disconnect() override {}
    bool AllowWaiting() override { return true; }
};

// A modified game fills its room again and again, also with entries of players who have left. The room deletes those
// when it needs their memory.
TEST(RoomTest, PropertiesNeverNeedMoreThanTheirMemory) {
    constexpr size_t MAX_BYTES = 64 << 10;
    constexpr int WRITES = 3000, MASTER = 1;
    SilentClient client;
    Room room("1", "room", true, "");
    room.Add("master", client);
    std::vector<std::string> keys;
    for (int i = 0; i < 20; ++i) {
        keys.push_back(fmt::format("u{}", i));
        room.Remove(room.Add(keys.back(), client), false);
        keys.push_back(fmt::format("ai_{}", i));
    }
    Random random(1);
    for (int i = 0; i < WRITES; ++i) {
        const std::string& key = keys[static_cast<size_t>(random.Int(0, static_cast<int>(keys.size())))];
        room.Set(MASTER, key, std::string(static_cast<size_t>(random.Int(0, 4000)), 'x'));
        size_t bytes = 0;
        const auto properties = room.Describe(MASTER)["properties"];
        for (const auto& [name, value] : properties.items())
            bytes += name.size() + value.get_ref<const std::string&>().size();
        ASSERT_LE(bytes, MAX_BYTES) << "after " << i << " writes";
    }
    EXPECT_TRUE(room.Set(MASTER, "ai_0", "")) << "less than before always fits";
}

}  // namespace
