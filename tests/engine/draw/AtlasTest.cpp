#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Geometry.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

class AtlasFile : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::create_directories(m_folder / "atlases");
        Resources::Roots();  // initialises the default roots first, for later tests
        Resources::AddRoot(m_folder);
    }
    void TearDown() override { std::filesystem::remove_all(m_folder); }
    void Write(const std::string& name, std::string_view content) const {
        std::ofstream(m_folder / "atlases" / name, std::ios::binary) << content;
    }
    const std::filesystem::path m_folder =
        std::filesystem::temp_directory_path() / fmt::format("atlas test {}", getpid());
};

// 2x1 pixels: half-transparent red, and white.
constexpr std::string_view PNG_HEADER{"\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\2\0\0\0\1\x08\6\0\0\0\xf4\x22\x7f\x8a", 33};
constexpr const char* TABLE = R"({"pixelsPerUnit":50, "sprites":{
    "Door":{"x":0,"y":0,"w":2,"h":1,"pad":[1,2,3,4],"border":[0,0,0,0]}}})";

TEST_F(AtlasFile, InvalidFilesAreReportedOnce) {
    Write("no table.png", PNG_HEADER);
    Write("cut table.json", std::string_view(TABLE).substr(0, 60));
    Write("wrong kinds.json", R"({"sprites":{"Door":{"x":"far"}}})");
    Write("cut picture.json", TABLE);
    Write("cut picture.png", PNG_HEADER);  // truncated after the header
    for (const char* name : {"no table", "cut table", "wrong kinds", "cut picture"}) {
        const int before = Log::Count(Log::Level::Error);
        EXPECT_EQ(Atlas::Find(name), nullptr) << name;
        EXPECT_EQ(Atlas::FindSprite(std::string(name) + "/Door"), nullptr);
        EXPECT_EQ(Log::Count(Log::Level::Error), before + 1) << name;
    }
}

TEST(ImageHalved, EachPixelIsTheMeanOfFour) {
    Image image(4, 3);  // odd height: the last row is dropped
    for (int y = 0; y < 3; ++y) {
        for (int x = 0; x < 4; ++x) *image.At(x, y) = static_cast<uint8_t>(x * 10 + y * 100);
    }
    image.Halve();
    ASSERT_EQ(image.Width(), 2);
    ASSERT_EQ(image.Height(), 1);
    EXPECT_EQ(*image.At(0, 0), 55);
    EXPECT_EQ(*image.At(1, 0), 75);
    image.Halve();  // a single row
    ASSERT_EQ(image.Width(), 1);
    EXPECT_EQ(*image.At(0, 0), 65);
}

TEST(SpriteGeometry, KeepsBordersAndCutAwayEdges) {
    Image image(40, 40);
    Atlas& atlas = Atlas::Make("geometry test", std::move(image), {{"plate", {0, 0, 40, 40}, {10, 10, 10, 10}}});
    const Sprite* plate = atlas.Get("plate");
    const auto widths = [&](const Rect& area, const SpriteFill& fill) {
        Geometry geometry;
        geometry.AddSprite(*plate, area, fill);
        std::vector<float> found;
        for (size_t i = 0; i < geometry.Vertices().size(); i += 4) {
            found.push_back(geometry.Vertices()[i + 1].v3_place.x - geometry.Vertices()[i].v3_place.x);
        }
        return found;
    };
    using Widths = std::vector<float>;
    EXPECT_EQ(widths({0, 0, 100, 30}, {.m_style = SpriteStyle::Sliced}), (Widths{10, 80, 10, 10, 80, 10, 10, 80, 10}));
    EXPECT_EQ(widths({0, 0, 100, 30}, {.m_style = SpriteStyle::Sliced, .b_hasCentre = false}).size(), 8u);
    // Too narrow for both borders: they share the width, with no middle part.
    EXPECT_EQ(widths({0, 0, 10, 30}, {.m_style = SpriteStyle::Sliced}), (Widths{5, 5, 5, 5, 5, 5}));
    EXPECT_EQ(widths({0, 0, 100, 40}, {.m_style = SpriteStyle::Tiled}), (Widths{40, 40, 20}));
    EXPECT_EQ(widths({0, 0, 100, 40}, {.m_style = SpriteStyle::Mirrored}), (Widths{30, 40, 30}));
    EXPECT_EQ(widths({0, 0, 100, 40}, {.m_style = SpriteStyle::Filled, .f_amount = 0.25f}), Widths{25});
}

// Adjacent sprites must show the same column of pixels where they meet.
TEST(SpriteGeometry, MirroredPicturesFitAtTheirEdges) {
    Atlas& atlas = Atlas::Make("mirror test", Image(64, 40), {{"row", {8, 0, 40, 40}, {}}});
    Geometry geometry;
    geometry.AddSprite(*atlas.Get("row"), {0, 0, 200, 40}, {.m_style = SpriteStyle::Mirrored});
    const std::vector<Vertex>& corners = geometry.Vertices();
    ASSERT_EQ(geometry.QuadCount(), 5);
    for (size_t next = 4; next < corners.size(); next += 4) {
        EXPECT_FLOAT_EQ(corners[next - 3].v3_place.x, corners[next].v3_place.x);
        EXPECT_FLOAT_EQ(corners[next - 3].v2_uv.x, corners[next].v2_uv.x);
    }
}

}  // namespace
