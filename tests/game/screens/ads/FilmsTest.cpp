#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundClip.h"
#include "game/screens/ads/clips/films/FilmPictures.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"

#include <gtest/gtest.h>

#include <set>

namespace {

class FilmTest : public testing::TestWithParam<FilmInfo> {
protected:
    void SetUp() override {
        Scenes::Clear();
        ASSERT_TRUE(Window::Open({.i_width = 180, .i_height = 320}));
        Window::SetSize(180, 320);
        SceneObject::Make("Camera").Add<Camera>().m_clear = Camera::Clear::Colour;
        SceneObject& object = SceneObject::Make("Clip");
        object.SetLocalScale(1 / 640.0f);
        m_filmPlayer = &object.Add<FilmPlayer>();
    }
    void TearDown() override { Scenes::Clear(); }

    std::vector<uint8_t> PictureAt(double second) const {
        m_filmPlayer->Show(second);
        Renderer::DrawFrame();
        return Window::ReadPixels().l_bytes;
    }

    // Layers that are cached below moving things are rounded once more each.
    static testing::AssertionResult LooksLike(const std::vector<uint8_t>& picture, const std::vector<uint8_t>& other) {
        int most = 0;
        for (size_t i = 0; i < picture.size(); ++i) most = std::max(most, std::abs(picture[i] - other[i]));
        return most <= 3 ? testing::AssertionSuccess() : testing::AssertionFailure() << "differs by " << most;
    }

    FilmPlayer* m_filmPlayer = nullptr;
};

std::string FilmName(const testing::TestParamInfo<FilmInfo>& film) { return std::string(film.param.id); }

}  // namespace

INSTANTIATE_TEST_SUITE_P(All, FilmTest, testing::ValuesIn(AllFilms().begin(), AllFilms().end()), FilmName);

TEST_P(FilmTest, ShowsTheSamePictureAtTheSameSecond) {
    const FilmInfo& film = GetParam();
    const int errors = Log::Count(Log::Level::Error);
    m_filmPlayer->Open(film);
    const double middle = film.seconds / 2;
    const auto before = PictureAt(middle), earlier = PictureAt(middle - 0.5);
    std::set<std::vector<uint8_t>> pictures;
    for (double second = 0; second <= film.seconds; second += 0.5) pictures.insert(PictureAt(second));
    EXPECT_GT(pictures.size(), static_cast<size_t>(film.seconds)) << "too little animation";
    EXPECT_TRUE(LooksLike(PictureAt(middle), before));

    const auto untouched = PictureAt(middle + 0.3);
    PictureAt(middle);
    m_filmPlayer->Touch({0, 100});
    EXPECT_NE(PictureAt(middle + 0.3), untouched);
    EXPECT_TRUE(LooksLike(PictureAt(middle - 0.5), earlier)) << "a frame before the tap must not show its effect";
    EXPECT_EQ(Log::Count(Log::Level::Error), errors) << Log::LastText();
}

TEST_P(FilmTest, UsesLittleMemoryAndFreesIt) {
    constexpr int MAX_BYTES = 16 << 20;
    const FilmInfo& film = GetParam();
    auto pictures = FilmPictures::Load(film.id);
    const std::vector<Atlas*> atlases = pictures->Atlases();
    m_filmPlayer->Open(film);
    PictureAt(1);
    int bytes = 0;
    for (const Atlas* atlas : atlases) {
        const Texture& texture = *atlas->GetTexture();
        bytes += texture.Width() * texture.Height() * 4 * 4 / 3;  // including mipmaps
    }
    EXPECT_LE(bytes, MAX_BYTES);
    EXPECT_FALSE(pictures->Failed());
    const std::weak_ptr<FilmPictures> held = pictures;
    pictures.reset();
    m_filmPlayer->Close();
    // A video loaded by an earlier test may still use the same textures.
    for (const Atlas* atlas : atlases) EXPECT_EQ(atlas->GetTexture()->IsLoaded(), !held.expired());
    EXPECT_EQ(m_filmPlayer->Object().ChildCount(), 0);
}

TEST_P(FilmTest, ItsTuneIsAsLongAsTheFilm) {
    const FilmInfo& film = GetParam();
    const auto tune = Resources::Load<SoundClip>(film.tune);
    ASSERT_TRUE(tune);
    EXPECT_NEAR(tune->Seconds(), film.seconds, 0.01);
    const auto texts = Resources::Load<std::string>("texts/texts");
    Texts::Load([&texts] { return *texts; });
    EXPECT_TRUE(Texts::Has(film.sentence));
}

TEST(FilmList, ContainsExactlyTheRegisteredClips) {
    for (const FilmInfo& film : AllFilms())
        EXPECT_TRUE(Films::FindFunction(film.id)) << film.id << " has no REGISTER_FILM";
    for (const auto& [id, film] : Films::All()) {
        const bool isClip = id != "banner" && !id.starts_with("skill_");
        EXPECT_EQ(FindFilmInfo(id) != nullptr, isClip) << id << ": see Films.cpp";
    }
}

TEST(Motion, TravelsWithChangingSpeeds) {
    const auto way = [](double second) { return Motion::Travelled({{0, 10}, {2, 20}, {3, 20}}, second); };
    EXPECT_FLOAT_EQ(way(0), 0);
    EXPECT_FLOAT_EQ(way(1), 12.5f);
    EXPECT_FLOAT_EQ(way(2.5), 40);
    EXPECT_FLOAT_EQ(way(5), 90);
}
