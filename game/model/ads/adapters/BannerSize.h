#pragma once

namespace BannerSize {

// Returns the height in pixels: 32, 50 or 90 units of 1/160 inch, depending on the height of the screen.
inline int Height(float dotsPerInch, int screenHeight) {
    const float unit = dotsPerInch / 160, height = static_cast<float>(screenHeight);
    const float units = height <= 400 * unit ? 32.0f : height <= 720 * unit ? 50.0f : 90.0f;
    return static_cast<int>(dotsPerInch * units / 160);
}

}  // namespace BannerSize
