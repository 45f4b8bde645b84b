// Renders the previous match screens: `art_older FOLDER` writes the atlas older, which is only used by developers.

#include <fmt/format.h>

#include "tools/art/older/Older.h"

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * Canvas::pixelsPerUnit);
    for (const auto add : {AddWheel, AddPaper, AddTreasures, AddChairs}) add(atlas);
    atlas.Write(arguments[1], "older");
}
