/*
 * Resizes the window step by step, captures the layout at each size and gathers faults together
 * with the sizes at which they appear. Objects that move by themselves are found first, while the
 * window rests, so that they don't count as jumping later. Jumps are judged at the end, since this
 * needs the layouts of all steps. Write and Read turn the result into text and back.
 */
#include "tests/tour/Drag.h"

#include "tests/support/Pace.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

namespace Drag {
namespace {

using Shapes::Layout;

struct Step {
    Size m_size;
    Layout m_layout;
};

std::string Name(Size size) { return fmt::format("{}x{}", size.i_width, size.i_height); }

// The largest shift among the four edges: an object that keeps its left edge but grows 40 pixels
// wider is at distance 40.
float Distance(const Rect& a, const Rect& b) {
    return std::max(
        {std::abs(a.x - b.x), std::abs(a.y - b.y), std::abs(a.Right() - b.Right()), std::abs(a.Top() - b.Top())});
}

// The distance that an object moves between two steps. The edge of the window cuts some, so their size doesn't count.
float Way(const Layout& before, const Layout& after, const std::string& path) {
    const auto one = before.find(path), other = after.find(path);
    // An object that appears or disappears between the steps counts as not moved.
    if (one == before.end() || other == after.end()) return 0;
    return Distance(one->second.m_area, other->second.m_area);
}

// Objects that move by themselves, found while the window keeps its size.
std::set<std::string> FindMoving() {
    constexpr int TIMES = 6, FRAMES = 24;
    constexpr float MIN_MOVE_PIXELS = 2.5f;
    std::set<std::string> moving;
    Layout before = Shapes::Capture();
    for (int i = 0; i < TIMES; ++i) {
        Pace::Frames(FRAMES);
        Layout after = Shapes::Capture();
        for (const auto& [path, part] : after) {
            // What wasn't there at the last look counts as moving too.
            if (!before.contains(path) || Way(before, after, path) > MIN_MOVE_PIXELS) moving.insert(path);
        }
        before = std::move(after);
    }
    return moving;
}

// What is below a reported object isn't reported again.
void FindJumps(const std::vector<Step>& steps, const std::set<std::string>& moving, Faults& faults) {
    constexpr float MAX_PER_PIXEL = 1.5f, TOLERANCE = 12;
    std::map<std::string, std::vector<std::string>> jumps;  // the sizes after them, by path
    for (size_t i = 1; i < steps.size(); ++i) {
        const Size &before = steps[i - 1].m_size, &after = steps[i].m_size;
        const int dragged =
            std::max(std::abs(after.i_width - before.i_width), std::abs(after.i_height - before.i_height));
        for (const auto& [path, part] : steps[i].m_layout) {
            const float way = Way(steps[i - 1].m_layout, steps[i].m_layout, path);
            // Dragging by 16 pixels allows 1.5 * 16 + 12 = 36 pixels; more is a jump.
            if (way > MAX_PER_PIXEL * static_cast<float>(dragged) + TOLERANCE && !moving.contains(path))
                jumps[path].push_back(fmt::format("{} by {:.0f}", Name(after), way));
        }
    }
    std::string reported = "/";
    for (const auto& [path, sizes] : jumps) {
        // The map is sorted, so an object comes before what is below it. One that jumps only once
        // is skipped without hiding its children.
        if (sizes.size() < 2 || path.starts_with(reported)) continue;
        reported = path + '/';
        // Keeps only what follows "/Screens/", which is 9 characters long.
        const size_t screens = path.find("/Screens/");
        faults[{screens == std::string::npos ? path : path.substr(screens + 9),
                fmt::format("jumps {} times", sizes.size())}] = sizes;
    }
}

}  // namespace

std::vector<Size> Sizes(Size from, Size to) {
    constexpr int STEP = 16;
    const int width = to.i_width - from.i_width, height = to.i_height - from.i_height;
    // At least 1, so that equal sizes don't lead to a division by zero. From 800 to 900 it is 6,
    // which gives 800, 816, 833 and so on, and ends at exactly 900.
    const int count = std::max({std::abs(width), std::abs(height), STEP}) / STEP;
    std::vector<Size> sizes;
    for (int i = 0; i <= count; ++i)
        sizes.push_back({from.i_width + width * i / count, from.i_height + height * i / count});
    return sizes;
}

Faults FindFaults(const std::vector<Size>& sizes, const std::function<void(Size)>& resize,
                  const std::function<void()>& look) {
    constexpr int FRAMES = 5;  // until texts are sharp
    constexpr size_t STEPS_PER_LOOK = 6;
    Faults faults;
    std::vector<Step> steps;
    const std::set<std::string> moving = FindMoving();
    for (const Size& size : sizes) {
        resize(size);
        Pace::Frames(FRAMES);
        steps.push_back({size, Shapes::Capture()});
        for (const ScreenCheck::Fault& fault : ScreenCheck::FindFaults()) faults[fault].push_back(Name(size));
        // At the first size, the 7th, the 13th and so on.
        if (look && (steps.size() - 1) % STEPS_PER_LOOK == 0) look();
    }
    FindJumps(steps, moving, faults);
    return faults;
}

// --- between processes

std::string Write(const Faults& faults) {
    // One line for each pair of fault and size. A tab or line break within a text would confuse
    // Read.
    std::string lines;
    for (const auto& [fault, sizes] : faults)
        for (const std::string& size : sizes) lines += fmt::format("{}\t{}\t{}\n", fault.s_place, fault.s_what, size);
    return lines;
}

Faults Read(const std::string& told) {
    Faults faults;
    std::istringstream lines(told);
    // Lines with the same place and text are gathered under one fault again, their sizes in the
    // written order.
    for (std::string place, what, size;
         std::getline(lines, place, '\t') && std::getline(lines, what, '\t') && std::getline(lines, size);)
        faults[{place, what}].push_back(size);
    return faults;
}

}  // namespace Drag
