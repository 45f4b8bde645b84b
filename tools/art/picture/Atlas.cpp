/*
 * Collects named sprites and writes them as one picture with a JSON table of their places. Adding
 * a sprite trims it and stores its pixels once, even if several names use them; sprites refer to
 * pictures by index. Write then looks for the smallest sheet in which Pack finds room, copies the
 * pictures with a repeated edge, and lists the sprites. Errors end the program with a message.
 */
#include "tools/art/picture/Atlas.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <numeric>

namespace {

// Without it, smooth scaling would mix pixels of a neighbour into the edge of a sprite.
constexpr int spread = 4;  // width of the repeated edge around each sprite, in pixels
constexpr int largest = 4096;

// Compares exactly, without tolerance. The sizes come first, so that both pictures can be read at
// the same positions.
bool IsSame(const Picture& a, const Picture& b) {
    if (a.Width() != b.Width() || a.Height() != b.Height()) return false;
    for (int y = 0; y < a.Height(); y++) {
        for (int x = 0; x < a.Width(); x++) {
            const Pixel &p = a.At(x, y), &q = b.At(x, y);
            if (p.r != q.r || p.g != q.g || p.b != q.b || p.a != q.a) return false;
        }
    }
    return true;
}

[[noreturn]] void Fail(const std::string& message) {
    fmt::print(stderr, "art: {}\n", message);
    std::exit(1);
}

// The visible area plus one pixel on each side, so that soft edges can fade out.
Region VisiblePart(const std::string& name, const Picture& picture) {
    const Region visible = picture.VisibleRegion();
    if (visible.width == 0) Fail(fmt::format("sprite '{}' is empty", name));
    // Limited to the picture: if the visible part already touches an edge, no pixel is added
    // there.
    const int x = std::max(0, visible.x - 1), y = std::max(0, visible.y - 1);
    return {x, y, std::min(picture.Width(), visible.x + visible.width + 1) - x,
            std::min(picture.Height(), visible.y + visible.height + 1) - y};
}

}  // namespace

void Atlas::Add(const std::string& name, const Picture& picture, const Border& border) {
    const Region whole{0, 0, picture.Width(), picture.Height()};
    // A sprite without a border is trimmed. One with a border is kept whole, with no padding, as
    // its border is measured from the edges of the full picture.
    if (border == Border{}) return AddShaded(name, picture, whole);
    Store(name, picture, {}, border);
}

void Atlas::AddShaded(const std::string& name, const Picture& picture, const Region& area, const Border& corners) {
    const Region part = VisiblePart(name, picture);
    // Distances from `area` to the trimmed part, in the order left, bottom, right, top. They are
    // negative where a shadow reaches beyond the area: if the area starts at x 10 and the part at
    // 4, the left one is -6.
    const Border pad{part.x - area.x, area.y + area.height - part.y - part.height,
                     area.x + area.width - part.x - part.width, part.y - area.y};
    Border border = corners;
    // Converts the corners from the area to the trimmed part: a corner of 20 with a padding of -6
    // becomes 26. Without corners this is skipped, or a negative padding would create a border.
    for (size_t side = 0; side < border.size() && corners != Border{}; side++)
        border[side] = std::max(0, border[side] - pad[side]);
    Store(name, picture.Crop(part), pad, border);
}

void Atlas::Store(const std::string& name, const Picture& trimmed, const Border& pad, const Border& border) {
    const auto same = std::find_if(m_pictures.begin(), m_pictures.end(),
                                   [&](const Picture& other) { return IsSame(other, trimmed); });
    // If no equal picture exists, the index is the current number of pictures, which is where the
    // next line puts the new one.
    m_sprites.push_back({name, int(same - m_pictures.begin()), pad, border});
    if (same == m_pictures.end()) m_pictures.push_back(trimmed);
}

void Atlas::AddAlias(const std::string& name, const std::string& existing) {
    const auto sprite =
        std::find_if(m_sprites.begin(), m_sprites.end(), [&](const Sprite& other) { return other.name == existing; });
    if (sprite == m_sprites.end()) Fail(fmt::format("no sprite '{}' for '{}'", existing, name));
    // A copy is needed, because push_back may move the sprites and leave the iterator invalid. The
    // alias shares picture, padding and border.
    Sprite copy = *sprite;
    copy.name = name;
    m_sprites.push_back(copy);
}

// Skyline packing: tallest pictures first, each at the lowest free position.
std::vector<Region> Atlas::Pack(int width, int height) const {
    // Sorts indices and not the pictures, since the sprites refer to these positions. The stable
    // sort keeps equal heights in the order they were added.
    std::vector<int> order(m_pictures.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(),
                     [&](int a, int b) { return m_pictures[a].Height() > m_pictures[b].Height(); });

    // For each column, the first free row below everything placed so far.
    std::vector<int> skyline(width, 0);
    std::vector<Region> places(m_pictures.size());
    for (const int index : order) {
        const int w = m_pictures[index].Width() + 2 * spread, h = m_pictures[index].Height() + 2 * spread;
        int bestX = -1, bestY = height;
        for (int x = 0; x + w <= width; x += 4) {
            // The tallest column under the picture decides how far up it can go. The strict
            // comparison below keeps the leftmost of equal places.
            const int y = *std::max_element(skyline.begin() + x, skyline.begin() + x + w);
            if (y + h <= height && y < bestY) bestX = x, bestY = y;
        }
        // An empty result tells Write that the sheet is too small.
        if (bestX < 0) return {};
        std::fill_n(skyline.begin() + bestX, w, bestY + h);
        places[index] = {bestX + spread, bestY + spread, w - 2 * spread, h - 2 * spread};
    }
    return places;
}

void Atlas::Write(const std::string& folder, const std::string& name) const {
    int width = 64, height = 64;
    std::vector<Region> places = Pack(width, height);
    // Doubles the sides in turn: 64 x 64, 128 x 64, 128 x 128. The width is never less than the
    // height, so the limit is tested on it alone.
    while (places.size() != m_pictures.size()) {
        (width > height ? height : width) *= 2;
        if (width > largest) Fail(fmt::format("atlas '{}' is larger than {} pixels", name, largest));
        places = Pack(width, height);
    }

    // Removes empty rows, which would waste memory. The height stays a multiple of eight, so that it can be halved
    // three times.
    int used = 1;
    for (const Region& place : places) used = std::max(used, place.y + place.height + spread);
    // Rounds up to a multiple of eight: 101 rows become 104.
    Picture sheet(width, (used + 7) / 8 * 8);
    for (size_t i = 0; i < places.size(); i++) {
        const Picture& picture = m_pictures[i];
        // Positions outside the picture are clamped to its nearest pixel, which fills the margin
        // that Pack reserved.
        for (int y = -spread; y < picture.Height() + spread; y++) {
            for (int x = -spread; x < picture.Width() + spread; x++) {
                sheet.At(places[i].x + x, places[i].y + y) =
                    picture.At(std::clamp(x, 0, picture.Width() - 1), std::clamp(y, 0, picture.Height() - 1));
            }
        }
    }
    sheet.Write(folder + "/" + name + ".png");

    std::string table = fmt::format("{{\"pixelsPerUnit\":{}, \"sprites\":{{", m_pixelsPerUnit);
    const auto sides = [](const Border& b) { return fmt::format("[{},{},{},{}]", b[0], b[1], b[2], b[3]); };
    for (const Sprite& sprite : m_sprites) {
        const Region& at = places[sprite.picture];
        table += fmt::format("{}\n\"{}\":{{\"x\":{},\"y\":{},\"w\":{},\"h\":{},\"pad\":{},\"border\":{}}}",
                             &sprite == &m_sprites.front() ? "" : ",", sprite.name, at.x, at.y, at.width, at.height,
                             sides(sprite.pad), sides(sprite.border));
    }
    std::ofstream file(folder + "/" + name + ".json");
    file << table << "\n}}\n";
    // Also catches a file that could not be opened, since the stream then stays in its failed
    // state.
    if (!file.flush()) Fail(fmt::format("cannot write {}/{}.json", folder, name));
}
