#include "tools/sound/Effects.h"

namespace {

// A wheel clicks past its pins, slower and slower.
void SlowingTicks(Sound& sound, int count, double gap, double slowing) {
    double at = 0;
    for (int i = 0; i < count; ++i) {
        sound.Wood(at, Hertz(i + 1 < count ? "G5" : "C6"), 0.06, 0.7 + 0.3 * i / count);
        at += gap;
        gap *= slowing;
    }
}

void NewRecord(Sound& sound) {
    sound.Bells(0, {"C5", "E5", "G5", "C6", "E6"}, 0.1, 0.5, 0.8);
    sound.Bells(0.5, {"C5", "G5", "C6", "E6"}, 0, 1.4, 0.7);  // final sustained chord
}

void OpenGiftBox(Sound& sound) {
    sound.Woods(0, {"C4", "C4"}, 0.08, 0.1, 0.7);
    sound.Noise(0.12, {500, 2000}, {2500, 9000}, 0.3, 0.12, 0.25);
    sound.Bells(0.2, {"G5", "C6", "E6", "G6"}, 0.08, 0.7);
}

void ChangeTheme(Sound& sound) {
    sound.Noise(0, {200, 700}, {1500, 6000}, 0.8, 0.45, 0.8);
    sound.Bells(0.5, {"C5", "G5"}, 0, 0.9, 0.5);
}

// A hum between two notes with a glassy tone. Two seconds, loops seamlessly.
void Saucer(Sound& sound) {
    constexpr double LOOP_SECONDS = 2;
    for (const auto& [at, note] : {std::pair{0.0, "A3"}, std::pair{1.0, "C4"}}) {
        const double hertz = Hertz(note);
        for (const double part : {1.0, 2.0, 3.0})
            sound.Noise(at, {hertz * part * 0.99, hertz * part * 1.01}, 1.6, 0.8, 1 / part);
    }
    sound.Bell(0.35, Hertz("E6"), 0.9, 0.06);
    sound.Bell(1.35, Hertz("G6"), 0.9, 0.06);
    sound.MakeLoop(LOOP_SECONDS);
}

// A creak, then a rising whirr.
void WheelStarts(Sound& sound) {
    for (int i = 0; i < 5; ++i) sound.Wood(0.04 * i, Hertz("D4") * (1 - 0.04 * i), 0.05, 0.5);
    sound.Noise(0.15, {150, 420}, {700, 2600}, 0.85, 0.6, 0.7);
    sound.Noise(0.2, {300, 330}, {900, 990}, 0.8, 0.6, 0.5);
}

// A popping bubble: a short tone that jumps up, and a puff of air.
void Bubble(Sound& sound) {
    sound.Woods(0, {"A5", "E6"}, 0.025, 0.05, 0.8);
    sound.Noise(0, {900, 4000}, {3000, 9000}, 0.07, 0.01, 0.25);
}

// A camera shutter: two short wooden clicks.
void PhotoClick(Sound& sound) {
    sound.Woods(0, {"E6", "A5"}, 0.045, 0.035, 0.8);
    sound.Noise(0, {1800, 5000}, {2500, 9000}, 0.06, 0.01, 0.3);
}

// A rubber stamp on paper on a table.
void Postmark(Sound& sound) {
    sound.Woods(0, {"C3", "G3"}, 0.012, 0.16, 0.8);
    sound.Wood(0, Hertz("G4"), 0.08, 0.8);
    sound.Noise(0, {300, 2500}, {100, 600}, 0.12, 0.004, 0.9);
}

// A distant rocket whistles louder and louder until it bursts after 0.6 s.
void FireworkRises(Sound& sound, double hertz) {
    sound.Noise(0, {hertz * 0.97, hertz * 1.03}, {hertz * 1.9, hertz * 2.1}, 0.64, 0.5, 0.6);
    sound.Noise(0, {300, 1500}, {900, 4000}, 0.62, 0.45, 0.25);
}

// A dull bang and its echo, then crackling sparks that get fewer and softer.
void Firework(Sound& sound, double hertz, int sparks) {
    sound.Wood(0, hertz, 0.4, 0.5, 9);
    sound.Noise(0, {180, 1800}, {80, 500}, 0.6, 0.004, 0.9);
    sound.Noise(0.16, {150, 700}, {80, 300}, 0.8, 0.1, 0.3);
    for (int i = 0; i < sparks; ++i) {
        const double way = double(i) / sparks, low = sound.dice.Between(1500, 4000);
        const double at = 0.2 + way * std::sqrt(way) + sound.dice.Between(0, 0.05);
        const double seconds = sound.dice.Between(0.015, 0.035);
        sound.Noise(at, {low, low * 2.2}, seconds, 0.001, (1 - way) * sound.dice.Between(0.4, 1.6));
    }
}

}  // namespace

std::vector<Effect> ScreenEffects() {
    using namespace Loud;
    return {
        {"sfx_genericBtn", f_touch, [](Sound& s) { s.Wood(0, Hertz("C5"), 0.07); }},
        {"change_theme", f_action, ChangeTheme},
        {"bubble", f_touch, Bubble},
        {"photo_click", f_touch, PhotoClick},
        {"postmark", f_action, Postmark},

        {"achievement_done", f_reward, Bells({"G5", "C6", "E6"}, 0.11, 0.7)},
        {"achievement_claim", f_reward, Bells({"C6", "E6", "G6", "C7"}, 0.06, 0.5)},
        {"newRecord", f_reward, NewRecord},
        {"completed_stage", f_reward,
         [](Sound& s) {
             s.Bells(0, {"C5", "E5", "G5"}, 0.12, 0.6);
             s.Bells(0.42, {"E5", "A5", "C6"}, 0, 0.4);
             s.Bells(0.66, {"G5", "C6", "E6"}, 0, 1.0);
         }},
        {"completed_stage_mission", f_reward, Bells({"E5", "G5", "A5", "C6"}, 0.08, 0.6)},
        {"open_gift_box", f_reward, OpenGiftBox},
        {"firework0", f_distant, [](Sound& s) { Firework(s, Hertz("C3"), 50); }},
        {"firework1", f_distant, [](Sound& s) { Firework(s, Hertz("E3"), 38); }},
        {"firework2", f_distant, [](Sound& s) { Firework(s, Hertz("A2"), 64); }},
        {"firework_rise0", f_distant - 6, [](Sound& s) { FireworkRises(s, 600); }},
        {"firework_rise1", f_distant - 6, [](Sound& s) { FireworkRises(s, 1000); }},
        {"got_new_item", f_reward, Bells({"D6", "G6", "A6"}, 0.08, 0.6)},

        {"ufo", f_hum, Saucer},
        {"ufo_touched", f_action,
         [](Sound& s) {
             s.Bells(0, {"E6", "B6"}, 0.02, 0.7, 0.8);
             s.Wood(0, Hertz("E6"), 0.05, 0.5);
         }},
        {"wheel_open", f_touch,
         [](Sound& s) {
             s.Noise(0, {500, 1500}, {1500, 5000}, 0.35, 0.15, 0.3);
             s.Bells(0.12, {"G5", "D6"}, 0.08, 0.6, 0.6);
         }},
        {"wheel", f_touch, WheelStarts},
        {"wheel_peg", f_touch,
         [](Sound& s) {
             s.Wood(0, Hertz("D6"), 0.03, 0.5);
             s.Noise(0, {2500, 8000}, 0.015, 0.001, 0.6);
         }},
        {"wheel_reward", f_reward, Bells({"G5", "E5", "G5", "C6", "E6"}, 0.09, 0.8)},
        {"random_item", f_touch, [](Sound& s) { SlowingTicks(s, 14, 0.05, 1.09); }},

        {"no_moves", f_action,  // a question: two knocks, then two notes that rise
         [](Sound& s) {
             s.Woods(0, {"E4", "E4"}, 0.12, 0.12);
             s.Bells(0.3, {"D5", "G5"}, 0.14, 0.6, 0.6);
         }},
        {"game_over", f_action,  // calm: a game without a record ends with it, too
         [](Sound& s) {
             s.Bells(0, {"E5", "D5", "C5"}, 0.2, 0.7, 0.7);
             s.Bells(0.4, {"C4", "G4"}, 0, 1.2, 0.4);
         }},
        {"countdown_normal", f_touch, [](Sound& s) { s.Wood(0, Hertz("G4"), 0.12); }},
        {"countdown_zero", f_action,
         [](Sound& s) {
             s.Wood(0, Hertz("C5"), 0.2);
             s.Bell(0, Hertz("C6"), 0.5, 0.4);
         }},
    };
}
