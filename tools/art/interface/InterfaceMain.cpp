// `art_interface FOLDER` writes the atlas interface; `--sheet FILE FOLDER` shows it on screens.

#include <fmt/format.h>

#include "tools/art/interface/Gallery.h"
#include "tools/art/interface/Interface.h"

void Draw(Atlas& atlas, const std::string& name, int width, int height, Corners corners,
          const std::function<void(Canvas&, const Canvas::Box&)>& draw) {
    constexpr int room = 48;  // for the widest shadow
    constexpr int scale = Canvas::pixelsPerUnit;
    Canvas canvas(width + 2 * room, height + 2 * room);
    draw(canvas, {room, room, double(width), double(height)});
    atlas.AddShaded(name, canvas.Take(), {room * scale, room * scale, width * scale, height * scale},
                    {corners.left * scale, corners.bottom * scale, corners.right * scale, corners.top * scale});
}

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
    AddLesson(atlas);
    AddTitle(atlas);
    atlas.Write(arguments[1], "interface");
}
