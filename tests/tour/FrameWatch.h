#pragma once

#include "engine/platform/Window.h"

#include <map>
#include <string>
#include <vector>

// Plates go with all that they show: what has vanished earlier leaves a hole.
class PlateWatch {
public:
    // Each frame. What has gone wrong with those that are gone now.
    std::vector<std::string> Look();

private:
    struct Plate {
        std::vector<float> l_filled;  // the share of it on which something lies, frame by frame
        bool b_isSeen = false;        // in this frame
    };
    static bool HasLostThings(const Plate& plate);
    std::map<std::string, Plate> d_plates;
};

// Looks at a way from screen to screen as an eye does. A fault is what is large and changes from one picture to the
// next without a way; a veil or a picture that comes and goes, or goes and comes, within half a second; a plate that
// stands blank before it goes; and what is hidden behind something that doesn't cover it. Needs a window; feed it each
// frame.
class FrameWatch {
public:
    struct Fault {
        int i_frame = 0;
        std::string s_what;
    };

    void Look();  // draws this frame and compares it with those before
    const std::vector<Fault>& Faults() const { return l_faults; }
    int Frames() const { return i_frame; }
    // The three pictures around the last fault, for people.
    const std::vector<Window::Pixels>& Pictures() const { return l_around; }
    const std::vector<Window::Pixels>& Film() const { return l_film; }  // every fourth picture, while something moves

private:
    using Fields = std::vector<float>;  // brightness, from 0 to 255
    static Fields Measure(const Window::Pixels& picture);
    void Tell(const std::string& what);

    void LookForJumps(const Fields& now);
    void LookForBlinks(const Fields& now);
    void LookBehindPlates();

    std::vector<Fields> l_past;  // of the last half second
    PlateWatch m_plates;
    std::vector<Window::Pixels> l_recent, l_around, l_film;
    std::vector<Fault> l_faults;
    int i_frame = 0;
};
