#pragma once

#include "engine/platform/Window.h"

#include <map>
#include <string>
#include <vector>

// Checks that dialog plates disappear together with their content, instead of being left empty first.
class PlateWatch {
public:
    // Call once a frame. Returns the faults of plates that have just disappeared.
    std::vector<std::string> CheckFrame();

private:
    struct Plate {
        std::vector<float> l_filled;  // share of the plate that is covered by content, by frame
        bool b_isSeen = false;        // in the current frame
    };
    static bool HasLostThings(const Plate& plate);
    std::map<std::string, Plate> d_plates;
};

// Finds visual glitches in a transition between two screens: large areas that jump from one frame to the next, veils
// and pictures that flash or blink within half a second, plates that are left empty before they disappear, and stale or
// missing parts of the picture. Needs a window. Call CheckFrame in each frame.
class FrameWatch {
public:
    struct Fault {
        int i_frame = 0;
        std::string s_what;
    };

    void CheckFrame();  // draws the current frame and compares it with the previous ones
    const std::vector<Fault>& Faults() const { return l_faults; }
    int Frames() const { return i_frame; }
    // Three frames around the last fault, for the report.
    const std::vector<Window::Pixels>& FaultPictures() const { return l_around; }
    const std::vector<Window::Pixels>& Film() const { return l_film; }  // every fourth frame, without repetitions

private:
    using Fields = std::vector<float>;  // brightness of each field, from 0 to 255
    static Fields Measure(const Window::Pixels& picture);
    void Report(const std::string& what);

    void LookForJumps(const Fields& now);
    void LookForBlinks(const Fields& now);
    void CheckPartialRedraw();

    std::vector<Fields> l_past;  // the last half second
    PlateWatch m_plates;
    std::vector<Window::Pixels> l_recent, l_around, l_film;
    std::vector<Fault> l_faults;
    int i_frame = 0;
};
