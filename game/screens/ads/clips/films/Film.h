#pragma once

#include "engine/base/Maths.h"
#include "game/screens/ads/clips/films/FilmSprite.h"
#include "game/screens/ads/clips/films/Motion.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// The placement of a picture or a group, in units of a 720 x 1280 screen. The origin is the centre, y points up.
struct Pose {
    Vec2 at = {};
    float scale = 1;
    float turn = 0;      // degrees, counter-clockwise
    Vec2 stretch{1, 1};  // applied before the rotation; -1 mirrors
    float alpha = 1;
    Colour tint = {};
};

class Film;
using FilmFunction = void (*)(Film& film);

// Draws one moment of a short film. A film is a function that draws everything visible at the current second, from back
// to front. It keeps no state: the same second always gives the same picture.
//
//   void LanternPost(Film& film) {
//       film.ShowRepeated("sky", {});
//       film.Show("cart", {.at = ROAD.At(film.Progress(0, 14)), .turn = film.Sway(0.4f, 3)});
//   }
//   REGISTER_FILM(lantern_post, LanternPost);
//
// Pictures are looked up in the film's own atlases, "clip_ID" and "clip_ID_land", then in "effects". A film can also
// pass sprites that it has looked up elsewhere.
class Film {
public:
    struct Touch {
        double second = 0;
        Vec2 at;
        int index = 0;  // counts from 0
    };

    // --- time
    double Second() const { return d_second; }
    // Progress from 0 to 1 between two seconds, clamped before and after.
    float Progress(double from, double to) const { return Maths::Clamp01(float((d_second - from) / (to - from))); }
    // Oscillates between -much and much with the given period in seconds.
    float Sway(double period, float much, double later = 0) const;

    // --- drawing
    void Show(std::string_view picture, const Pose& pose) { Put(Find(picture), pose, false, picture); }
    void Show(const Sprite* picture, const Pose& pose) { Put(picture, pose, false, "none"); }
    // Draws with additive blending.
    void Glow(std::string_view picture, const Pose& pose) { Put(Find(picture), pose, true, picture); }
    // Repeats a picture to both sides to fill wide windows, mirroring every other copy.
    void ShowRepeated(std::string_view picture, const Pose& pose);
    // Draws a picture with arbitrary corners: bottom left, bottom right, top right, top left.
    void ShowQuad(std::string_view picture, const FilmSprite::Corners& corners, const Pose& look = {});
    // Everything that `draw` shows is placed relative to this group.
    template <class Draw>
    void Within(const Pose& group, Draw draw) {
        const Transform outer = Enter(group);
        draw();
        m_transform = outer;
    }

    // Within `draw`, time starts at 0 at the given second, for an act with its own timing.
    template <class Draw>
    void From(double second, Draw draw) {
        const double whole = std::exchange(d_second, d_second - second);
        draw();
        d_second = whole;
    }

    // Calls `answer(touch, age)` for each touch within the last `seconds`.
    template <class Answer>
    void ForTouches(double seconds, Answer answer) const {
        for (const Touch& touch : l_touches) {
            const double age = d_second - touch.second;
            if (age >= 0 && age < seconds) answer(touch, float(age));
        }
    }

    // Half of the visible width: at least 300, much more in wide windows.
    float HalfWidth() const { return f_halfWidth; }

    // Position and colour of the film's name at the end.
    struct Ending {
        Vec2 at{0, 300};
        Colour ink;
    };
    void SetEnding(Vec2 at, Colour ink = {}) { m_ending = {at, ink}; }

    // --- for FilmPlayer and other players
    static constexpr float HALF_HEIGHT = 640;
    void Open(SceneObject& object, std::vector<Atlas*> atlases);  // `object` becomes the parent of the sprites
    // Draws the film at a second, for the given half of the visible size.
    void Play(FilmFunction film, double second, float halfWidth, float halfHeight = HALF_HEIGHT);
    int AddTouch(Vec2 at);  // returns the number of touches so far
    const Ending& GetEnding() const { return m_ending; }

private:
    struct Transform {
        Vec2 x{1, 0}, y{0, 1}, origin;
        Colour tint;
        Vec2 Point(Vec2 p) const { return x * p.x + y * p.y + origin; }
    };
    Transform Enter(const Pose& group);             // returns the previous transform
    Transform TransformOf(const Pose& pose) const;  // within the current group
    const Sprite* Find(std::string_view picture);
    void Put(const Sprite* sprite, const Pose& pose, bool isGlowing, std::string_view name);
    void Put(const Sprite* sprite, const FilmSprite::Corners& corners, const Colour& tint, bool isGlowing,
             std::string_view name);

    void LogMissing(std::string_view picture);

    double d_second = 0;
    float f_halfWidth = 360, f_halfHeight = HALF_HEIGHT;
    std::vector<Touch> l_touches;
    Transform m_transform;
    Ending m_ending;

    SceneObject* m_object = nullptr;
    std::vector<FilmSprite*> l_sprites;
    size_t i_used = 0;
    std::vector<Atlas*> l_atlases;
    std::vector<std::string> l_missed;
};

namespace Films {
void Register(std::string_view id, FilmFunction film);
FilmFunction FindFunction(std::string_view id);  // null if unknown
const std::map<std::string_view, FilmFunction>& All();
}  // namespace Films

#define REGISTER_FILM(id, film)                                                              \
    namespace {                                                                              \
    [[maybe_unused]] const bool b_isRegistered_##id = (Films::Register(#id, &(film)), true); \
    }
