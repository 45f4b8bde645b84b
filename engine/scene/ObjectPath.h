#pragma once

#include "engine/scene/ObjectList.h"

#include <string_view>

// Finds the object at "a/b/c", starting from the given objects; "b#2" is the second one named b. If several paths
// match, returns the first complete one.
SceneObject* FindByPath(const ObjectList& objects, std::string_view path, bool activeOnly);

// Searches the roots of all loaded scenes. A leading "/" is optional.
SceneObject* FindInScenes(std::string_view path, bool activeOnly);

// Splits "Name#2" into "Name" and 2. The number defaults to 1.
struct NumberedName {
    std::string_view s_name;
    int i_number = 1;
};
NumberedName SplitNumber(std::string_view text);
