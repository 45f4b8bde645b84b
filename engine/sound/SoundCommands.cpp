#include "engine/platform/Driver.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Voice.h"

#ifdef BUILD_DEVELOPMENT

#include <nlohmann/json.hpp>

namespace {

// What sounds now.
Driver::Value Sounds(const Driver::Arguments&) {
    auto sounds = Driver::Value::array();
    for (const Voice* voice : Voice::All()) {
        if (voice->IsDone() || voice->IsPaused()) continue;
        const SoundSource& source = voice->Source();
        sounds.push_back({{"clip", voice->Clip().Name()},
                          {"source", source.Object().Path()},
                          {"volume", source.IsMuted() ? 0 : source.Volume()}});
    }
    return {{"sounds", std::move(sounds)}};
}

[[maybe_unused]] const bool b_isAdded = Driver::Add("sounds", "", Sounds);

}  // namespace

#endif
