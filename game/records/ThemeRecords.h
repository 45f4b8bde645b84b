#pragma once

#include <string>

// The highest building level reached in a theme.
struct ThemeData {
    std::string s_key;  // the theme's code
    int i_hLevel = 2;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("s_key", s_key);
        binder.Field("i_hLevel", i_hLevel);
    }
};

// How far a theme was upgraded.
struct ThemeProperties {
    std::string id;  // the theme's code
    int level = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("id", id);
        binder.Field("level", level);
    }
};
