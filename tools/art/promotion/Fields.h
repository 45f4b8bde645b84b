#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"

// Backgrounds: a coloured field for each icon, and landscapes for the banners, with an empty area on the left for text.
// All are opaque; icons are square, banners 1312 x 360 pixels.

// Draws the object as large as fits into the square, with a soft shadow.
void PutThing(Picture& picture, void (*build)(Model&), Vec2 middle, float size, float shadow = 0.35f);

Picture LanternField(int size);
Picture TramField(int size);
Picture GardenField(int size);
Picture CatsField(int size);
Picture PaperField(int size);
Picture OrchardField(int size);
Picture LighthouseField(int size);
Picture InnField(int size);

Picture LanternView();
Picture TramView();
Picture GardenView();
Picture CatsView();
Picture LighthouseView();
