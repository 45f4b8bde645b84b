#pragma once

#include <string>
#include <vector>

// Properties of the device. Unknown ones have sensible defaults, never 0.
namespace Device {

std::string Model();
// The languages of the desktop's programs, in order of preference: "en", "pt", ...; for Chinese with the script, if the
// locale names it: "zh", "zh-Hans", "zh-Hant". Never empty.
std::vector<std::string> SystemLanguages();
int GraphicsMemory();     // MB
int ProcessorSpeed();     // MHz
int RenderTargetCount();  // simultaneous render targets
// Of one of SDL's displays, or of the window's. For implausible values (outside 50 to 1000), the setting "density",
// otherwise 96.
float DotsPerInch(int display);
float DotsPerInch();

}  // namespace Device
