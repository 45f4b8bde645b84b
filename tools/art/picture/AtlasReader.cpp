/*
 * Keeps cropped sprites in a map by name, so that they can be handed out with their margin or
 * scaled onto a screen. Several atlases can be loaded in turn; a sprite whose name is already
 * there replaces the earlier one. Lookups leave the map unchanged, and an unknown name gives an
 * empty picture or draws nothing.
 */
#include "tools/art/picture/AtlasReader.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

void AtlasReader::Load(const std::string& folder, const std::string& name) {
    const std::string path = folder + "/" + name;
    if (!std::filesystem::exists(path + ".json")) return;
    // From here on the PNG must exist too, as Picture::Read ends the program if it can't read it.
    std::ifstream file(path + ".json");
    const nlohmann::json table = nlohmann::json::parse(file);
    const Picture sheet = Picture::Read(path + ".png");
    for (const auto& [sprite, entry] : table["sprites"].items()) {
        const Region region{entry["x"], entry["y"], entry["w"], entry["h"]};
        m_sprites[sprite] = {sheet.Crop(region), entry["pad"], entry["border"], table["pixelsPerUnit"]};
    }
}

Picture AtlasReader::Get(const std::string& sprite) const {
    const auto found = m_sprites.find(sprite);
    if (found == m_sprites.end()) return {};
    const auto& [picture, pad, border, pixelsPerUnit] = found->second;
    // A negative pad makes the whole smaller than the picture, and Draw clips what sticks out. The
    // vertical offset is the top pad, as rows run downwards.
    Picture whole(pad[0] + picture.Width() + pad[2], pad[1] + picture.Height() + pad[3]);
    whole.Draw(picture, pad[0], pad[3]);
    return whole;
}

void AtlasReader::DrawSprite(Picture& screen, const std::string& sprite, const Region& area) const {
    const auto found = m_sprites.find(sprite);
    if (found == m_sprites.end()) return;
    const auto& [picture, pad, border, pixelsPerUnit] = found->second;
    const float scale = pixelsPerUnit / 100.0f;
    if (border == std::array<int, 4>{}) {
        // With pads of -10 and a picture 120 wide, the whole is 100; an area 50 wide gives 0.5, so
        // 60 pixels are drawn from 5 left of the area.
        const float x = float(area.width) / (pad[0] + picture.Width() + pad[2]);
        const float y = float(area.height) / (pad[1] + picture.Height() + pad[3]);
        screen.Draw(picture.Resized(int(picture.Width() * x), int(picture.Height() * y)),
                    area.x + int(std::floor(pad[0] * x)), area.y + int(std::floor(pad[3] * y)));
        return;
    }
    // Stretching happens at the atlas's resolution and scaling afterwards, so the border's size
    // doesn't depend on the area.
    const Picture plate =
        Stretched(found->second, int(area.width * scale) - pad[0] - pad[2], int(area.height * scale) - pad[1] - pad[3]);
    screen.Draw(plate.Resized(int(plate.Width() / scale), int(plate.Height() / scale)),
                area.x + int(std::floor(pad[0] / scale)), area.y + int(std::floor(pad[3] / scale)));
}

Picture AtlasReader::Stretched(const Sprite& sprite, int width, int height) {
    const Picture& from = sprite.picture;
    const auto& [left, bottom, right, top] = sprite.border;
    // Maps a pixel to its source in the plate: borders keep their size, the rest comes from the middle.
    const auto source = [](int at, int size, int original, int before, int after) {
        // With size 40, original 20 and borders of 5, pixel 3 stays 3, 37 becomes 17 and 20
        // becomes 5 + 15 * 10 / 30 = 10.
        if (at < before) return at;
        if (at >= size - after) return at - size + original;
        const int inner = std::max(1, original - before - after);
        return before + std::min(inner - 1, (at - before) * inner / std::max(1, size - before - after));
    };
    Picture plate(width, height);
    for (int y = 0; y < height; y++) {
        const int v = source(y, height, from.Height(), top, bottom);
        for (int x = 0; x < width; x++) plate.At(x, y) = from.At(source(x, width, from.Width(), left, right), v);
    }
    return plate;
}
