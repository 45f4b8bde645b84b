// Characters and their outfits must be recognisable by their outline alone. `art_outlines FOLDER FIGURE.png...`
// compares the silhouettes at the size used in lists, and fails if two are too similar. It also writes them to
// outlines.png.

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include "tools/art/picture/Picture.h"

namespace {

constexpr int HEIGHT = 56, WIDTH = 84, COLUMNS = 4;
constexpr float MAX_LIKENESS = 0.88f;  // same limit as for buildings

struct Outline {
    std::string name;
    Picture shape;
};

Outline Read(const std::filesystem::path& path) {
    const Picture figure = Picture::Read(path);
    const Region seen = figure.VisibleRegion();
    const int width = std::min(WIDTH, seen.width * HEIGHT / std::max(1, seen.height));
    Picture shape(WIDTH, HEIGHT);
    shape.Draw(figure.Crop(seen).Resized(width, HEIGHT), (WIDTH - width) / 2, 0);
    shape.Tint({0, 0, 0, 1});
    return {path.stem(), shape};
}

// The overlap of two outlines: 1 if they are identical.
float Similarity(const Picture& a, const Picture& b) {
    int both = 0, any = 0;
    for (int y = 0; y < HEIGHT; y++)
        for (int x = 0; x < WIDTH; x++) {
            const bool inA = a.At(x, y).a > 0.5f, inB = b.At(x, y).a > 0.5f;
            both += inA && inB;
            any += inA || inB;
        }
    return float(both) / float(std::max(1, any));
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        fmt::print(stderr, "usage: {} FOLDER FIGURE.png...\n", arguments[0]);
        return 2;
    }
    std::vector<Outline> outlines;
    for (int i = 2; i < count; i++) outlines.push_back(Read(arguments[i]));

    int faults = 0;
    Picture sheet(COLUMNS * WIDTH, (int(outlines.size()) + COLUMNS - 1) / COLUMNS * (HEIGHT + 8), {1, 1, 1, 1});
    for (size_t i = 0; i < outlines.size(); i++) {
        sheet.Draw(outlines[i].shape, int(i) % COLUMNS * WIDTH, int(i) / COLUMNS * (HEIGHT + 8) + 4);
        for (size_t other = 0; other < i; other++) {
            const float likeness = Similarity(outlines[i].shape, outlines[other].shape);
            if (likeness <= MAX_LIKENESS) continue;
            fmt::print(stderr, "{} has the outline of {} ({:.2f})\n", outlines[i].name, outlines[other].name, likeness);
            faults++;
        }
    }
    sheet.Write(std::filesystem::path(arguments[1]) / "outlines.png");
    return faults ? 1 : 0;
}
