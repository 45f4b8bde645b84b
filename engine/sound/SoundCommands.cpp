#include "engine/platform/Driver.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/Track.h"
#include "engine/sound/Voice.h"

#ifdef BUILD_DEVELOPMENT

#include <nlohmann/json.hpp>
#include <sndfile.hh>

namespace {

// Lists the sounds that are currently playing.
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

// Starts recording the output. With a file name, first writes what was recorded since the last call.
Driver::Value RecordOutput(const Driver::Arguments& given) {
    const std::vector<float> recorded = SoundOutput::TakeRecorded();
    SoundOutput::SetRecording(true);
    const auto moments = static_cast<sf_count_t>(recorded.size() / 2);
    if (given.Count() == 0) return {};
    SndfileHandle file(given.At(0), SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_FLOAT, 2, Track::SAMPLE_RATE);
    if (file.writef(recorded.data(), moments) != moments) throw Driver::Error(given.At(0) + " can't be written");
    return {{"seconds", static_cast<double>(moments) / Track::SAMPLE_RATE}};
}

[[maybe_unused]] const bool b_isAdded =
    Driver::Add("sounds", "", Sounds) && Driver::Add("record", "[FILE.wav]", RecordOutput);

}  // namespace

#endif
