#pragma once

#include "engine/sound/SoundSource.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/economy/wheel/WheelController.h"

#include <vector>

// The pegs of a wheel are lamps. They pulse while the wheel is idle, form a ring of light while it turns fast, flash
// and tick as they pass the pointer, and celebrate the prize.
class WheelLamps : public Component {
public:
    Ref<WheelController> wheel;
    Ref<SceneObject> template_lamp;  // at angle 0 on the rim, with its glow as a child
    Ref<SoundSource> sfx;            // separate source, because each tick has its own volume
    std::vector<Colour> l_colours;   // used in turn

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    struct Lamp {
        Ref<SpriteWidget> m_bulb, m_glow;
        Colour m_colour;
        float f_flash = 0;
    };

    int PassedPegs() const;
    void PassPegs(float frameTime);
    void Tick();
    float Brightness(size_t index) const;
    float CelebrationBrightness() const;

    std::vector<Lamp> l_lamps;
    std::shared_ptr<const SoundClip> m_tick;
    int i_passedPegs = 0;
    float f_sinceTick = 0, f_time = 0, f_sinceLanding = 0;
};
