#pragma once

// A board without a move says so by itself, a second later: nobody has to try in vain first. Who is about to use a
// tool isn't disturbed, and who has just decided to has more time.
class StuckBoard {
public:
    static void Follow(bool isSeen, bool isPlayerBusy);  // each frame
    static void GiveTimeToChoose();

    static inline bool b_hasAsked = false;        // this time the board did, not the player by a swipe in vain
    static inline bool b_wasHelpOffered = false;  // since it got stuck

private:
    static bool IsStuck();
    static inline float f_seconds = 0, f_patience = 1;
};
