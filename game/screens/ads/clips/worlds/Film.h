#pragma once

#include "engine/base/Maths.h"
#include "game/screens/ads/clips/worlds/FilmSprite.h"
#include "game/screens/ads/clips/worlds/Motion.h"

#include <string>
#include <string_view>
#include <vector>

// Where a picture, or a group of them, lies: units of 720 x 1280, middle 0, y upwards.
struct Pose {
    Vec2 at = {};
    float scale = 1;
    float turn = 0;      // degrees to the left
    Vec2 stretch{1, 1};  // before turning; -1 mirrors
    float alpha = 1;
    Colour tint = {};
};

class Film;
using FilmFunction = void (*)(Film& film);

// One moment of a little world. A film is a function that shows everything that is there at this
// second, from back to front, and remembers nothing: the same second gives the same picture.
//
//   void LanternPost(Film& film) {
//       film.Row("sky", {});
//       film.Show("cart", {.at = ROAD.At(film.Way(0, 14)), .turn = film.Sway(0.4f, 3)});
//   }
//   REGISTER_FILM(lantern_post, LanternPost);
//
// Pictures come from the world's own atlases, "clip_ID" and "clip_ID_land", else from "effects"; or from anywhere,
// when the film has looked for them itself.
class Film {
public:
    struct Touch {
        double second = 0;
        Vec2 at;
        int index = 0;  // the first one is 0
    };

    // --- time
    double Second() const { return d_second; }
    // 0 to 1 between two seconds, held before and after.
    float Way(double from, double to) const { return Maths::Clamp01(float((d_second - from) / (to - from))); }
    // Swings from -much to much, once in so many seconds.
    float Sway(double period, float much, double later = 0) const;

    // --- what is there
    void Show(std::string_view picture, const Pose& pose) { Put(Find(picture), pose, false, picture); }
    void Show(const Sprite* picture, const Pose& pose) { Put(picture, pose, false, "none"); }
    // Adds its light to what lies behind.
    void Glow(std::string_view picture, const Pose& pose) { Put(Find(picture), pose, true, picture); }
    // Goes on to both sides of a wide window, mirrored again and again.
    void Row(std::string_view picture, const Pose& pose);
    // A picture with its corners anywhere: bottom left, bottom right, top right, top left.
    void Spread(std::string_view picture, const FilmSprite::Corners& corners, const Pose& look = {});
    // What `draw` shows lies in this group and moves with it.
    template <class Draw>
    void Within(const Pose& group, Draw draw) {
        const Place outer = Enter(group);
        draw();
        m_place = outer;
    }

    // In there the film begins anew at that second: an act with a time of its own.
    template <class Draw>
    void From(double second, Draw draw) {
        const double whole = std::exchange(d_second, d_second - second);
        draw();
        d_second = whole;
    }

    // Calls `answer(touch, age)` for each touch of the last so many seconds.
    template <class Answer>
    void ForTouches(double seconds, Answer answer) const {
        for (const Touch& touch : l_touches) {
            const double age = d_second - touch.second;
            if (age >= 0 && age < seconds) answer(touch, float(age));
        }
    }

    // The window shows at least 300 to each side, in wide ones far more.
    float HalfWidth() const { return f_halfWidth; }

    // Where the world's name appears at the end, and in which colour.
    struct Ending {
        Vec2 at{0, 300};
        Colour ink;
    };
    void EndAt(Vec2 at, Colour ink = {}) { m_ending = {at, ink}; }

    // --- for the stage
    static constexpr float HALF_HEIGHT = 640;
    void Open(SceneObject& object, std::vector<Atlas*> atlases);  // which will hold the sprites
    // So much of it is seen to each side of its middle.
    void Play(FilmFunction film, double second, float halfWidth, float halfHeight = HALF_HEIGHT);
    int AddTouch(Vec2 at);  // how many there are now
    const Ending& GetEnding() const { return m_ending; }

private:
    struct Place {
        Vec2 x{1, 0}, y{0, 1}, origin;
        Colour tint;
        Vec2 Point(Vec2 p) const { return x * p.x + y * p.y + origin; }
    };
    Place Enter(const Pose& group);  // gives back the one before
    Place Inner(const Pose& pose) const;
    const Sprite* Find(std::string_view picture);
    void Put(const Sprite* sprite, const Pose& pose, bool isGlowing, std::string_view name);
    void Put(const Sprite* sprite, const FilmSprite::Corners& corners, const Colour& tint, bool isGlowing,
             std::string_view name);

    void Miss(std::string_view picture);

    double d_second = 0;
    float f_halfWidth = 360, f_halfHeight = HALF_HEIGHT;
    std::vector<Touch> l_touches;
    Place m_place;
    Ending m_ending;

    SceneObject* m_object = nullptr;
    std::vector<FilmSprite*> l_sprites;
    size_t i_used = 0;
    std::vector<Atlas*> l_atlases;
    std::vector<std::string> l_missed;
};

namespace Films {
void Register(std::string_view id, FilmFunction film);
FilmFunction Find(std::string_view id);  // none when unknown
}  // namespace Films

#define REGISTER_FILM(id, film)                                                              \
    namespace {                                                                              \
    [[maybe_unused]] const bool b_isRegistered_##id = (Films::Register(#id, &(film)), true); \
    }
