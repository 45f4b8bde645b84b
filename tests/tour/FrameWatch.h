#pragma once

#include "engine/platform/Window.h"

#include <string>
#include <vector>

// Looks at a way from screen to screen as an eye does: what is large and changes from one picture to the next
// without a way, or shows in a single one, is a fault. Needs a window; feed it each frame.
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

private:
    using Fields = std::vector<float>;  // brightness, from 0 to 255
    static Fields Measure(const Window::Pixels& picture);
    void Tell(const std::string& what);

    Fields m_last, m_beforeLast;
    std::vector<Window::Pixels> l_recent, l_around;
    std::vector<Fault> l_faults;
    int i_frame = 0;
};
