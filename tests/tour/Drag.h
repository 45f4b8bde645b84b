#pragma once

#include "tests/tour/Shapes.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// Checks an open screen while the window's edge is dragged slowly from one size to another. At each size, everything
// must be readable and reachable (ScreenCheck.h). Between two sizes an object may jump to its place in another
// arrangement, but only once on the whole way.
namespace Drag {

using Shapes::Size;

// What was found, with the sizes of the window in which it appears.
using Faults = std::map<ScreenCheck::Fault, std::vector<std::string>>;

std::vector<Size> Sizes(Size from, Size to);

// Resizes the window. `look` is called at some of the sizes, to take screenshots.
Faults FindFaults(const std::vector<Size>& sizes, const std::function<void(Size)>& resize,
                  const std::function<void()>& look = {});

// Between forked processes.
std::string Write(const Faults& faults);
Faults Read(const std::string& told);

}  // namespace Drag
