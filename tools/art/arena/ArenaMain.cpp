// Renders the arena of the matches: `art_arena FOLDER` writes the atlas arena and the places of its spectators.

#include <fmt/format.h>

#include "tools/art/arena/Arena.h"

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(Arena::PIXELS_PER_UNIT);
    Arena::AddStands(atlas);
    Arena::AddSpectators(atlas);
    atlas.Write(arguments[1], "arena");
    Arena::WriteSeats(fmt::format("{}/arena_seats.json", arguments[1]));
}
