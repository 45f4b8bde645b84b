#pragma once

#include "engine/platform/Window.h"

#include <string>
#include <vector>

// Many pictures side by side in one file, all of one height.
class PictureSheet {
public:
    explicit PictureSheet(int height) : i_height(height) {}
    void BeginRow();
    void Add(const Window::Pixels& picture);
    bool Save(const std::string& path) const;

private:
    int i_height, i_left = 0;  // of the next picture
    std::vector<std::vector<Window::Pixels>> l_rows;
};
