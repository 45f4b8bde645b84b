#pragma once

#include "engine/scene/ObjectList.h"

#include <string_view>

// The object at "a/b/c" among these and below; "b#2" is the second one called b. Where several are
// called alike, the first that leads to the end counts.
SceneObject* FindByPath(const ObjectList& objects, std::string_view path, bool activeOnly);

// The same among the roots of all loaded scenes; a "/" at the beginning may be there.
SceneObject* FindInScenes(std::string_view path, bool activeOnly);

// "Name#2" as "Name" and 2; without a number 1.
struct NumberedName {
    std::string_view s_name;
    int i_number = 1;
};
NumberedName SplitNumber(std::string_view text);
