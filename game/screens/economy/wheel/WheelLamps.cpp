#include "game/screens/economy/wheel/WheelLamps.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundSource.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(WheelLamps);

namespace {

constexpr int LAMPS = 24;
constexpr float DEGREES_PER_LAMP = 360.0f / LAMPS;

float Wave(float turns) { return 0.5f - 0.5f * std::cos(turns * 2 * std::numbers::pi_v<float>); }

}  // namespace

void WheelLamps::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(wheel);
    FIELD(template_lamp);
    FIELD(sfx);
    FIELD(l_colours);
}

void WheelLamps::OnCreate() {
    const Vec3 first = template_lamp->LocalPosition();
    for (int i = 0; i < LAMPS; ++i) {
        SceneObject& lamp = i == 0 ? *template_lamp : template_lamp->Copy(&Object());
        const Quat turn = Quat::FromEuler({0, 0, DEGREES_PER_LAMP * static_cast<float>(i)});
        lamp.SetLocalPosition(turn * first);
        l_lamps.push_back({.m_bulb = lamp.Get<SpriteWidget>(),
                           .m_glow = lamp.Child(0)->Get<SpriteWidget>(),
                           .m_colour = l_colours[static_cast<size_t>(i) % l_colours.size()]});
    }
}

void WheelLamps::OnEnable() {
    m_tick = AudioSet::getSFX("wheel_peg");
    f_time = f_sinceLanding = 0;
    AudioController::RegisterAudioSource(*sfx, AudioType::SFX);
}

void WheelLamps::OnDisable() { AudioController::RemoveAudioSource(*sfx, AudioType::SFX); }

// --- pegs

// The pointer releases a peg slightly after the top.
int WheelLamps::PassedPegs() const {
    constexpr float PEG_RELEASE_DEGREES = 3;
    return static_cast<int>(std::floor((wheel->board->f_angle + PEG_RELEASE_DEGREES) / DEGREES_PER_LAMP));
}

void WheelLamps::PassPegs(float frameTime) {
    const WheelBoardController& board = *wheel->board;
    f_sinceTick += frameTime;
    const int passed = PassedPegs();
    if (passed == i_passedPegs) return;
    i_passedPegs = passed;
    if (!board.b_loseVelocity_flat && !board.b_loseVelocity_curve) return;
    l_lamps[static_cast<size_t>((LAMPS - (passed + 1) % LAMPS) % LAMPS)].f_flash = 1;
    Tick();
}

// Ticks get louder as the wheel slows down.
void WheelLamps::Tick() {
    constexpr float MIN_TICK_INTERVAL = 1.0f / 16, MIN_TICK_VOLUME = 0.25f, MIN_VOLUME_SPEED = 700;
    if (f_sinceTick < MIN_TICK_INTERVAL) return;
    f_sinceTick = 0;
    const float speed = Maths::Clamp01(std::abs(wheel->board->f_velocity) / MIN_VOLUME_SPEED);
    sfx->SetVolume(Maths::Lerp(1.0f, MIN_TICK_VOLUME, speed));
    sfx->PlayOneShot(m_tick);
}

// --- light

float WheelLamps::CelebrationBrightness() const {
    constexpr float FLASH_DELAY_SECONDS = 0.55f, FLASH_SECONDS = 0.18f;
    const float flashes = (f_sinceLanding - FLASH_DELAY_SECONDS) / FLASH_SECONDS;
    return flashes < 0 ? 0 : flashes < 3 ? Wave(flashes) : 0.8f;
}

float WheelLamps::Brightness(size_t index) const {
    constexpr float BREATH_SECONDS = 1.2f, MIN_BRIGHTNESS = 0.2f, MIN_RING_SPEED = 500, MAX_RING_SPEED = 900;
    const WheelBoardController& board = *wheel->board;
    if (board.b_finished) return std::max(l_lamps[index].f_flash, CelebrationBrightness());
    if (board.f_velocity == 0)
        return MIN_BRIGHTNESS + 0.8f * Wave(f_time / BREATH_SECONDS + 0.5f * static_cast<float>(index % 2));
    const float ring =
        Maths::Clamp01((std::abs(board.f_velocity) - MIN_RING_SPEED) / (MAX_RING_SPEED - MIN_RING_SPEED));
    return std::max({MIN_BRIGHTNESS, ring, l_lamps[index].f_flash});
}

void WheelLamps::OnFrame() {
    constexpr float FLASH_FADE_SECONDS = 0.3f, UNLIT_SHADE = 0.45f;
    const float frameTime = Clock::UnscaledFrameTime();
    f_time += frameTime;
    f_sinceLanding = wheel->board->b_finished ? f_sinceLanding + frameTime : 0;
    PassPegs(frameTime);
    for (size_t i = 0; i < l_lamps.size(); ++i) {
        Lamp& lamp = l_lamps[i];
        const float light = Brightness(i), shade = Maths::Lerp(UNLIT_SHADE, 1.0f, light);
        lamp.m_bulb->SetColour({lamp.m_colour.r * shade, lamp.m_colour.g * shade, lamp.m_colour.b * shade, 1});
        lamp.m_glow->SetColour({lamp.m_colour.r, lamp.m_colour.g, lamp.m_colour.b, light});
        lamp.f_flash = std::max(0.0f, lamp.f_flash - frameTime / FLASH_FADE_SECONDS);
    }
}
