/*
 * Draws what the skill films have in common and names the atlases they need. The constructor
 * already draws the landscape and the mats, so a film makes a new scene for each frame, then shows
 * the towns and puts its effects on top; later calls cover earlier ones. Swipe, Burst and Fly
 * derive their state from the film's current second and draw nothing outside their time span, so
 * films can call them in every frame.
 */
#include "game/screens/matches/films/SkillFilmScene.h"

#include "engine/draw/Atlas.h"
#include "game/model/themes/ThemeController.h"

namespace {

// The opponent's town uses another theme than the player's.
const std::string& OpponentTheme() {
    static const std::string first = "US", second = "RU";
    // Gives "RU" unless the player has it, and then "US", so the two themes always differ.
    return ThemeController::GetTheme() == second ? first : second;
}

Colour SeatColour(int seat) { return Colour::Hex(seat == SkillFilmScene::OWN_SEAT ? 0xF0523F : 0x3D8BFF); }

}  // namespace

std::vector<Atlas*> SkillFilmScene::Pictures() {
    std::vector<Atlas*> found;
    for (const std::string& name :
         {std::string("match"), std::string("effects"), std::string("icons"), std::string("interface"),
          std::string("cards"), "theme_" + ThemeController::GetTheme(), "theme_" + OpponentTheme()}) {
        // An atlas that isn't found is left out, so callers get no null entries.
        if (Atlas* atlas = Atlas::Find(name)) found.push_back(atlas);
    }
    return found;
}

void SkillFilmScene::ReleasePictures() {
    // Two of the seven names in Pictures; the player's own theme and the other shared atlases stay
    // loaded.
    for (const std::string& name : {std::string("cards"), "theme_" + OpponentTheme()}) {
        if (Atlas* atlas = Atlas::Find(name)) atlas->Release();
    }
}

// The scene keeps a reference to the film and must not outlive it. The themes come from a cache
// that lasts as long as the program.
SkillFilmScene::SkillFilmScene(Film& film)
    : m_film(film),
      m_ownTheme(FilmTheme::Of(ThemeController::GetTheme())),
      m_otherTheme(FilmTheme::Of(OpponentTheme())) {
    // Stretched to show much ground and little sky.
    film.Show(m_ownTheme.m_landscape, {.at = {0, 306}, .stretch = {1.45f, 1.75f}});
    ShowMat(OTHER_SEAT, OTHER_POSE);
    ShowMat(OWN_SEAT, OWN_POSE);
}

void SkillFilmScene::ShowMat(int seat, const Pose& pose) {
    m_film.Within(pose, [&] { m_film.Show("mat", {.at = {0, -26}, .scale = 2, .tint = SeatColour(seat)}); });
}

void SkillFilmScene::Show(const FilmTown& own, const FilmTown& other) {
    // The opponent's town lies farther back, so it comes first and the own town may cover it.
    other.Show(m_film, m_otherTheme, OTHER_SEAT, OTHER_POSE);
    own.Show(m_film, m_ownTheme, OWN_SEAT, OWN_POSE);
}

void SkillFilmScene::ShowOpening() {
    // {3, 1} lies at {12.4, -66.4} in the scene; the 26 units raise the flash from the ground to
    // the building.
    Burst(OwnCellPosition(MERGED_CELL) + Vec2{0, 26}, MERGE_TIME, Colour::Hex(0xFFD24A), 0.9f);
    Swipe(OWN_POSE, {1, 0}, SWIPE_TIME);
    constexpr double FADE_SECONDS = 0.25;
    // Falls from 1 to 0 in the first 0.25 seconds and rises again from 7.55 to 7.8, so the jump
    // back to the start of the loop is hidden.
    Fade(std::max(1 - m_film.Progress(0, FADE_SECONDS), m_film.Progress(SECONDS - FADE_SECONDS, SECONDS)));
}

void SkillFilmScene::Fade(float darkness) {
    constexpr float X = WIDTH, Y = HEIGHT;  // twice the visible size, because the edges are soft
    m_film.ShowQuad("white", {Vec2{-X, -Y}, {X, -Y}, {X, Y}, {-X, Y}},
                    {.alpha = darkness, .tint = Colour::Hex(0x141A2B)});
}

void SkillFilmScene::Swipe(const Pose& town, Vec2 way, double second) {
    constexpr double FADE_IN_SECONDS = 0.25, SWIPE_SECONDS = 0.45, FADE_OUT_SECONDS = 0.25;
    // For a swipe that ends at 1, the hand fades in from 0.3 to 0.55, moves until 1 and is gone at
    // 1.25.
    const float seen = m_film.Progress(second - SWIPE_SECONDS - FADE_IN_SECONDS, second - SWIPE_SECONDS) *
                       (1 - m_film.Progress(second, second + FADE_OUT_SECONDS));
    if (seen <= 0) return;
    // The way of one cell on the screen: {1, 0} becomes {80, 40}, as in FilmTown::CellPosition.
    // The hand moves from -run to +run, two cells across the centre of the town.
    const Vec2 run = Vec2{way.x - way.y, (way.x + way.y) / 2} * 80.0f;
    const float gone = Maths::SmoothStep(m_film.Progress(second - SWIPE_SECONDS, second));
    m_film.Within({.at = town.at, .scale = town.scale, .alpha = seen}, [&] {
        for (int i = 0; i < 10; ++i) {  // trail of the hand
            const float back = 0.07f * static_cast<float>(i);
            // This disc hasn't left the start yet, and the later ones are even farther behind.
            if (gone <= back) break;
            m_film.Show("fx_disc", {.at = run * (2 * (gone - back) - 1),
                                    .scale = 0.55f - 0.045f * static_cast<float>(i),
                                    .alpha = 0.8f - 0.07f * static_cast<float>(i),
                                    .tint = Colour::Hex(0xF4683B)});
        }
        m_film.Show("tut_hand", {.at = run * (2 * gone - 1) + Vec2{26, -78}, .scale = 1.15f});
    });
}

void SkillFilmScene::Burst(Vec2 at, double second, const Colour& tint, float size) {
    constexpr double SECONDS_SEEN = 0.6;
    const float way = m_film.Progress(second, second + SECONDS_SEEN);
    if (way <= 0 || way >= 1) return;
    m_film.Within({.at = at, .scale = size}, [&] {
        m_film.Glow(
            "fx_ring",
            {.scale = 0.5f + 1.3f * Motion::EaseOut(way), .stretch = {1, 0.6f}, .alpha = 1 - way, .tint = tint});
        for (int i = 0; i < 9; ++i) {
            // Nine sparks, one for every 40 degrees, plus a random share. RandomFor gets the index
            // and not the time, so that a spark keeps its direction from frame to frame.
            const float angle = static_cast<float>(i) * 40 + 360 * Motion::RandomFor(i) / 9;
            const Vec2 out{std::cos(angle * Maths::RADIANS_PER_DEGREE),
                           std::sin(angle * Maths::RADIANS_PER_DEGREE) * 0.7f};
            m_film.Glow("fx_star", {.at = out * (24 + 62 * Motion::EaseOut(way)) + Vec2{0, 20 * Motion::Arc(way)},
                                    .scale = 0.4f * (1 - way),
                                    .turn = angle,
                                    .tint = tint});
        }
    });
}

void SkillFilmScene::Fly(std::string_view picture, Vec2 from, Vec2 to, double starts, double lands, float size,
                         const Colour& tint) {
    constexpr float ARC_HEIGHT = 105;
    const double now = m_film.Second();
    // Goes on for 0.4 seconds after the landing, for the puffs alone.
    if (now <= starts || now >= lands + 0.4) return;
    const auto place = [&](float way) { return from + (to - from) * way + Vec2{0, ARC_HEIGHT * Motion::Arc(way)}; };
    const float way = m_film.Progress(starts, lands);
    for (int i = 9; i >= 1; --i) {
        // Each puff is 0.035 of the way behind the one before. After the landing `way` stays at 1,
        // and the last term moves the puffs back along the path by up to 0.4.
        const float at = way - 0.035f * static_cast<float>(i) - 0.4f * m_film.Progress(lands, lands + 0.4);
        if (at <= 0) continue;
        m_film.Show("fx_puff", {.at = place(at),
                                .scale = size * (0.42f - 0.03f * static_cast<float>(i)),
                                .alpha = (1 - 0.1f * static_cast<float>(i)) * 0.5f,
                                .tint = tint});
    }
    if (now >= lands) return;
    // The shadow follows the straight line without the arc, so its distance from the picture shows
    // the height.
    m_film.Show("fx_disc", {.at = from + (to - from) * way,
                            .scale = size * 0.5f,
                            .stretch = {1, 0.45f},
                            .alpha = 0.3f,
                            .tint = Colour::Hex(0x1B2338)});
    m_film.Show(picture, {.at = place(way), .scale = size * (1 + 0.35f * Motion::Arc(way)), .turn = -300 * way});
}
