#include "tools/sound/Effects.h"

namespace {

// A disc clicks past its pins, ever more slowly.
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
    sound.Bells(0.5, {"C5", "G5", "C6", "E6"}, 0, 1.4, 0.7);  // the chord that is held
}

void OpenGiftBox(Sound& sound) {
    sound.Woods(0, {"C4", "C4"}, 0.08, 0.1, 0.7);
    sound.Air(0.12, {500, 2000}, {2500, 9000}, 0.3, 0.12, 0.25);
    sound.Bells(0.2, {"G5", "C6", "E6", "G6"}, 0.08, 0.7);
}

void ChangeTheme(Sound& sound) {
    sound.Air(0, {200, 700}, {1500, 6000}, 0.8, 0.45, 0.8);
    sound.Bells(0.5, {"C5", "G5"}, 0, 0.9, 0.5);
}

}  // namespace

std::vector<Effect> ScreenEffects() {
    using namespace Loud;
    return {
        {"sfx_genericBtn", f_touch, [](Sound& s) { s.Wood(0, Hertz("C5"), 0.07); }},
        {"change_theme", f_deed, ChangeTheme},

        {"achievement_done", f_reward,
         [](Sound& s) {
             s.Bells(0, {"G5", "C6", "E6"}, 0.11, 0.7);
         }},
        {"achievement_claim", f_reward,
         [](Sound& s) {
             s.Bells(0, {"C6", "E6", "G6", "C7"}, 0.06, 0.5);
         }},
        {"newRecord", f_reward, NewRecord},
        {"completed_stage", f_reward,
         [](Sound& s) {
             s.Bells(0, {"C5", "E5", "G5"}, 0.12, 0.6);
             s.Bells(0.42, {"E5", "A5", "C6"}, 0, 0.4);
             s.Bells(0.66, {"G5", "C6", "E6"}, 0, 1.0);
         }},
        {"completed_stage_mission", f_reward,
         [](Sound& s) {
             s.Bells(0, {"E5", "G5", "A5", "C6"}, 0.08, 0.6);
         }},
        {"open_gift_box", f_reward, OpenGiftBox},
        {"got_new_item", f_reward,
         [](Sound& s) {
             s.Bells(0, {"D6", "G6", "A6"}, 0.08, 0.6);
         }},

        {"wheel", f_touch, [](Sound& s) { SlowingTicks(s, 38, 0.045, 1.055); }},
        {"wheel_reward", f_reward,
         [](Sound& s) {
             s.Bells(0, {"G5", "E5", "G5", "C6", "E6"}, 0.09, 0.8);
         }},
        {"random_item", f_touch, [](Sound& s) { SlowingTicks(s, 14, 0.05, 1.09); }},

        {"game_over", f_reward,
         [](Sound& s) {
             s.Bells(0, {"G4", "E4", "C4", "G3"}, 0.22, 0.9);
         }},
        {"countdown_normal", f_touch, [](Sound& s) { s.Wood(0, Hertz("G4"), 0.12); }},
        {"countdown_zero", f_deed,
         [](Sound& s) {
             s.Wood(0, Hertz("C5"), 0.2);
             s.Bell(0, Hertz("C6"), 0.5, 0.4);
         }},
    };
}
