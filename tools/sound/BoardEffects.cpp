#include "tools/sound/Effects.h"

namespace {

// A tile glides over the ground and stops with a soft note.
void Move(Sound& sound, std::string_view note) {
    sound.Noise(0, {300, 2200}, 0.13, 0.03, 0.5);
    sound.Wood(0.09, Hertz(note), 0.16, 0.5);
}

// Two buildings collide and a new one rises. All four variants begin alike; the second knock and the bell differ.
void Merge(Sound& sound, std::string_view knock, std::string_view bell) {
    sound.Noise(0, {800, 5000}, 0.03, 0.002, 0.3);
    sound.Wood(0, Hertz("C4"), 0.30, 1, -3);
    sound.Wood(0.045, Hertz(knock), 0.30, 0.8);
    sound.Bell(0.045, Hertz(bell), 0.35, 0.5);
}

void Gem(Sound& sound, std::string_view note) {
    sound.Bell(0, Hertz(note), 0.4);
    sound.Bell(0.06, HertzAbove(note, 2), 0.4, 0.8);
}

void NewBuilding(Sound& sound) {
    sound.Bells(0, {"C5", "E5", "G5", "C6"}, 0.075, 0.9);
    for (int i = 0; i < 12; ++i) {  // shimmer
        sound.Bell(0.3 + i * 0.04, HertzAbove("C7", int(sound.dice.Between(0, 5))), 0.15, 0.1 - i * 0.006);
    }
}

// The softer, higher notes of these two sounds are for speakers without bass.
void Refused(Sound& sound) {
    sound.Woods(0, {"G2", "E2"}, 0.08, 0.12);
    sound.Woods(0, {"G4", "E4"}, 0.08, 0.1, 0.6);
}

void AppearBlock(Sound& sound) {
    for (double at : {0.0, 0.13}) {
        sound.Wood(at, Hertz("G2"), 0.2, 1, 5);
        sound.Wood(at, Hertz("D4"), 0.15, 0.8);
        sound.Noise(at, {300, 2000}, 0.06, 0.002, 0.8);
    }
}

// Three blows of a hammer, and the building is finished.
void Upgrade(Sound& sound) {
    sound.Woods(0, {"G4", "C5", "E5"}, 0.09, 0.1);
    for (double at : {0.0, 0.09, 0.18}) sound.Noise(at, {2000, 7000}, 0.03, 0.001, 0.6);
    sound.Bells(0.29, {"G5", "C6"}, 0, 0.6, 0.6);
}

void Renew(Sound& sound) {
    sound.Noise(0, {300, 900}, {2500, 8000}, 0.4, 0.22, 0.6);
    sound.Bells(0.24, {"E5", "G5", "C6"}, 0.07, 0.5, 0.6);
}

void Remove(Sound& sound) {
    sound.Noise(0, {1200, 9000}, 0.09, 0.002, 1);
    sound.Wood(0.02, Hertz("C3"), 0.3, 1, 12);
}

void AppearIce(Sound& sound) {
    sound.Noise(0, {5000, 11000}, 0.3, 0.12, 0.12);
    sound.Bells(0, {"E7", "C7", "G7", "A7"}, 0.05, 0.35, 0.5);
}

void BreakIce(Sound& sound) {
    sound.Noise(0, {2500, 12000}, 0.08, 0.002, 0.7);
    for (int i = 0; i < 9; ++i) {  // splinters, less and less frequent and smaller
        const double at = 0.02 + i * i * 0.004;
        sound.Noise(at, {sound.dice.Between(3000, 6000), 12000}, 0.03, 0.002, 0.6 - i * 0.05);
        sound.Bell(at, HertzAbove("C7", int(sound.dice.Between(0, 6))), 0.08, 0.3 - i * 0.025);
    }
}

void AppearGap(Sound& sound) {
    sound.Noise(0, {250, 900}, {70, 250}, 0.5, 0.15);
    sound.Wood(0.15, Hertz("C2"), 0.3, 0.4, 7);
}

}  // namespace

std::vector<Effect> BoardEffects() {
    using namespace Loud;
    return {
        {"move0", f_touch, [](Sound& s) { Move(s, "C3"); }},
        {"move1", f_touch, [](Sound& s) { Move(s, "D3"); }},
        {"move2", f_touch, [](Sound& s) { Move(s, "E3"); }},
        {"move3", f_touch, [](Sound& s) { Move(s, "G3"); }},
        {"merge0", f_merge, [](Sound& s) { Merge(s, "G4", "C5"); }},
        {"merge1", f_merge, [](Sound& s) { Merge(s, "A4", "E5"); }},
        {"merge2", f_merge, [](Sound& s) { Merge(s, "D5", "G5"); }},
        {"merge3", f_merge, [](Sound& s) { Merge(s, "C4", "C6"); }},
        {"gem0", f_gem, [](Sound& s) { Gem(s, "E6"); }},
        {"gem1", f_gem, [](Sound& s) { Gem(s, "G6"); }},
        {"gem2", f_gem, [](Sound& s) { Gem(s, "A6"); }},
        {"gem3", f_gem, [](Sound& s) { Gem(s, "C7"); }},
        {"new", f_newBuilding, NewBuilding},
        {"move_blocked", f_touch, Refused},

        {"rewind", f_action, Woods({"C5", "A4", "G4", "E4", "D4"}, 0.045, 0.2)},
        {"renew", f_action, Renew},
        {"remove", f_action, Remove},
        {"upgrade", f_action, Upgrade},
        {"appear_disableItem", f_touch, Refused},

        {"appear_ice", f_action, AppearIce},
        {"break_ice", f_action, BreakIce},
        {"appear_gap", f_action, AppearGap},
        {"appear_block", f_action, AppearBlock},
    };
}
