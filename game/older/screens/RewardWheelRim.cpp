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
    f_time = f_flick = 0;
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
    constexpr float MIN_TICK_INTERVAL = 1.0f / 16, QUIETEST = 0.25f, FAST = 540, LIFTED = 17, BACK = 190;
    f_sinceTick += frameTime;
    f_flick = std::max(0.0f, f_flick - BACK * frameTime);
    const int passed = static_cast<int>(std::floor(board->m_wheelAngle / BETWEEN_PEGS));
    if (passed != i_passed && !board->b_ended) {
        f_flick = LIFTED;
        if (sfx && f_sinceTick >= MIN_TICK_INTERVAL) {
            f_sinceTick = 0;
            sfx->SetVolume(Maths::Lerp(1.0f, QUIETEST, Maths::Clamp01(std::abs(board->m_velocity) / FAST)));
            sfx->PlayOneShot(m_tick);
        }
    }
    i_passed = passed;
    trans_pointer->SetLocalEuler({0, 0, f_flick});
}

// While spinning, three lights run around the rim; otherwise every second one pulses.
float RewardWheelRim::BulbBrightness(int index) const {
    constexpr int APART_LIGHTS = 8;
    constexpr float RUN = 14, BREATH = 1.4f;
    if (board->b_ended) {
        const float part = f_time / BREATH + 0.5f * static_cast<float>(index % 2);
        return 0.55f + 0.45f * std::sin(part * 2 * Maths::PI);
    }
    const float behind = std::fmod(f_time * RUN + static_cast<float>(index), APART_LIGHTS);
    return std::max(0.12f, 1 - behind / 4);
}

void RewardWheelRim::UpdateBulbs() {
    constexpr Colour WARM{1, 0.82f, 0.42f}, OFF{0.5f, 0.38f, 0.22f};
    constexpr float MIN_STEP = 0.02f;
    for (int i = 0; i < PEGS; ++i) {
        Bulb& bulb = l_bulbs[static_cast<size_t>(i)];
        const float light = BulbBrightness(i);
        if (std::abs(light - bulb.f_light) < MIN_STEP) continue;
        bulb.f_light = light;
        bulb.m_glass->SetColour(Maths::Lerp(OFF, Colour{1, 0.95f, 0.8f}, light));
        bulb.m_glow->SetColour(WARM.WithAlpha(0.75f * light));
    }
}
