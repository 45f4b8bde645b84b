#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small operations that many parts of the game share. Times are Unix seconds; spans are seconds.
// Texts and numbers: engine/data/Format.h. Dates: engine/data/DateTime.h.
namespace Tarvik::Utils {

int64_t Timestamp();  // now, by the device

// Minutes and seconds alone, "02:05", also for an hour more. Negative: "-01:-05".
std::string TimeSpanToMinString(int64_t seconds);
std::string SecondsToString(float seconds);  // throws std::out_of_range for what is no span

// The largest unit alone, in the player's language: "2 d", "5 h", "12 min".
std::string TimeLeft(double seconds);

// Masks a text; twice gives it back. By 16-bit units, as the server does. An empty key throws
// std::invalid_argument.
std::u16string XOR(std::u16string_view input, std::u16string_view key);

// By the names of the table of texts; unknown ones count as English.
std::string LangToLabel(std::string_view language);   // "Français"
std::string LangToSuffix(std::string_view language);  // "_fr"

// Each capital X of a text becomes the number: "X points".
std::string WithNumber(std::string text, int number);

float Pixel2CM(float pixels);  // how long a touch was

int RoundToInt(float value);  // halves away from zero
float SmoothStep(float a, float b, float x);

// "SpritePrefabs/US/tile_building_05"
std::string GetBuildingIconPath(int level, std::string_view mapID);

}  // namespace Tarvik::Utils
