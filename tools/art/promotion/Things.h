#pragma once

#include "tools/art/icons/IconKit.h"

// One thing from each of the little worlds, told by its outline. All are shown to the camera and fill the
// space from -5 to 5, to the right and upwards.
void LanternPost(Model& m);
void TidewaterTram(Model& m);
void ClockGarden(Model& m);
void NineCats(Model& m);
void PaperExpress(Model& m);
void PocketOrchard(Model& m);
void LighthouseLibrary(Model& m);
void CloudInn(Model& m);

// --- what stands around them in the wide pictures
void SmallLantern(Model& m);
void QuayHouse(Model& m);
void Tulip(Model& m);
void SittingCat(Model& m);
void OpenBook(Model& m);
