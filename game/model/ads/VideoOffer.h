#pragma once

#include <functional>

// The press of a button that offers something for a video. It pays once, when the video was watched to its end.
// One that was broken off can be asked for again; while one is asked for, presses count for nothing.
//
//   btn_ok->SetCallback(VideoOffer([] { Report(); }, [] { Pay(); }));
std::function<void()> VideoOffer(std::function<void()> asked, std::function<void()> watched);
