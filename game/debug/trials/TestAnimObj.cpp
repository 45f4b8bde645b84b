/*
 * Places its object on a point of l_trans chosen by the frame count alone, so no position is
 * remembered between frames.
 */
#include "game/debug/trials/TestAnimObj.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(TestAnimObj);

void TestAnimObj::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_trans);
}

// One cycle takes 2 * points - 2 frames, so neither end is repeated. With 4 points, frames 0 to 6
// give 0, 1, 2, 3, 2, 1, 0. Needs at least 2 points: with 1, the remainder would divide by zero.
int TestAnimObj::PingPongIndex(int frame, int points) {
    const int way = 2 * points - 2, index = frame % way;
    return index < points ? index : way - index;
}

void TestAnimObj::OnFrame() {
    if (l_trans.size() < 2) return;
    const int point = PingPongIndex(Clock::FrameCount(), static_cast<int>(l_trans.size()));
    Object().SetPosition(l_trans[static_cast<size_t>(point)]->Position());
}
