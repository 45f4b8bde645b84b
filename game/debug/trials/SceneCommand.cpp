#include "engine/platform/Driver.h"
#include "engine/scene/Scenes.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

namespace {

// Loads a scene in addition to the current ones, like the panel "Pages".
Driver::Value Load(const Driver::Arguments& given) {
    const std::string& scene = given.At(0);
    if (Scenes::IsLoaded(scene))
        Scenes::Unload(scene);
    else
        Scenes::Load(scene, LoadMode::Added);
    return {};
}

const bool b_hasSceneCommand = Driver::Add("scene", "NAME: on top, or away", Load);

}  // namespace

#endif
