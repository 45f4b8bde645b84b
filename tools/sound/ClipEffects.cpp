#include "tools/sound/Effects.h"

// Touch sounds of the short films: five notes each, selected by their number.

namespace {

void Bell(Sound& sound, int note) { sound.Bell(0, HertzAbove("C6", note), 1.3, 0.8); }

void Drop(Sound& sound, int note) {
    sound.Wood(0, HertzAbove("C5", note), 0.16, 0.9, -9);
    sound.Noise(0.02, {900, 5000}, {500, 2000}, 0.35, 0.01, 0.35);
    sound.Bell(0.09, HertzAbove("C6", note), 0.3, 0.25, -5);
}

void Tick(Sound& sound, int note) {
    sound.Wood(0, HertzAbove("C6", note), 0.05, 0.8);
    sound.Wood(0.12, HertzAbove("C5", note), 0.09, 0.6);
}

void Puff(Sound& sound, int note) {
    sound.Noise(0, {500, 3500}, {250, 1200}, 0.4, 0.015, 0.9);
    for (const int above : {0, 2}) sound.Bell(0.03, HertzAbove("C5", note + above), 0.35, 0.35, 1);
}

template <int NOTE>
void Add(std::vector<Effect>& effects) {
    static constexpr std::string_view EFFECT_NAMES[][5] = {
        {"clip_bell0", "clip_bell1", "clip_bell2", "clip_bell3", "clip_bell4"},
        {"clip_drop0", "clip_drop1", "clip_drop2", "clip_drop3", "clip_drop4"},
        {"clip_tick0", "clip_tick1", "clip_tick2", "clip_tick3", "clip_tick4"},
        {"clip_puff0", "clip_puff1", "clip_puff2", "clip_puff3", "clip_puff4"}};
    effects.push_back({EFFECT_NAMES[0][NOTE], Loud::f_action, [](Sound& s) { Bell(s, NOTE); }});
    effects.push_back({EFFECT_NAMES[1][NOTE], Loud::f_action, [](Sound& s) { Drop(s, NOTE); }});
    effects.push_back({EFFECT_NAMES[2][NOTE], Loud::f_action, [](Sound& s) { Tick(s, NOTE); }});
    effects.push_back({EFFECT_NAMES[3][NOTE], Loud::f_action, [](Sound& s) { Puff(s, NOTE); }});
}

}  // namespace

std::vector<Effect> ClipEffects() {
    std::vector<Effect> effects;
    Add<0>(effects);
    Add<1>(effects);
    Add<2>(effects);
    Add<3>(effects);
    Add<4>(effects);
    return effects;
}
