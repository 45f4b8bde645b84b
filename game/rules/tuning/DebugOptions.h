#pragma once

// Debug switches, all off by default.
struct DebugOptions {
    static inline bool b_mpMirror = false;  // this and the next one are unused
    static inline int i_mpMirror = 0;
    static inline bool b_mpLog = false;
    static inline bool b_stressTest = false;             // the computer plays as fast as possible
    static inline bool b_stressTestAlwaysRetry = false;  // and restarts when it loses
    static inline float f_stressTestInputInterval = 0;   // seconds between its moves

    static bool IsAlwaysRetrying() { return b_stressTest && b_stressTestAlwaysRetry; }
};
