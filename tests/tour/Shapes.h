#pragma once

#include "engine/base/Maths.h"
#include "tests/tour/ScreenCheck.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// Checks that a screen looks the same however its window got its shape: opened in it, or changed to it, even while the
// screen was still opening. Each scenario runs in several child processes (ForkedTasks.h), so that they all start
// alike.
namespace Shapes {

struct Size {
    int i_width, i_height;
    auto operator<=>(const Size&) const = default;
};

struct Part {
    Rect m_area;               // in pixels
    size_t u_contentHash = 0;  // hash of text or sprite
};
// Everything visible at one moment, by path.
using Layout = std::map<std::string, Part>;
Layout Capture();

class Check {
public:
    struct Scenario {
        std::string s_name;
        std::function<void()> m_open;  // opens the screen; may return while things still move
    };
    // Call it twice: after starting the game in a window of one size, and of the other. `settle` runs frames until
    // everything has arrived.
    void Visit(const std::vector<Scenario>& scenarios, Size own, Size other, const std::function<void()>& settle);
    // Compares both visits.
    std::map<std::string, std::vector<ScreenCheck::Fault>> FindFaults() const;

private:
    struct ResizedLayout {
        Size m_size;
        std::string s_windowChange;  // what had happened to the window
        Layout m_layout;
    };
    struct Screen {
        std::map<Size, std::vector<Layout>> d_opened;  // opened in this size: at several moments
        std::vector<ResizedLayout> l_changed;
        std::string s_failure;  // not empty: a child process crashed or hung
    };
    static std::vector<ResizedLayout> Read(const std::string& told);
    static std::vector<ScreenCheck::Fault> Compare(const std::vector<Layout>& opened, const ResizedLayout& changed);
    std::map<std::string, Screen> d_screens;
};

}  // namespace Shapes
