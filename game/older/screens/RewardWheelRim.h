#pragma once

#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Pictures.h"
#include "game/older/screens/RewardWheelArm.h"

#include <array>

// The rim of the reward wheel: light bulbs, and pegs that deflect the pointer with a sound.
class RewardWheelRim : public Component {
public:
    static constexpr int PEGS = 24;

    Ref<RewardWheelArm> board;       // the rotating part, which may be an arm
    Ref<SceneObject> template_bulb;  // copied for all bulbs; its child is the glow
    Ref<SceneObject> trans_pointer;  // rotates around its pivot
    Ref<SoundSource> sfx;

    // Rotating arms don't need a pointer.
    void Follow(RewardWheelArm& arm, bool needsPointer);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    struct Bulb {
        Ref<SpriteWidget> m_glass, m_glow;
        float f_light = -1;
    };
    float BulbBrightness(int index) const;
    void UpdateBulbs();
    void UpdatePointer(float frameTime);

    std::array<Bulb, PEGS> l_bulbs;
    std::shared_ptr<const SoundClip> m_tick;
    int i_passedPegs = 0;
    float f_time = 0, f_sinceTick = 0, f_deflection = 0;  // in seconds, seconds and degrees
};
