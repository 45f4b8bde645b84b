#pragma once

#include "engine/platform/Window.h"

#include <string>
#include <vector>

// Arranges many pictures of equal height side by side in one file.
class PictureSheet {
public:
    explicit PictureSheet(int height) : i_height(height) {}
    void BeginRow();
    void Add(const Window::Pixels& picture);
    bool Save(const std::string& path) const;

private:
    int i_height, i_left = 0;  // i_left: position of the next picture
    std::vector<std::vector<Window::Pixels>> l_rows;
};
