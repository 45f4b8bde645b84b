#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"

// What lies behind the things: a field of its own colour for each icon, and the wide views of the banners,
// with a quiet place at the left. All are square or 1312 × 360 pixels and filled to their corners.

// The thing as large as fits into that square, with a soft shadow behind it.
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
