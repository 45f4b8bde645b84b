#pragma once

#include "tools/art/icons/IconKit.h"

// One object from each short film, recognisable by its outline. All face the camera and extend from -5 to 5
// horizontally and vertically.
void LanternPost(Model& m);
void TidewaterTram(Model& m);
void ClockGarden(Model& m);
void NineCats(Model& m);
void PaperExpress(Model& m);
void PocketOrchard(Model& m);
void LighthouseLibrary(Model& m);
void CloudInn(Model& m);

// --- additional objects for the banners
void SmallLantern(Model& m);
void QuayHouse(Model& m);
void Tulip(Model& m);
void SittingCat(Model& m);
void OpenBook(Model& m);
