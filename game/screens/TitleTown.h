#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "game/screens/TownLight.h"

class Sprite;

// Buildings around the buttons of a screen, taken from the current country or from a given one.
class TitleTown : public Component {
public:
    // A cell with its building; sorted from back to front.
    struct Place {
        int i_level = 1;
        Vec2 v2_position;
        void Bind(Binder& binder);
    };

    void OnCreate() override;
    void Show(const std::string& theme) { s_given = theme; }  // from the frame in which its picture has been read

    void OnEnable() override { Build(); }  // the country may have changed
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Build();
    void Add(const Sprite* sprite, const Place& place, int order, TownLight::Part part);
    void Clear();
    std::vector<Place> l_places;
    std::string s_theme;          // the theme it was built from; empty: not built
    std::string s_given;          // empty: the current country
    bool b_followsLight = false;  // of the board; only for the current country
    TownLight m_light;
};
