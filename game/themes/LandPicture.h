#pragma once

#include "game/themes/TintFollowers.h"

#include <string>

class Place;
class SpriteWidget;

// A picture of the land around the board, in the light of the hour: tinted like the ground, pale with
// distance, and at night with its windows lit.
class LandPicture : public MiddleGroundView {
public:
    std::string sprite;         // of the place's atlas; "SPRITE_lights" shines at night, if there is one
    float f_haze = 0;           // 1: nothing but haze
    float f_pixel = 0;          // units that a pixel of the sprite takes; 0: the widget keeps its size
    Ref<SpriteWidget> picture;  // the own object's
    Ref<SpriteWidget> lights;

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowSprite();

    Ref<Place> m_place;
};
