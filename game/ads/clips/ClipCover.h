#pragma once

#include <functional>

struct WorldInfo;

// A little film over the whole window, while the game below rests as if it were minimised.
//
//   ShowWorld(*FindWorld("tidewater_tram"), [] { Forget(); });
//
// Here for its own sake: nothing is earned or counted, and a touch of its close button ends it. What is given
// runs once, when the curtain has closed and just before the game goes on. One film at a time: while another
// one shows it runs at once.
void ShowWorld(const WorldInfo& world, std::function<void()> closed);
