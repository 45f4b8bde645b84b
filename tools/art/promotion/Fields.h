#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"

// Backgrounds: a coloured field for each icon, and landscapes for the banners, with an empty area on the left for text.
// All are opaque; icons are square, banners 1312 x 360 pixels.

// Draws the object as large as fits into the square, with a soft shadow.
void DrawObject(Picture& picture, void (*build)(Model&), Vec2 middle, float size, float shadow = 0.35f);

Picture LanternBackground(int size);
Picture TramBackground(int size);
Picture GardenBackground(int size);
Picture CatsBackground(int size);
Picture PaperBackground(int size);
Picture OrchardBackground(int size);
Picture LighthouseBackground(int size);
Picture InnBackground(int size);

Picture LanternBanner();
Picture TramBanner();
Picture GardenBanner();
Picture CatsBanner();
Picture LighthouseBanner();
