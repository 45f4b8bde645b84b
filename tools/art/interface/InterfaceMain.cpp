// `art_interface FOLDER` writes the atlas interface; `--sheet FILE FOLDER` renders it on example screens.

#include <fmt/format.h>

#include "tools/art/interface/Gallery.h"
#include "tools/art/interface/Interface.h"

int main(int count, char** arguments) {
    if (count == 4 && arguments[1] == std::string("--sheet")) {
        WriteGallery(arguments[2], arguments[3]);
        return 0;
    }
    if (count != 2) {
        fmt::print(stderr, "usage: {0} FOLDER\n       {0} --sheet FILE FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * Canvas::pixelsPerUnit);
    AddPlates(atlas);
    AddButtons(atlas);
    AddControls(atlas);
    AddSigns(atlas);
    AddStages(atlas);
    AddLesson(atlas);
    AddTitle(atlas);
    atlas.Write(arguments[1], "interface");
}
