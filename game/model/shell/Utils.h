#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small helpers used throughout the game. Times are Unix seconds, durations are seconds. For texts and numbers see
// engine/data/Format.h, for dates engine/data/DateTime.h.
namespace Tarvik::Utils {

int64_t Timestamp();  // the device's current time

// Only minutes and seconds, without hours: "02:05". Negative: "-01:-05".
std::string TimeSpanToMinString(int64_t seconds);
std::string SecondsToString(float seconds);  // throws std::out_of_range for an invalid duration

// Only the largest unit, in the player's language: "2 d", "5 h", "12 min".
std::string TimeLeft(double seconds);

// Obfuscates a text; applying it again restores the text. Works on 16-bit units, as the server does. Throws
// std::invalid_argument for an empty key.
std::u16string XOR(std::u16string_view input, std::u16string_view key);

// Use the language names of the table of texts; unknown ones are treated as English.
std::string LangToLabel(std::string_view language);   // "Français"
std::string LangToSuffix(std::string_view language);  // "_fr"

// Replaces each capital X in a text by the number: "X points".
std::string WithNumber(std::string text, int number);

float Pixel2CM(float pixels);  // converts the length of a touch movement

int RoundToInt(float value);  // rounds halves away from zero
float SmoothStep(float a, float b, float x);

// "SpritePrefabs/US/tile_building_05"
std::string GetBuildingIconPath(int level, std::string_view mapID);

}  // namespace Tarvik::Utils
