/*
 * Animates the edge of the wheel from the state of the arm it follows. Each frame compares the
 * arm's angle with the last one to find passed pegs, which push the pointer and make a sound, and
 * then repaints the bulbs. board is read without a check, so Follow has to name an existing arm
 * before frames run.
 */
#include "game/older/screens/RewardWheelRim.h"

#include "engine/base/Clock.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/older/screens/ScenePart.h"

#include <cmath>

REGISTER_COMPONENT(RewardWheelRim);

namespace {

constexpr float BETWEEN_PEGS = 360.0f / RewardWheelRim::PEGS;

}  // namespace

void RewardWheelRim::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(board);
    FIELD(template_bulb, PART);
    FIELD(trans_pointer, PART);
    FIELD(sfx, PART);
}

// Halfway between two pegs.
void RewardWheelRim::OnCreate() {
    // Read before the loop, because the template becomes the first bulb and is moved in the first
    // pass. The bulbs end up at 7.5, 22.5 and so on up to 352.5 degrees.
    const Vec3 first = template_bulb->LocalPosition();
    for (int i = 0; i < PEGS; ++i) {
        SceneObject& bulb = i == 0 ? *template_bulb : template_bulb->Copy(template_bulb->Parent());
        bulb.SetLocalPosition(Quat::FromEuler({0, 0, BETWEEN_PEGS * (static_cast<float>(i) + 0.5f)}) * first);
        l_bulbs[static_cast<size_t>(i)] = {.m_glass = bulb.Get<SpriteWidget>(),
                                           .m_glow = bulb.Child(0)->Get<SpriteWidget>()};
    }
}

void RewardWheelRim::Follow(RewardWheelArm& arm, bool needsPointer) {
    board = &arm;
    trans_pointer->SetActive(needsPointer);
}

void RewardWheelRim::OnEnable() {
    m_tick = AudioSet::getSFX("wheel_peg");
    f_time = f_deflection = 0;
    if (sfx) AudioController::RegisterAudioSource(*sfx, AudioType::SFX);
}

void RewardWheelRim::OnDisable() {
    if (sfx) AudioController::RemoveAudioSource(*sfx, AudioType::SFX);
}

void RewardWheelRim::OnFrame() {
    const float frameTime = Clock::UnscaledFrameTime();
    f_time += frameTime;
    UpdatePointer(frameTime);
    UpdateBulbs();
}

// Each peg deflects the pointer, which then falls back.
void RewardWheelRim::UpdatePointer(float frameTime) {
    constexpr float MIN_TICK_INTERVAL = 1.0f / 16, MIN_TICK_VOLUME = 0.25f, MIN_VOLUME_SPEED = 540,
                    DEFLECTION_DEGREES = 17, RETURN_SPEED = 190;
    f_sinceTick += frameTime;
    // The full deflection of 17 degrees is gone after about 0.09 seconds.
    f_deflection = std::max(0.0f, f_deflection - RETURN_SPEED * frameTime);
    // Rounds down rather than towards 0, which would put -14 and 14 degrees in the same gap and
    // miss the peg at 0.
    const int passed = static_cast<int>(std::floor(board->m_wheelAngle / BETWEEN_PEGS));
    if (passed != i_passedPegs && !board->b_ended) {
        f_deflection = DEFLECTION_DEGREES;
        // Limits the sound to 16 per second. The pointer still moves for pegs that stay silent.
        if (sfx && f_sinceTick >= MIN_TICK_INTERVAL) {
            f_sinceTick = 0;
            // Fast pegs are quieter: full volume near standstill, 0.625 at 270 degrees per second
            // and 0.25 from 540.
            sfx->SetVolume(
                Maths::Lerp(1.0f, MIN_TICK_VOLUME, Maths::Clamp01(std::abs(board->m_velocity) / MIN_VOLUME_SPEED)));
            sfx->PlayOneShot(m_tick);
        }
    }
    // Also updated at rest, so that resetting the wheel to 0 doesn't count as a passed peg later.
    i_passedPegs = passed;
    trans_pointer->SetLocalEuler({0, 0, f_deflection});
}

// While spinning, three lights run around the rim; otherwise every second one pulses.
float RewardWheelRim::BulbBrightness(int index) const {
    constexpr int APART_LIGHTS = 8;
    constexpr float BULBS_PER_SECOND = 14, PULSE_SECONDS = 1.4f;
    if (board->b_ended) {
        // Odd bulbs are half a period ahead, so they are brightest, at 1, when even ones are
        // dimmest, at 0.1.
        const float part = f_time / PULSE_SECONDS + 0.5f * static_cast<float>(index % 2);
        return 0.55f + 0.45f * std::sin(part * 2 * Maths::PI);
    }
    // Counts from 0 to 8: the brightness is 1 at 0, 0.5 at 2, and stays at 0.12 from about 3.5.
    // The number of bulbs is a multiple of 8, so the pattern has no seam.
    const float behind = std::fmod(f_time * BULBS_PER_SECOND + static_cast<float>(index), APART_LIGHTS);
    return std::max(0.12f, 1 - behind / 4);
}

void RewardWheelRim::UpdateBulbs() {
    constexpr Colour GLOW_COLOUR{1, 0.82f, 0.42f}, UNLIT_COLOUR{0.5f, 0.38f, 0.22f};
    constexpr float MIN_STEP = 0.02f;
    for (int i = 0; i < PEGS; ++i) {
        Bulb& bulb = l_bulbs[static_cast<size_t>(i)];
        const float light = BulbBrightness(i);
        // Compares with the brightness last painted, not that of the last frame, so slow changes
        // add up until they are drawn. The initial -1 forces the first painting.
        if (std::abs(light - bulb.f_light) < MIN_STEP) continue;
        bulb.f_light = light;
        bulb.m_glass->SetColour(Maths::Lerp(UNLIT_COLOUR, Colour{1, 0.95f, 0.8f}, light));
        bulb.m_glow->SetColour(GLOW_COLOUR.WithAlpha(0.75f * light));
    }
}
