#pragma once

// The purpose of a network request. Http, RoomClient and Ping require one, and check whether it is allowed when they
// start and while they run. The game decides this in one place (game/model/services/Purposes.h).
struct Purpose {
    const char* s_name;     // for the log
    bool (*a_isAllowed)();  // checked every frame, so it must be cheap
};
