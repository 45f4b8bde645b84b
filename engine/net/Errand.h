#pragma once

// What something that leaves this machine is for. Nothing leaves without one: Http, RoomClient and Ping ask it when
// they begin, and again while they are under way. Whether it may go is the game's to say, in one place
// (game/services/Errands.h).
struct Errand {
    const char* s_name;  // for the log
    bool (*a_mayGo)();   // now; cheap, since it is asked each frame
};
