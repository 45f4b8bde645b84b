#pragma once

#include <cstddef>

// What MakeMusic.cpp needs of libfluidsynth.so.3. Its own header comes with development packages of JACK and others
// that exclude packages which players may need.
extern "C" {
struct fluid_settings_t;
fluid_settings_t* new_fluid_settings();
void delete_fluid_settings(fluid_settings_t*);
int fluid_settings_setint(fluid_settings_t*, const char* name, int);
int fluid_settings_setnum(fluid_settings_t*, const char* name, double);
int fluid_settings_setstr(fluid_settings_t*, const char* name, const char*);

struct fluid_synth_t;
fluid_synth_t* new_fluid_synth(fluid_settings_t*);
void delete_fluid_synth(fluid_synth_t*);
int fluid_synth_sfload(fluid_synth_t*, const char* soundFont, int resetsPresets);  // -1 if it fails
int fluid_synth_write_float(fluid_synth_t*, int frames, void* left, int leftBegin, int leftStep, void* right,
                            int rightBegin, int rightStep);

struct fluid_player_t;
fluid_player_t* new_fluid_player(fluid_synth_t*);
void delete_fluid_player(fluid_player_t*);
int fluid_player_add_mem(fluid_player_t*, const void* midi, size_t size);
int fluid_player_play(fluid_player_t*);
int fluid_player_get_status(fluid_player_t*);  // 1 while it plays
}
