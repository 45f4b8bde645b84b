#pragma once

// Switches for developers, all off.
struct DebugOptions {
    static inline bool b_mpMirror = false;  // nobody reads these two
    static inline int i_mpMirror = 0;
    static inline bool b_mpLog = false;
    static inline bool b_stressTest = false;             // the computer plays as fast as it can
    static inline bool b_stressTestAlwaysRetry = false;  // and begins again instead of losing
    static inline float f_stressTestInputInterval = 0;   // seconds of animation meanwhile

    static bool IsAlwaysRetrying() { return b_stressTest && b_stressTestAlwaysRetry; }
};
