/*
 * Turns the drawing calls of a film function into sprites for one frame. Play sets the time and
 * window size, resets the transform and the sprite counter, and runs the function. Each visible
 * picture then passes through the current group's transform and takes the next sprite from a
 * growing pool. Open must come before Play, as it supplies the parent object and the atlases.
 */
#include "game/screens/ads/clips/films/Film.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace {

// Created on first use, so films can register from static initialisers in any file, in any order.
// The keys only point at their text, which must outlive the map; REGISTER_FILM passes literals.
std::map<std::string_view, FilmFunction>& Registered() {
    static auto* films = new std::map<std::string_view, FilmFunction>();
    return *films;
}

}  // namespace

void Films::Register(std::string_view id, FilmFunction film) { Registered()[id] = film; }

FilmFunction Films::FindFunction(std::string_view id) {
    const auto found = Registered().find(id);
    return found == Registered().end() ? nullptr : found->second;
}

const std::map<std::string_view, FilmFunction>& Films::All() { return Registered(); }

float Film::Sway(double period, float much, double later) const {
    // Only the fraction of a turn is kept before the cast to float, so late seconds lose no
    // precision. It also works before `later`: -1.5 turns become 0.5.
    const double turns = (d_second - later) / period;
    return much * std::sin(static_cast<float>((turns - std::floor(turns)) * 2 * Maths::PI));
}

// --- positions

Film::Transform Film::TransformOf(const Pose& pose) const {
    // The scale is folded into the rotation: a turn of 90 degrees at scale 2 gives the axes (0, 2)
    // and (-2, 0). Axes are directions, so they skip the group's origin, which only `at` needs.
    const float angle = pose.turn * Maths::RADIANS_PER_DEGREE, c = std::cos(angle) * pose.scale,
                s = std::sin(angle) * pose.scale;
    const auto along = [&](Vec2 p) { return m_transform.x * p.x + m_transform.y * p.y; };
    return {along(Vec2{c, s} * pose.stretch.x), along(Vec2{-s, c} * pose.stretch.y), m_transform.Point(pose.at),
            m_transform.tint * pose.tint * Colour{1, 1, 1, Maths::Clamp01(pose.alpha)}};
}

// The new transform is worked out from the old one before it replaces it, so groups nest and
// Within can restore the old one.
Film::Transform Film::Enter(const Pose& group) { return std::exchange(m_transform, TransformOf(group)); }

// --- pictures

const Sprite* Film::Find(std::string_view picture) {
    for (const Atlas* atlas : l_atlases) {
        if (const Sprite* sprite = atlas->Get(picture)) return sprite;
    }
    return nullptr;
}

void Film::ShowRepeated(std::string_view picture, const Pose& pose) {
    const Sprite* sprite = Find(picture);
    if (!sprite) return LogMissing(picture);
    const float width = sprite->Size().x * sprite->m_atlas->WidgetScale() * pose.scale * std::abs(pose.stretch.x);
    // Copy i is centred at i widths from the pose. With a half width of 360 and copies 300 wide, i
    // runs from -1 to 1 and covers -450 to 450.
    const auto first = static_cast<int>(std::floor((-f_halfWidth - pose.at.x) / width + 0.5f));
    const auto last = static_cast<int>(std::ceil((f_halfWidth - pose.at.x) / width - 0.5f));
    for (int i = first; i <= last; ++i) {
        Pose one = pose;
        one.at.x += static_cast<float>(i) * width;
        // Neighbours meet at the same edge of the picture, which hides the seam. The test is for
        // != 0 because -1 % 2 is -1.
        if (i % 2 != 0) one.stretch.x = -one.stretch.x;
        Put(sprite, one, false, picture);
    }
}

void Film::Put(const Sprite* sprite, const Pose& pose, bool isGlowing, std::string_view name) {
    if (pose.alpha <= 0) return;
    if (!sprite) return LogMissing(name);
    const Transform transform = TransformOf(pose);
    const Rect part = sprite->VisiblePart();
    Put(sprite,
        {transform.Point({part.x, part.y}), transform.Point({part.Right(), part.y}),
         transform.Point({part.Right(), part.Top()}), transform.Point({part.x, part.Top()})},
        transform.tint, isGlowing, name);
}

void Film::ShowQuad(std::string_view picture, const FilmSprite::Corners& corners, const Pose& look) {
    const Transform transform = TransformOf(look);
    FilmSprite::Corners placed;
    for (size_t i = 0; i < corners.size(); ++i) placed[i] = transform.Point(corners[i]);
    Put(Find(picture), placed, transform.tint, false, picture);
}

void Film::Put(const Sprite* sprite, const FilmSprite::Corners& corners, const Colour& tint, bool isGlowing,
               std::string_view name) {
    if (!sprite) return LogMissing(name);
    if (tint.a <= 0) return;
    // A quad is dropped only if its bounding box lies wholly outside the window, and then it uses
    // up no sprite.
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
    const auto [low, high] = std::ranges::minmax(corners, {}, &Vec2::y);
    if (right.x < -f_halfWidth || left.x > f_halfWidth || high.y < -f_halfHeight || low.y > f_halfHeight) return;
    if (i_used == l_sprites.size()) l_sprites.push_back(&m_object->Add<FilmSprite>());
    FilmSprite& shown = *l_sprites[i_used++];
    shown.Show(sprite, corners);
    shown.SetColour(tint);
    shown.SetAdditive(isGlowing);
}

// Logs each missing picture once per film instead of every frame.
void Film::LogMissing(std::string_view picture) {
    if (std::ranges::find(l_missed, picture) != l_missed.end()) return;
    l_missed.emplace_back(picture);
    Log::Error("clips: picture '{}' not found", picture);
}

// --- playback

void Film::Open(SceneObject& object, std::vector<Atlas*> atlases) {
    m_object = &object;
    l_atlases = std::move(atlases);
}

int Film::AddTouch(Vec2 at) {
    const auto count = static_cast<int>(l_touches.size());
    l_touches.push_back({d_second, at, count});
    return count + 1;
}

void Film::Play(FilmFunction film, double second, float halfWidth, float halfHeight) {
    d_second = second;
    f_halfWidth = halfWidth;
    f_halfHeight = halfHeight;
    m_transform = {};
    i_used = 0;
    film(*this);
    // Sprites left over from a fuller frame are emptied: if 40 exist and 30 were used, 30 to 39
    // are cleared.
    for (size_t i = i_used; i < l_sprites.size(); ++i) l_sprites[i]->Show(nullptr, {});
}
