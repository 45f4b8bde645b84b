#pragma once

#include "engine/data/Field.h"

#include <string>

// The highest building level reached in a theme.
struct ThemeData {
    std::string s_key;  // the theme's code
    int i_hLevel = 2;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_key);
        FIELD(i_hLevel);
    }
};

// How far a theme was upgraded.
struct ThemeProperties {
    std::string id;  // the theme's code
    int level = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(id);
        FIELD(level);
    }
};
