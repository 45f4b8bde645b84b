#pragma once

#include "game/themes/TintFollowers.h"

#include <string>

class Landscape;
class SpriteWidget;

// A picture of the land around the board, lit according to the time of day: tinted, paler with distance, and with lit
// windows at night.
class LandPicture : public MiddleGroundView {
public:
    std::string sprite;         // from the country's atlas; "SPRITE_lights" is shown at night if it exists
    float f_haze = 0;           // 1: only haze
    float f_pixel = 0;          // units per pixel of the sprite; 0: the widget keeps its size
    Ref<SpriteWidget> picture;  // the widget on the same object
    Ref<SpriteWidget> lights;

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowSprite();

    Ref<Landscape> m_landscape;
};
