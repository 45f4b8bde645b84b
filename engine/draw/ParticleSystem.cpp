/*
 * Simulates short-lived particles on the CPU and draws each as one quad. Play starts the emission
 * clock; in each due step, OnFrame first moves and removes the existing particles, then emits new
 * ones for the elapsed time, and marks the geometry as changed so that OnFill rebuilds it. New
 * particles are advanced to the age they should have by now, so emission doesn't depend on the
 * frame rate. Positions, velocities and sizes are in local or world units depending on one
 * setting, and must be converted when it changes.
 */
#include "engine/draw/ParticleSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ParticleSystem);

namespace {

constexpr float SWAY_CYCLES = 1.5f;  // oscillations during a particle's life

float Draw(const ValueRange& range) {
    // A fixed value doesn't consume a random number.
    return range.f_from == range.f_to ? range.f_from : Random::Effects().Float(range.f_from, range.f_to);
}

// Visits the object and its active descendants. Doesn't allocate, because effects start during the game.
template <class Action>
void ForEachBelow(const SceneObject& object, const Action& action) {
    // An inactive object hides its whole branch, so nothing below it is visited either.
    if (!object.IsActiveInHierarchy()) return;
    for (const auto& component : object.Components()) {
        if (auto* system = dynamic_cast<ParticleSystem*>(component.get())) action(*system);
    }
    for (const SceneObject* child : object.Children()) ForEachBelow(*child, action);
}

Geometry::Uvs UvsOf(const Sprite* sprite) {
    // Starts at the bottom left and runs anticlockwise, the same order as the corners in OnFill.
    const UvRect uv = sprite ? sprite->Uv() : UvRect{};
    return {Vec2{uv.f_left, uv.f_bottom}, Vec2{uv.f_right, uv.f_bottom}, Vec2{uv.f_right, uv.f_top},
            Vec2{uv.f_left, uv.f_top}};
}

const TexturePtr& SoftDisc() {
    static const TexturePtr disc = [] {
        constexpr int SIZE = 64;
        Image image(SIZE, SIZE);
        for (int y = 0; y < SIZE; ++y) {
            for (int x = 0; x < SIZE; ++x) {
                // Maps pixel centres to -1 to 1, so the disc is symmetrical: the first pixel is at
                // -0.984 and the last at 0.984.
                const Vec2 p{(float(x) + 0.5f) / SIZE * 2 - 1, (float(y) + 0.5f) / SIZE * 2 - 1};
                const float light = Maths::Clamp01(1 - p.Length());
                std::fill_n(image.At(x, y), 3, uint8_t{255});
                // Only alpha fades, from the centre to zero at radius 1; the colour stays white up
                // to the corners.
                image.At(x, y)[3] = static_cast<uint8_t>(Maths::SmoothStep(light) * 255);
            }
        }
        return Texture::FromImage("soft disc", std::move(image));
    }();
    return disc;
}

}  // namespace

// --- data binding

void ValueRange::Bind(Binder& binder) {
    binder.Field("from", f_from);
    binder.Field("to", f_to);
}

void ParticleSettings::Burst::Bind(Binder& binder) {
    binder.Field("time", f_time);
    binder.Field("count", i_count);
}

void ParticleSettings::Bind(Binder& binder) {
    binder.Field("duration", f_duration);
    binder.Field("loops", b_loops);
    binder.Field("playsWhenEnabled", b_playsWhenEnabled);
    binder.Field("delay", f_delay);
    binder.Field("rate", f_rate);
    binder.Field("bursts", l_bursts);
    binder.Field("most", i_maxParticles);
    binder.Field("shape", m_shape);
    binder.Field("shapeSize", v2_shapeSize);
    binder.Field("angle", m_angle);
    binder.Field("life", m_life);
    binder.Field("speed", m_speed);
    binder.Field("size", m_size);
    binder.Field("rotation", m_rotation);
    binder.Field("turn", m_turn);
    binder.Field("startColour", m_colour);  // "colour" is the tint of the whole drawable
    binder.Field("startColourTo", m_colourTo);
    binder.Field("gravity", v2_gravity);
    binder.Field("drag", f_drag);
    binder.Field("sway", f_sway);
    binder.Field("stretch", f_stretch);
    binder.Field("step", f_step);
    binder.Field("sizeOverLife", m_sizeOverLife);
    binder.Field("colourOverLife", m_colourOverLife);
    binder.Field("isWorldSpace", b_isWorldSpace);
}

void ParticleSystem::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("sprite", s_sprite);
    binder.Field("otherSprites", l_otherSprites);
    // The settings use the same binder level as the drawable and the sprites, so their keys must
    // differ from those.
    m_settings.Bind(binder);
}

void ParticleSystem::OnFieldsChanged() {
    Drawable::OnFieldsChanged();
    m_sprite = Atlas::FindSprite(s_sprite);
    if (!s_sprite.empty()) Ensure(m_sprite, "draw: sprite '{}' of '{}' not found", s_sprite, Object().Path());
    l_usedSprites.assign(1, m_sprite);
    for (const std::string& name : l_otherSprites) {
        const Sprite* other = Atlas::FindSprite(name);
        // OnFill sets one texture for all particles, so each sprite must come from the first one's
        // atlas. Without a first sprite, no other fits.
        const bool fits = other && m_sprite && other->m_atlas == m_sprite->m_atlas;
        if (Ensure(fits, "draw: sprite '{}' of '{}' isn't in the same atlas as the first", name, Object().Path()))
            l_usedSprites.push_back(other);
    }
}

void ParticleSystem::SetSprite(const Sprite* sprite) {
    if (m_sprite == sprite) return;
    m_sprite = sprite;
    // Keeps the name in step with the pointer, because OnFieldsChanged looks the sprite up again
    // by this name.
    s_sprite = sprite ? sprite->m_atlas->Name() + "/" + sprite->s_name : "";
    l_otherSprites.clear();
    // With an empty list, OnFill uses m_sprite for all particles.
    l_usedSprites.clear();
    MarkChanged();
}

// --- playback

void ParticleSystem::OnEnable() {
    Drawable::OnEnable();
    // Starts only this system; those below decide by their own setting when they are enabled.
    if (m_settings.b_playsWhenEnabled) Play(false);
}

void ParticleSystem::OnDisable() {
    Drawable::OnDisable();
    b_isPlaying = false;
    l_particles.clear();
}

void ParticleSystem::Play(bool withChildren) {
    if (withChildren) {
        // The visit includes this object, so this system starts through it as well. If the object
        // is inactive, nothing starts, whereas Stop and Clear still affect this system.
        ForEachBelow(Object(), [](ParticleSystem& system) { system.Play(false); });
        return;
    }
    if (b_isPlaying) return;
    b_isPlaying = true;
    // The delay is a negative start time; EmitFor emits nothing until it reaches 0.
    f_time = -m_settings.f_delay;
    f_pendingParticles = 0;
    l_particles.reserve(size_t(EstimatedCount()));
}

// Estimates the maximum number of particles, to reserve their memory in advance.
int ParticleSystem::EstimatedCount() const {
    // Rate times the longest life is the number alive at once: 20 per second living 0.5 to 2
    // seconds give 41, and a burst of 10 makes it 51. Overlapping cycles can exceed this; the list
    // then grows.
    float count = m_settings.f_rate * std::max(m_settings.m_life.f_from, m_settings.m_life.f_to) + 1;
    for (const ParticleSettings::Burst& burst : m_settings.l_bursts) count += float(burst.i_count);
    // The inner maximum keeps the upper limit from falling below 0, which std::clamp requires.
    return int(std::clamp(count, 0.0f, float(std::max(m_settings.i_maxParticles, 0))));
}

void ParticleSystem::Stop(bool withChildren) {
    if (withChildren) ForEachBelow(Object(), [](ParticleSystem& system) { system.Stop(false); });
    b_isPlaying = false;
}

void ParticleSystem::Clear(bool withChildren) {
    if (withChildren) ForEachBelow(Object(), [](ParticleSystem& system) { system.Clear(false); });
    l_particles.clear();
    MarkChanged();
}

void ParticleSystem::OnFrame() {
    if (Clock::FrameTime() <= 0 || !IsAlive()) return;
    f_sinceStep += Clock::FrameTime();
    if (!IsStepDue()) return;
    // Takes the time of all frames since the last step, so a longer f_step makes the motion
    // coarser but not slower.
    const float seconds = std::exchange(f_sinceStep, 0.0f);
    // Must run before the emission: new particles are already advanced to the present and would
    // otherwise move twice.
    Step(seconds);
    if (b_isPlaying) EmitFor(seconds);
    MarkChanged();
}

// The first step is immediate.
bool ParticleSystem::IsStepDue() const {
    return l_particles.empty() || Clock::IsStepDue(Clock::GameTime(), Clock::FrameTime(), m_settings.f_step);
}

void ParticleSystem::Step(float seconds) {
    // Exponential decay gives the same drag however the time is divided: two steps of 0.1 s slow a
    // particle as much as one of 0.2 s.
    const float kept = std::exp(-m_settings.f_drag * seconds);
    const Vec2 pull = Gravity() * seconds;
    for (Particle& particle : l_particles) {
        particle.f_age += seconds;
        particle.v2_velocity = (particle.v2_velocity + pull) * kept;
        particle.v3_place += Vec3(particle.v2_velocity * seconds);
        particle.f_rotation += particle.f_turn * seconds;
    }
    std::erase_if(l_particles, [](const Particle& particle) { return particle.f_age >= particle.f_life; });
}

// Splits the time at the points where the emission restarts.
void ParticleSystem::EmitFor(float seconds) {
    // A cycle without length would never use up the seconds, and the loop below wouldn't end for a
    // looping effect.
    const float duration = std::max(m_settings.f_duration, 0.01f);
    while (seconds > 0 && b_isPlaying) {
        const float until = f_time < 0 ? 0 : duration;
        // Goes at most to the next boundary, which is the end of the delay or of the cycle. With
        // duration 1, time 0.9 and 0.3 s to go, a looping effect emits for 0.9 to 1 with 0.2 s
        // left over, then for 0 to 0.2.
        const float step = std::min(seconds, until - f_time);
        const float before = f_time;
        seconds -= step;
        // Sets the boundary exactly, because a sum could end just below it through rounding.
        f_time = step >= until - before ? until : before + step;
        if (before >= 0) EmitBetween(before, f_time, seconds);
        if (f_time < duration) continue;
        if (m_settings.b_loops)
            f_time = 0;
        else
            b_isPlaying = false;
    }
}

// since: seconds between the end of this interval and now. Particles emitted earlier have already moved further.
void ParticleSystem::EmitBetween(float from, float to, float since) {
    for (const ParticleSettings::Burst& burst : m_settings.l_bursts) {
        // The interval excludes its end, so a burst on the border of two steps happens once. A
        // burst at or after the end of the cycle never happens.
        if (burst.f_time < from || burst.f_time >= to) continue;
        for (int i = 0; i < burst.i_count; ++i) AddParticle(to - burst.f_time + since);
        // Called even if the particle limit left no room. Handlers mustn't add or remove bursts,
        // since the loop is still iterating over them.
        OnBurst();
    }
    if (m_settings.f_rate <= 0) return;
    f_pendingParticles += m_settings.f_rate * (to - from);
    while (f_pendingParticles >= 1) {
        f_pendingParticles -= 1;
        // What remains pending tells how long ago this particle was due. With rate 10 and 0.25 s,
        // 2.5 are pending: two particles get ages of 0.15 and 0.05 s, and 0.5 is kept for the next
        // interval.
        AddParticle(f_pendingParticles / m_settings.f_rate + since);
    }
}

void ParticleSystem::Emit(int count) {
    // Also works while stopped, because existing particles keep the system alive in OnFrame.
    for (int i = 0; i < count; ++i) AddParticle(0);
    MarkChanged();
}

void ParticleSystem::AddParticle(float age) {
    // At the limit new particles are dropped; old ones aren't replaced.
    if (int(l_particles.size()) >= m_settings.i_maxParticles) return;
    Random& random = Random::Effects();
    const float angle = Draw(m_settings.m_angle) * Maths::RADIANS_PER_DEGREE;
    // Used for both the place and the velocity, so particles of round shapes fly away from the
    // centre.
    const Vec2 direction{std::cos(angle), std::sin(angle)};
    Vec2 place;
    switch (m_settings.m_shape) {
        case ParticleSettings::Shape::Point: break;
        case ParticleSettings::Shape::Circle:  // the square root distributes them evenly over the area
            // A quarter of the random values are below 0.25 and land within half the radius, which
            // is a quarter of the area.
            place = direction * m_settings.v2_shapeSize * std::sqrt(random.Value());
            break;
        case ParticleSettings::Shape::Ring: place = direction * m_settings.v2_shapeSize; break;
        case ParticleSettings::Shape::Box:
            place = Vec2{random.Value() - 0.5f, random.Value() - 0.5f} * m_settings.v2_shapeSize;
            break;
    }
    Particle particle;
    particle.v3_place = place;
    particle.v2_velocity = direction * Draw(m_settings.m_speed);
    particle.f_rotation = Draw(m_settings.m_rotation);
    particle.f_turn = Draw(m_settings.m_turn);
    particle.f_size = Draw(m_settings.m_size);
    // OnFill divides by the life, so it must not be 0.
    particle.f_life = std::max(Draw(m_settings.m_life), 0.001f);
    particle.f_age = age;
    if (l_usedSprites.size() > 1) particle.i_spriteSeed = random.Next();
    particle.m_colour = m_settings.m_colour;
    if (m_settings.m_colourTo) {
        particle.m_colour = Maths::Lerp(particle.m_colour, *m_settings.m_colourTo, random.Value());
    }
    if (m_settings.b_isWorldSpace) MoveToWorld(particle);
    // Comes after the conversion, so that place and velocity have the same units. Only straight
    // flight is caught up; gravity, drag and turning begin with the next step.
    particle.v3_place += Vec3(particle.v2_velocity * age);
    // After a long frame, a particle may already have outlived its life.
    if (age < particle.f_life) l_particles.push_back(particle);
}

// --- coordinate spaces

Vec2 ParticleSystem::Gravity() const {
    if (m_settings.v2_gravity == Vec2{} || !m_settings.b_isWorldSpace) return m_settings.v2_gravity;
    // World gravity grows with the object's size but isn't rotated with it: -10 at scale 2 becomes
    // -20, still straight down.
    return m_settings.v2_gravity * Object().Scale().y;
}

void ParticleSystem::MoveToWorld(Particle& particle) const {
    particle.v3_place = Object().PointToWorld(particle.v3_place);
    particle.v2_velocity = Object().VectorToWorld(particle.v2_velocity);
    particle.f_size *= Object().Scale().x;
}

void ParticleSystem::MoveToLocal(Particle& particle) const {
    particle.v3_place = Object().PointToLocal(particle.v3_place);
    particle.v2_velocity = Object().VectorToLocal(particle.v2_velocity);
    const float scale = Object().Scale().x;
    // An object scaled to 0 has no inverse; the size then stays as it is.
    if (scale != 0) particle.f_size /= scale;
}

void ParticleSystem::SetWorldSpace(bool world) {
    if (m_settings.b_isWorldSpace == world) return;
    m_settings.b_isWorldSpace = world;
    // Converts the living particles so that they stay where they are on the screen. Writing the
    // setting directly would leave them in the old units.
    for (Particle& particle : l_particles) {
        if (world)
            MoveToWorld(particle);
        else
            MoveToLocal(particle);
    }
    MarkChanged();
}

// --- drawing

// Returns the sprite's visible area relative to its centre. Its longer side, including the trimmed margin, has length
// 1.
Rect ParticleSystem::NormalisedArea(const Sprite* sprite) {
    if (!sprite) return {-0.5f, -0.5f, 1, 1};
    const Vec2 whole = sprite->Size();
    // At least 1, so that an empty sprite doesn't divide by 0. With a whole size of 100 x 50 and a
    // left margin of 10, the area starts at (10 - 50) / 100 = -0.4.
    const float side = std::max({whole.x, whole.y, 1.0f});
    return {(sprite->m_pad.f_left - whole.x / 2) / side, (sprite->m_pad.f_bottom - whole.y / 2) / side,
            sprite->w / side, sprite->h / side};
}

void ParticleSystem::OnFill(Geometry& geometry) {
    geometry.SetTexture(m_sprite ? m_sprite->m_atlas->GetTexture() : SoftDisc());
    const Sprite* sprite = m_sprite;
    Rect shape = NormalisedArea(sprite);
    Geometry::Uvs uvs = UvsOf(sprite);
    for (const Particle& particle : l_particles) {
        const float life = particle.f_age / particle.f_life;
        const float size = particle.f_size * m_settings.m_sizeOverLife.At(life);
        const Colour colour = particle.m_colour * m_settings.m_colourOverLife.At(life) * geometry.TintColour();
        if (size <= 0 || colour.a <= 0) continue;

        // The seed stays with the particle, so it shows the same sprite in each frame. Shape and
        // texture coordinates are only recalculated when the sprite differs from that of the
        // particle drawn before.
        if (l_usedSprites.size() > 1 && sprite != l_usedSprites[particle.i_spriteSeed % l_usedSprites.size()]) {
            sprite = l_usedSprites[particle.i_spriteSeed % l_usedSprites.size()];
            shape = NormalisedArea(sprite);
            uvs = UvsOf(sprite);
        }
        float angle = particle.f_rotation * Maths::RADIANS_PER_DEGREE;
        float length = size;
        if (m_settings.f_stretch > 0) {
            // Turns the picture's upward axis into the direction of flight, replacing the
            // particle's own rotation: a velocity of (1, 0) gives -90 degrees, and up becomes (1,
            // 0).
            angle = std::atan2(-particle.v2_velocity.x, particle.v2_velocity.y);
            // With size 0.5, speed 10 and stretch 0.1 the length is 1.5; the width stays 0.5.
            length += particle.v2_velocity.Length() * m_settings.f_stretch;
        }
        const Vec2 right = Vec2{std::cos(angle), std::sin(angle)} * size;
        const Vec2 up = Vec2{-std::sin(angle), std::cos(angle)} * length;
        Vec3 place = particle.v3_place;
        // Added only for drawing and not stored, so it doesn't accumulate. It starts and ends at 0
        // and first reaches the full sway after a sixth of the life.
        if (m_settings.f_sway != 0) place.x += m_settings.f_sway * std::sin(life * SWAY_CYCLES * 2 * Maths::PI);
        const auto corner = [&](float x, float y) { return place + Vec3(right * x + up * y); };
        geometry.AddQuad(Geometry::Corners{corner(shape.x, shape.y), corner(shape.Right(), shape.y),
                                           corner(shape.Right(), shape.Top()), corner(shape.x, shape.Top())},
                         uvs, {colour, colour, colour, colour});
    }
}
