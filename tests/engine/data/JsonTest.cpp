#include "engine/base/Dictionary.h"
#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include <memory>

namespace {

enum class Fit { None, Width, Height };
constexpr EnumNames<Fit> NamesOf(Fit) { return {"none", "width", "height"}; }

struct Shop {
    int i_price = 5;
    std::vector<bool> l_open;
    bool operator==(const Shop&) const = default;
    void Bind(Binder& binder) {
        FIELD(i_price, {.key = "p"});
        FIELD(l_open);
    }
};

struct Player {
    double d_best = 0;
    std::string s_name = "new";
    float f_volume = 0.1f;
    int64_t i_id = 0;
    Fit m_fit = Fit::None;
    Dictionary<int, Shop> d_shops;
    std::vector<uint8_t> l_bytes;
    std::unique_ptr<Shop> m_extra;
    Colour m_tint;
    std::vector<std::vector<int>> ll_tiles;

    void Bind(Binder& binder) {
        binder.Field("best", d_best, {.readOnly = true});
        binder.Field("name", s_name);
        binder.Field("volume", f_volume);
        binder.Field("id", i_id);
        binder.Field("fit", m_fit);
        binder.Field("shops", d_shops);
        binder.Field("bytes", l_bytes);
        binder.Field("extra", m_extra);
        binder.Field("tint", m_tint);
        binder.Field("tiles", ll_tiles);
    }
};

TEST(Json, WritesRecordsCompactlyInDeclaredOrderAndReadsThemBack) {
    Player player;
    player.d_best = 1e-7;
    player.s_name = "Zoë \"Q\"";
    player.i_id = INT64_MAX;
    player.m_fit = Fit::Height;
    player.d_shops[12] = {7, {true, false}};
    player.d_shops[3];  // added later, so written later
    player.l_bytes = {0, 255, 16, 1};
    player.ll_tiles = {{1, -2}, {}};
    const std::string text = Json::Write(player);
    EXPECT_EQ(text,
              R"({"name":"Zoë \"Q\"","volume":0.1,"id":9223372036854775807,"fit":2,)"
              R"("shops":{"12":{"p":7,"l_open":[true,false]},"3":{"p":5,"l_open":[]}},"bytes":"AP8QAQ==","extra":null,)"
              R"("tint":[1.0,1.0,1.0,1.0],"tiles":[[1,-2],[]],"best":1e-07})");
    Player read;
    ASSERT_TRUE(Json::Read(text, read));
    EXPECT_EQ(read.d_best, 0);  // a read-only field
    read.d_best = player.d_best;
    EXPECT_EQ(Json::Write(read), text);
}

TEST(Json, FailedReadsLeaveTheRecordUnchanged) {
    Player player;
    player.s_name = "old";
    const std::string before = Json::Write(player);
    for (const char* text : {"{\"name\":\"new\"", "{\"name\":\"new\",\"id\":\"12a\"}", "[]", "{\"id\":1.5}",
                             "{\"id\":9223372036854775808}", "{\"volume\":1e300}", "{\"bytes\":\"?\"}",
                             "{\"shops\":{\"x\":{}}}", "{\"tiles\":[[1],[2147483648]]}"}) {
        const int errors = Log::Count(Log::Level::Error);
        EXPECT_FALSE(Json::Read(text, player)) << text;
        EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
        EXPECT_EQ(Json::Write(player), before);
    }
    EXPECT_TRUE(Json::Read(R"({"id":3.0,"later":{"a":1},"name":null,"extra":{},"fit":"width"})", player));
    EXPECT_EQ(player.s_name, "new");  // null: keeps the constructor's value
    EXPECT_EQ(player.i_id, 3);
    EXPECT_EQ(player.m_fit, Fit::Width);
    ASSERT_TRUE(player.m_extra);
    EXPECT_EQ(player.m_extra->i_price, 5);

    EXPECT_TRUE(Json::Update(R"({"volume":1})", player));
    EXPECT_EQ(player.i_id, 3);
    std::unique_ptr<Shop> none = std::make_unique<Shop>();
    EXPECT_TRUE(Json::Read("null", none));
    EXPECT_FALSE(none);
}

TEST(Json, FindsTheLineOfAMember) {
    const char* text = R"({   // a scene
  "a": { "x": "}", /* "b":
   */ "y": 2 },
  "b": [ {"x": [1, 2]},
    { "x": 3,
      "k/y": true } ]
})";
    struct Case {
        std::vector<std::string> l_path;
        int i_line;
    };
    for (const Case& c : std::initializer_list<Case>{{{}, 1},
                                                     {{"a", "y"}, 3},
                                                     {{"b"}, 4},
                                                     {{"b", "1"}, 5},
                                                     {{"b", "1", "k/y"}, 6},
                                                     {{"b", "0", "x", "1"}, 4},
                                                     {{"b", "1", "z"}, 5},
                                                     {{"c"}, 1}}) {
        EXPECT_EQ(Json::LineOf(text, c.l_path), c.i_line) << testing::PrintToString(c.l_path);
    }
}

}  // namespace
