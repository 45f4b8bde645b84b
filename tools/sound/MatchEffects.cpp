#include "tools/sound/Effects.h"

namespace {

void Sweep(Sound& sound, Band from, Band to, double seconds) { sound.Noise(0, from, to, seconds, seconds * 0.6); }

void Thud(Sound& sound, double at, double strength = 1) {
    sound.Wood(at, Hertz("C2"), 0.45, strength, 12);
    sound.Noise(at, {80, 600}, 0.2, 0.002, strength * 0.8);
}

// The nine cells of a new row and column land one after the other.
void BoardGrows(Sound& sound) {
    for (int i = 0; i < 9; ++i) {
        sound.Wood(i * 0.06, HertzAbove("D4", i), 0.12, 0.8, 3);
        sound.Noise(i * 0.06, {600, 3000}, 0.04, 0.002, 0.4);
    }
    sound.Bells(0.54, {"C5", "G5"}, 0, 0.7, 0.6);
}

void BoardsChange(Sound& sound) {
    Sweep(sound, {300, 900}, {2000, 7000}, 0.5);
    sound.Noise(0.35, {2000, 7000}, {300, 900}, 0.5, 0.2);
    Thud(sound, 0.75, 0.7);
}

void FlaskExplodes(Sound& sound) {
    sound.Noise(0, {700, 9000}, {200, 2500}, 0.5, 0.003, 1);
    sound.Bells(0, {"A6", "E7", "C7"}, 0.03, 0.2, 0.35);
    Thud(sound, 0.01, 0.8);
}

// It ignites and whistles away.
void RocketFlies(Sound& sound) {
    Thud(sound, 0, 0.5);
    sound.Noise(0, {600, 3000}, {1500, 7000}, 1.1, 0.1, 0.3);
    sound.Whistle(0.05, 700, 2800, 1.1, 0.35, 0.6);
}

void BigRocketFlies(Sound& sound) {
    sound.Noise(0, {60, 300}, {300, 2500}, 2.0, 0.9);
    sound.Noise(0.8, {900, 4000}, {100, 500}, 1.4, 0.2, 0.7);
    Thud(sound, 0, 0.6);
}

// The rumble of a flying rocket; loops for as long as the flight takes.
void RocketLoop(Sound& sound) {
    for (int i = 0; i < 8; ++i) {  // overlapping swells; the last ones wrap around to the beginning
        sound.Noise(i * 0.25, {50, 320}, 1.0, 0.4, 0.8);
        sound.Noise(i * 0.25 + 0.1, {400, 1100}, 0.9, 0.4, 0.15);
    }
    sound.MakeLoop(2);
}

void LevelUp(Sound& sound) {
    sound.Bells(0, {"C5", "D5", "E5", "G5", "A5", "C6"}, 0.07, 0.6, 0.8);
    sound.Bells(0.45, {"E5", "G5", "C6"}, 0, 1.0, 0.6);
}

void Experience(Sound& sound) {  // a progress bar fills
    for (int i = 0; i < 10; ++i) sound.Wood(i * 0.07, HertzAbove("C4", i), 0.09, 0.5 + i * 0.05);
}

// Two coins on a table and a small bell.
void Coins(Sound& sound, std::string_view coin, std::string_view bell) {
    sound.Woods(0, {coin, coin}, 0.08, 0.1);
    sound.Bell(0.17, Hertz(bell), 0.4, 0.7);
}

// Wind skill: two gusts that howl softly.
void Wind(Sound& sound) {
    for (double at : {0.0, 0.65}) {
        sound.Noise(at, {200, 500}, {350, 900}, 0.8, 0.35);
        sound.Whistle(at, 330, 520, 0.7, 0.4, 0.12);
    }
}

// Stone skill.
void StonesFall(Sound& sound) {
    for (int i = 0; i < 7; ++i) {
        const double at = i * 0.09 + sound.dice.Between(0, 0.03), strength = 1 - 0.08 * i;
        const int step = int(sound.dice.Between(0, 5));
        sound.Wood(at, HertzAbove("C2", step), 0.18, strength, 4);
        sound.Wood(at, HertzAbove("C4", step), 0.1, 0.6 * strength, 4);
        sound.Noise(at, {300, 2500}, 0.07, 0.002, strength);
    }
}

// A crack, and splinters that scatter.
void StoneBreaks(Sound& sound) {
    sound.Noise(0, {700, 6000}, 0.09, 0.002, 1.6);
    sound.Wood(0, Hertz("C3"), 0.12, 1, 7);
    for (int i = 0; i < 8; ++i) {
        const double at = 0.07 + i * i * 0.006;
        sound.Wood(at, HertzAbove("E5", int(sound.dice.Between(0, 6))), 0.04, 0.6 - 0.06 * i);
        sound.Noise(at, {1500, 6000}, 0.02, 0.001, 0.6 - 0.06 * i);
    }
}

// Glass skill.
void GlassRings(Sound& sound, const Sound::Notes& notes, double gap) {
    sound.Bells(0, notes, gap, 0.9, 0.7);
    sound.Noise(0, {6000, 12000}, 0.5, 0.2, 0.1);
}

// Fire skill: loud sparks above a low flame.
void Fire(Sound& sound, double seconds) {
    sound.Noise(0, {80, 300}, {120, 600}, seconds, seconds * 0.35, 0.4);
    for (int i = 0; i < int(seconds * 40); ++i) {
        const double strength = sound.dice.Between(0.5, 2.5), low = sound.dice.Between(1500, 5000);
        sound.Noise(sound.dice.Between(0, seconds * 0.9), {low, 11000}, 0.015, 0.002, strength);
    }
}

void BombExplodes(Sound& sound) {
    Thud(sound, 0, 1.2);
    sound.Noise(0, {200, 6000}, {60, 500}, 0.9, 0.003, 1.2);
    Fire(sound, 0.8);
}

}  // namespace

std::vector<Effect> MatchEffects() {
    using namespace Loud;
    return {
        {"mp_confirm_btn", f_touch, Woods({"C5", "E5"}, 0.05, 0.07)},
        {"mp_reject_btn", f_touch, Woods({"C5", "A4"}, 0.05, 0.07)},
        {"mp_change_btn", f_touch, [](Sound& s) { s.Wood(0, Hertz("G5"), 0.07); }},

        {"countdown", f_touch, [](Sound& s) { s.Wood(0, Hertz("E4"), 0.14); }},
        {"countdown_start", f_action, Woods({"G4", "G4", "G4", "C5"}, 0.12, 0.2)},

        {"mp_5x5", f_action, BoardGrows},
        {"mp_changemap", f_action, BoardsChange},
        {"mp_diamond", f_action,
         [](Sound& s) {
             s.Noise(0, {2000, 6000}, {5000, 12000}, 0.3, 0.12, 0.2);
             s.Bells(0.08, {"C6", "G6", "E7"}, 0.04, 0.7);
         }},
        {"mp_overlevel6", f_action,
         [](Sound& s) {
             s.Noise(0, {200, 800}, {1500, 6000}, 0.5, 0.3, 0.6);
             s.Bells(0.3, {"A4", "E5", "A5"}, 0.04, 0.8, 0.7);
         }},
        {"otherplayer_gameover", f_action, Woods({"D4", "A3"}, 0.14, 0.25)},  // neutral: it may be good news

        {"mp_flask", f_action,
         [](Sound& s) {
             Sweep(s, {1500, 5000}, {500, 1500}, 0.35);
             s.Bells(0.22, {"E6", "C6"}, 0.05, 0.35, 0.7);
         }},
        {"mp_flaskcover", f_action,
         [](Sound& s) {
             Sweep(s, {1200, 4000}, {150, 500}, 0.7);
             s.Wood(0.45, Hertz("A2"), 0.35, 0.7, 5);
         }},
        {"mp_flaskexplode", f_action, FlaskExplodes},
        {"mp_flaskdroplevel", f_action,
         [](Sound& s) {
             s.Woods(0, {"G5", "E5", "C5", "G4"}, 0.07, 0.15);
             s.Noise(0.22, {800, 3500}, 0.2, 0.01, 0.4);
         }},
        {"mp_rocket", f_action, RocketFlies},
        {"mp_rocketcover", f_action, BigRocketFlies},
        {"rocket_loop", f_touch, RocketLoop},

        {"mp_result_1", f_action, Bells({"C5", "G5"}, 0.05, 0.35)},
        {"mp_result_2", f_action, Bells({"D5", "A5"}, 0.05, 0.35)},
        {"mp_result_3", f_action, Bells({"E5", "A5"}, 0.05, 0.35)},
        {"mp_result_4", f_action, Bells({"G5", "C6"}, 0.05, 0.35)},
        {"mp_win", f_reward,
         [](Sound& s) {
             s.Bells(0, {"G5", "G5", "G5"}, 0.1, 0.3, 0.8);
             s.Bells(0.34, {"C5", "E5", "G5", "C6"}, 0, 1.1, 0.7);
         }},
        {"mp_lose", f_reward, Bells({"G4", "E4", "C4", "G3"}, 0.22, 1.1, 0.8)},
        {"mp_change_result_page_1", f_touch,
         [](Sound& s) {
             s.Noise(0, {400, 1500}, {1200, 4000}, 0.2, 0.1, 0.4);
             s.Bell(0.1, Hertz("C6"), 0.3, 0.6);
         }},
        {"mp_change_result_page_2", f_touch,
         [](Sound& s) {
             s.Noise(0, {400, 1500}, {1200, 4000}, 0.2, 0.1, 0.4);
             s.Bell(0.1, Hertz("E6"), 0.3, 0.6);
         }},
        {"mp_exp", f_touch, Experience},
        {"mp_lvl_up", f_reward, LevelUp},
        {"mp_char_reward_a", f_action, [](Sound& s) { Coins(s, "C4", "C5"); }},
        {"mp_char_reward_b", f_action, [](Sound& s) { Coins(s, "E4", "E5"); }},
        {"mp_char_reward_double_a", f_action, Bells({"C5", "E5", "C6"}, 0.07, 0.5)},
        {"mp_char_reward_double_b", f_action, Bells({"E5", "G5", "E6"}, 0.07, 0.5)},
        {"mp_double_btn", f_action, Bells({"G5", "G6"}, 0.09, 0.4)},
        {"mp_refill", f_action, Woods({"C4", "E4", "G4", "C5", "E5"}, 0.08, 0.16)},
        {"unlock_char", f_reward,
         [](Sound& s) {
             s.Woods(0, {"C4", "C4"}, 0.07, 0.1, 0.6);
             s.Bells(0.14, {"A4", "C5", "E5", "A5", "C6"}, 0.1, 0.9);
         }},
        {"unlock_skin", f_reward,
         [](Sound& s) {
             s.Woods(0, {"E4", "E4"}, 0.07, 0.1, 0.6);
             s.Bells(0.14, {"E5", "A5", "G5", "C6"}, 0.1, 0.8);
         }},

        {"skill_qvm", f_action, Wind},
        {"skill_qvm_pass", f_action,
         [](Sound& s) {
             s.Noise(0, {600, 1800}, {1800, 6000}, 0.5, 0.25);
             s.Bell(0.25, Hertz("D6"), 0.4, 0.3);
         }},
        {"skill_zdk", f_action, StonesFall},
        {"skill_zdk_stone", f_action, StoneBreaks},
        {"skill_jfo", f_action, [](Sound& s) { GlassRings(s, {"A5", "E6", "A6", "C7"}, 0.09); }},
        {"skill_jfo_active", f_action, [](Sound& s) { GlassRings(s, {"C6", "G6", "C7", "E7", "G7"}, 0.05); }},
        {"skill_jfo_charge", f_action, [](Sound& s) { GlassRings(s, {"D6", "E6", "D6", "E6"}, 0.06); }},
        {"skill_hux", f_action, [](Sound& s) { Fire(s, 1.1); }},
        {"skill_hux_active", f_action, BombExplodes},
    };
}
