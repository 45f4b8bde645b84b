/*
 * Starts, times and stops two sets of rocket animations. Play picks a small rocket by seat and
 * extends f_timer, which Update counts down to decide how long the audio source stays enabled.
 * PlayBig hands out the large rockets in turn and schedules the hiding of each under its own ID,
 * by which a later start or Stop cancels it.
 */
#include "game/board/effects/EffectsContainer.h"

#include "engine/base/Clock.h"
#include "engine/motion/Timeline.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"

// Rockets: small ones fly across all boards of a match, large ones across the player's own.

namespace {

constexpr std::array<const char*, 4> SMALL_ROCKET_STATES{"rocket_self_", "rocket_A_", "rocket_B_", "rocket_C_"};
constexpr float SMALL_ROCKET_SECONDS = 12;  // at speed 1
constexpr float BIG_ROCKET_SECONDS = 3;     // at any speed

std::string BigRocketID(size_t index) { return fmt::format("rocket_big_{}", index); }

}  // namespace

void EffectsContainer::Rocket::Play(bool clockwise, int seat, float speed) {
    // Seats count from 0, the player's own, in the order of SMALL_ROCKET_STATES. A negative seat
    // turns into a huge index and fails the size check: no rocket flies, but the sound is still
    // requested.
    const auto index = static_cast<size_t>(seat);
    if (Animator* rocket = index < rocket_small.size() ? rocket_small[index].Get() : nullptr) {
        rocket->speed = speed;
        rocket->Play(std::string(SMALL_ROCKET_STATES[index]) + (clockwise ? "CW" : "CCW"));
    }
    AudioSet::playSFX("mp_rocket", as_rocket ? &as_rocket->Object() : nullptr);
    // Speed 2 needs 6 seconds. If 9 are left from an earlier rocket, the timer stays at 9, so the
    // shorter flight doesn't cut off the longer one.
    f_timer = std::max(f_timer, SMALL_ROCKET_SECONDS / speed);
}

void EffectsContainer::Rocket::PlayBig(int seat, bool clockwise, float speed) {
    if (rocket_big.empty()) return;
    const auto index = static_cast<size_t>(i_index_big);
    // With three rockets the index runs 0, 1, 2, 0, so the one started longest ago is reused
    // first.
    i_index_big = (i_index_big + 1) % static_cast<int>(rocket_big.size());
    if (Animator* rocket = rocket_big[index]) {
        rocket->Object().SetActive(true);
        const ResourceController* resources = ResourceController::Instance;
        const Sprite* picture = resources ? resources->GetRocketSpriteBig(seat) : nullptr;
        if (picture && index < spr_rocket_big.size()) spr_rocket_big[index]->SetSprite(picture);
        rocket->speed = speed;
        rocket->Play(clockwise ? "rocket_big_CW" : "rocket_big_CCW");
        // Otherwise the hiding scheduled for this rocket's previous flight could deactivate it in
        // the middle of the new one.
        Timelines::Kill(BigRocketID(index));
        Sequence()
            .AppendInterval(BIG_ROCKET_SECONDS)
            .AppendCallback([rocket = rocket_big[index]] {
                if (rocket) rocket->Object().SetActive(false);
            })
            .SetId(BigRocketID(index));
    }
    AudioSet::playSFX("mp_rocketcover", as_rocket ? &as_rocket->Object() : nullptr);
}

void EffectsContainer::Rocket::Stop() {
    // The next Update then disables the audio source.
    f_timer = 0;
    for (size_t i = 0; i < rocket_small.size() && i < SMALL_ROCKET_STATES.size(); ++i) {
        if (!rocket_small[i]) continue;
        rocket_small[i]->speed = 1;
        rocket_small[i]->Play(std::string(SMALL_ROCKET_STATES[i]) + "stop");
    }
    for (size_t i = 0; i < rocket_big.size(); ++i) {
        if (!rocket_big[i]) continue;
        Timelines::Kill(BigRocketID(i));
        rocket_big[i]->speed = 1;
        rocket_big[i]->Play("rocket_big_stop");
    }
}

void EffectsContainer::Rocket::Update() {
    if (!as_rocket) return;
    f_timer -= Clock::FrameTime();
    as_rocket->SetEnabled(f_timer > 0);
}

void EffectsContainer::Rocket::Bind(Binder& binder) {
    FIELD(rocket_small);
    FIELD(rocket_big);
    FIELD(spr_rocket_big);
    FIELD(as_rocket);
    FIELD(f_timer, {.readOnly = true});
}
