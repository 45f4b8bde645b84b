#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// A bit of town around the buttons of the title, built from the country in force.
class TitleTown : public Component {
public:
    // One cell with its building; listed from the back to the front.
    struct Place {
        int i_level = 1;
        Vec2 v2_position;
        void Bind(Binder& binder);
    };

    void OnCreate() override;
    void OnEnable() override { Build(); }  // the country may have changed
    void Bind(Binder& binder) override;

private:
    void Build();
    void Clear();
    std::vector<Place> l_places;
    std::string s_theme;  // as built; empty: nothing is
};
