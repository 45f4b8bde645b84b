#pragma once

// Detects a board without a possible move and offers help one second later, without waiting for a failed swipe. It
// waits while something else is open over the board, and longer after the player has declined help.
class StuckBoard {
public:
    static void Update(bool isBoardFree);  // every frame
    static void PostponeOffer();

    static inline bool b_isAutomaticOffer = false;  // the present offer doesn't follow a failed swipe
    static inline bool b_wasHelpOffered = false;    // since the board has been stuck

private:
    static bool IsStuck();
    static inline float f_stuckSeconds = 0, f_offerDelay = 1;
};
