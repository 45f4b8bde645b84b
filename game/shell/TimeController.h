#pragma once

// "Now" for everything that spans real time: hearts, rewards, trials, sales. It tells the device's
// time; with the manual clock a test sets it.
class TimeController {
public:
    static double d_currentTime();                    // Unix seconds
    static bool IsWithinTime(double from, double to); // both ends included
};
