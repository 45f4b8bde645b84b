#pragma once

#include <string>

// What is known of the machine. Unknown things have sensible defaults, never 0.
namespace Device {

std::string Model();
// "en", "pt", ...; Chinese with its script where the locale tells: "zh", "zh-Hans", "zh-Hant".
std::string SystemLanguage();
int GraphicsMemory();     // MB
int ProcessorSpeed();     // MHz
int RenderTargetCount();  // drawn to at once
// Of the window's display. Outside 50 to 1000 the setting "density" holds, or else 96.
float DotsPerInch();

}  // namespace Device
