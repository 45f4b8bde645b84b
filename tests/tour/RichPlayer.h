#pragma once

// A player who owns and has reached everything, with amounts that only collectors reach.
struct RichPlayer {
    static void Create();
};
