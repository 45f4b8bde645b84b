#pragma once

#include <functional>

// Returns the callback of a button that offers a reward for a video. Pays once, when a video was watched to its end.
// The player can retry after an incomplete video; presses during a request are ignored.
//
//   btn_ok->SetCallback(MakeVideoCallback([] { Report(); }, [] { Pay(); }));
std::function<void()> MakeVideoCallback(std::function<void()> asked, std::function<void()> watched);
