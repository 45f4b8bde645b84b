#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Drawable.h"

#include <optional>
#include <vector>

// A value between two bounds, drawn anew for each particle.
struct ValueRange {
    float f_from = 0, f_to = 0;
    ValueRange() = default;
    ValueRange(float value) : f_from(value), f_to(value) {}
    ValueRange(float from, float to) : f_from(from), f_to(to) {}
    void Bind(Binder& binder);
};

// Everything that describes an effect, as data. Sizes and speeds are in the object's own units.
struct ParticleSettings {
    enum class Shape { Point, Circle, Ring, Box };
    struct Burst {
        float f_time = 0;
        int i_count = 10;
        void Bind(Binder& binder);
    };

    float f_duration = 1;  // of the emission
    bool b_loops = false;
    bool b_playsWhenEnabled = true;
    float f_delay = 0;
    float f_rate = 0;  // particles a second
    std::vector<Burst> l_bursts = {};
    int i_most = 1000;

    Shape m_shape = Shape::Point;
    Vec2 v2_shapeSize{1, 1};     // radii, or width and height of a box
    ValueRange m_angle{0, 360};  // degrees of the flight: 0 right, 90 up; outwards if round

    ValueRange m_life = 1;  // seconds
    ValueRange m_speed = 1;
    ValueRange m_size = 1;      // of the picture's longer side
    ValueRange m_rotation = 0;  // degrees
    ValueRange m_turn = 0;      // degrees a second
    Colour m_colour = {};
    std::optional<Colour> m_colourTo = {};  // chance mixes it with the first
    Vec2 v2_gravity = {};                   // units a second, each second
    float f_drag = 0;                       // speed shrinks by exp(-drag * t)
    float f_sway = 0;                       // units to each side, while it lives
    float f_stretch = 0;                    // seconds of flight that the height grows by; points ahead
    float f_step = 0;                       // seconds; what flies slowly needn't move in each frame

    Curve m_sizeOverLife = Curve::Constant(1);
    Gradient m_colourOverLife = {};
    bool b_isWorldSpace = false;

    void Bind(Binder& binder);
};

struct Particle {
    Vec3 v3_place;  // own or world units, see b_isWorldSpace
    Vec2 v2_velocity;
    float f_rotation = 0, f_turn = 0;  // degrees
    float f_size = 1;                  // at birth
    Colour m_colour;                   // at birth
    float f_age = 0, f_life = 1;
    uint32_t i_picture = 0;  // chance, for systems of several pictures
};

// Sparks, dust and smoke. Only looks: it never draws from the shared chance. Stopping ends the
// emission; what lives lives on.
class ParticleSystem : public Drawable {
public:
    ParticleSettings m_settings;

    void Play(bool withChildren = true);
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);

    bool IsPlaying() const { return b_isPlaying; }  // still emits
    bool IsAlive() const { return b_isPlaying || !l_particles.empty(); }
    float Time() const { return f_time; }

    // Readable and writable while running.
    std::vector<Particle>& Particles() { return l_particles; }
    void SetWorldSpace(bool world);
    // None: a soft disc.
    void SetSprite(const Sprite* sprite);
    const Sprite* GetSprite() const { return m_sprite; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool FillsWorld() const override { return m_settings.b_isWorldSpace; }

private:
    bool IsStepDue() const;
    void Step(float seconds);
    void EmitFor(float seconds);
    void EmitBetween(float from, float to, float since);
    int Expected() const;
    void AddParticle(float age);
    void MoveToWorld(Particle& particle) const;
    void MoveToLocal(Particle& particle) const;
    Vec2 Gravity() const;
    static Rect Shape(const Sprite* sprite);

    std::vector<Particle> l_particles;
    std::string s_sprite;
    std::vector<std::string> l_otherSprites;  // of the same atlas; each particle gets one of all
    const Sprite* m_sprite = nullptr;
    std::vector<const Sprite*> l_found;  // all of them
    float f_time = 0;
    float f_owed = 0;    // part of the next particle
    float f_waited = 0;  // seconds that are due with the next step
    bool b_isPlaying = false;
};
