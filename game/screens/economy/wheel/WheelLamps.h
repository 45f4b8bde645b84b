#pragma once

#include "engine/sound/SoundSource.h"
#include "engine/widgets/Pictures.h"
#include "game/screens/economy/wheel/WheelController.h"

#include <vector>

// The pegs of a wheel are little lamps. They breathe while it waits, join to a ring of light while it turns
// fast, flash and tick as they pass the pointer, and celebrate what came.
class WheelLamps : public Component {
public:
    Ref<WheelController> wheel;
    Ref<SceneObject> template_lamp;  // on the rim at angle 0, with a glow as its child
    Ref<SoundSource> sfx;            // of its own: each tick has its volume
    std::vector<Colour> l_colours;   // by turns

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
    float Light(size_t index) const;
    float Celebration() const;

    std::vector<Lamp> l_lamps;
    std::shared_ptr<const SoundClip> m_tick;
    int i_passed = 0;
    float f_sinceTick = 0, f_time = 0, f_sinceLanding = 0;
};
