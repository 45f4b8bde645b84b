#include "tests/tour/PictureSheet.h"

#include <png.h>

#include <algorithm>

namespace {

constexpr int GAP = 8, MAX_WIDTH = 3200;

// Scales a picture down. Each pixel is the average of those that it covers.
Window::Pixels Shrink(const Window::Pixels& picture, int height) {
    if (height >= picture.i_height) return picture;
    Window::Pixels small{std::max(picture.i_width * height / picture.i_height, 1), height, {}};
    small.l_bytes.reserve(static_cast<size_t>(small.i_width) * static_cast<size_t>(height) * 4);
    for (int y = 0; y < height; ++y) {
        const int top = y * picture.i_height / height, bottom = (y + 1) * picture.i_height / height;
        for (int x = 0; x < small.i_width; ++x) {
            const int left = x * picture.i_width / small.i_width, right = (x + 1) * picture.i_width / small.i_width;
            int sum[4] = {};
            for (int v = top; v < bottom; ++v) {
                for (int u = left; u < right; ++u) {
                    for (int channel = 0; channel < 4; ++channel) sum[channel] += picture.At(u, v)[channel];
                }
            }
            const int count = (bottom - top) * (right - left);
            for (int one : sum) small.l_bytes.push_back(static_cast<uint8_t>(one / count));
        }
    }
    return small;
}

}  // namespace

void PictureSheet::BeginRow() {
    if (l_rows.empty() || !l_rows.back().empty()) l_rows.emplace_back();
    i_left = 0;
}

void PictureSheet::Add(const Window::Pixels& picture) {
    Window::Pixels small = Shrink(picture, i_height);
    if (l_rows.empty() || i_left + small.i_width > MAX_WIDTH) BeginRow();
    i_left += small.i_width + GAP;
    l_rows.back().push_back(std::move(small));
}

bool PictureSheet::Save(const std::string& path) const {
    int width = 0;
    for (const auto& row : l_rows) {
        int length = GAP;
        for (const Window::Pixels& picture : row) length += picture.i_width + GAP;
        width = std::max(width, length);
    }
    const int height = GAP + static_cast<int>(l_rows.size()) * (i_height + GAP);
    std::vector<uint8_t> sheet(static_cast<size_t>(width) * static_cast<size_t>(height) * 3, 32);
    for (size_t row = 0; row < l_rows.size(); ++row) {
        int left = GAP;
        const int top = GAP + static_cast<int>(row) * (i_height + GAP);
        for (const Window::Pixels& picture : l_rows[row]) {
            for (int y = 0; y < picture.i_height; ++y) {
                for (int x = 0; x < picture.i_width; ++x) {
                    std::copy_n(picture.At(x, y), 3, &sheet[(static_cast<size_t>(top + y) * width + left + x) * 3]);
                }
            }
            left += picture.i_width + GAP;
        }
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGB;
    return png_image_write_to_file(&image, path.c_str(), 0, sheet.data(), 0, nullptr) != 0;
}
