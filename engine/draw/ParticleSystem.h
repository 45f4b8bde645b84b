#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/draw/Drawable.h"

#include <optional>
#include <vector>

// A range from which each particle gets a random value.
struct ValueRange {
    float f_from = 0, f_to = 0;
    ValueRange() = default;
    ValueRange(float value) : f_from(value), f_to(value) {}
    ValueRange(float from, float to) : f_from(from), f_to(to) {}
    void Bind(Binder& binder);
};

// Description of an effect. Sizes and speeds are in the object's local units.
struct ParticleSettings {
    enum class Shape { Point, Circle, Ring, Box };
    struct Burst {
        float f_time = 0;
        int i_count = 10;
        void Bind(Binder& binder);
    };

    float f_duration = 1;  // of one emission cycle in seconds
    bool b_loops = false;
    bool b_playsWhenEnabled = true;
    float f_delay = 0;
    float f_rate = 0;  // particles per second
    std::vector<Burst> l_bursts = {};
    int i_maxParticles = 1000;

    Shape m_shape = Shape::Point;
    Vec2 v2_shapeSize{1, 1};     // radii, or width and height of a box
    ValueRange m_angle{0, 360};  // direction in degrees: 0 right, 90 up; relative to outwards for round shapes

    ValueRange m_life = 1;  // in seconds
    ValueRange m_speed = 1;
    ValueRange m_size = 1;      // length of the picture's longer side
    ValueRange m_rotation = 0;  // degrees
    ValueRange m_turn = 0;      // degrees per second
    Colour m_colour = {};
    std::optional<Colour> m_colourTo = {};  // each particle gets a random mixture of both colours
    Vec2 v2_gravity = {};                   // acceleration in units per second squared
    float f_drag = 0;                       // the speed decreases by exp(-drag * t)
    float f_sway = 0;                       // units of oscillation to each side
    float f_stretch = 0;                    // stretches particles along their direction by this many seconds of flight
    float f_step = 0;  // seconds between updates, for slow particles that needn't move in each frame

    Curve m_sizeOverLife = Curve::Constant(1);
    Gradient m_colourOverLife = {};
    bool b_isWorldSpace = false;

    void Bind(Binder& binder);
};

struct Particle {
    Vec3 v3_place;  // local or world units, see b_isWorldSpace
    Vec2 v2_velocity;
    float f_rotation = 0, f_turn = 0;  // degrees
    float f_size = 1;                  // initial size
    Colour m_colour;                   // initial colour
    float f_age = 0, f_life = 1;
    uint32_t i_spriteSeed = 0;  // random number to select the picture, for systems with several
};

// Sparks, dust and smoke. Purely visual: doesn't use the shared random generator. After stopping, existing particles
// continue until the end of their life.
class ParticleSystem : public Drawable {
public:
    Event<> OnBurst;
    ParticleSettings m_settings;

    void Play(bool withChildren = true);
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);

    bool IsPlaying() const { return b_isPlaying; }  // whether it still emits particles
    bool IsAlive() const { return b_isPlaying || !l_particles.empty(); }
    float Time() const { return f_time; }

    // Can be read and modified while running.
    std::vector<Particle>& Particles() { return l_particles; }
    void SetWorldSpace(bool world);
    // Null: a soft disc.
    void SetSprite(const Sprite* sprite);
    const Sprite* GetSprite() const { return m_sprite; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool UsesWorldSpace() const override { return m_settings.b_isWorldSpace; }

private:
    bool IsStepDue() const;
    void Step(float seconds);
    void EmitFor(float seconds);
    void EmitBetween(float from, float to, float since);
    int EstimatedCount() const;
    void AddParticle(float age);
    void MoveToWorld(Particle& particle) const;
    void MoveToLocal(Particle& particle) const;
    Vec2 Gravity() const;
    static Rect NormalisedArea(const Sprite* sprite);

    std::vector<Particle> l_particles;
    std::string s_sprite;
    std::vector<std::string> l_otherSprites;  // in the same atlas; each particle uses a random one
    const Sprite* m_sprite = nullptr;
    std::vector<const Sprite*> l_usedSprites;  // all sprites in use
    float f_time = 0;
    float f_pendingParticles = 0;  // fraction of the next particle
    float f_sinceStep = 0;         // seconds since the last step
    bool b_isPlaying = false;
};
