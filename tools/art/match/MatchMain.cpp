// Renders the pictures that are only used in matches: `art_match FOLDER` writes the atlas match. All countries share
// it.

#include <fmt/format.h>

#include "tools/art/match/Things.h"

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(200);
    for (const auto add :
         {AddStones, AddBombs, AddDiamond, AddFlasks, AddMarkers, AddLandmarks, AddTable, AddMatchSigns, AddPlaza}) {
        add(atlas);
    }
    atlas.Write(arguments[1], "match");
}
