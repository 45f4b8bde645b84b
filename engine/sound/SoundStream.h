#pragma once

#include "engine/sound/SoundFile.h"

#include <array>
#include <memory>
#include <mutex>

class SoundClip;

// Music on its way from the file to a voice, a quarter of a second at a time. A worker of its own
// decodes, so that no frame waits; with the manual clock the frame does it, and each run is the same.
class SoundStream {
public:
    // None when the file has gone or is broken.
    static std::shared_ptr<SoundStream> Open(const SoundClip& clip, unsigned source, bool loop);
    explicit SoundStream(const SoundClip& clip, unsigned source, bool loop);

    void Start();
    void Close();  // the source is free afterwards
    void SetLoop(bool loop);
    void SetPaused(bool paused);
    bool IsDone() const;

    static void Update();  // once a frame
    static void StopWorker();

private:
    friend class StreamWorker;
    static constexpr int CHUNKS = 4;

    void Feed();
    bool FillAndQueue(unsigned buffer);

    mutable std::mutex m_lock;  // frame and worker
    SoundFile m_file;
    std::vector<float> l_samples;
    std::array<unsigned, CHUNKS> l_buffers{};
    std::vector<unsigned> l_free;  // not queued
    unsigned i_source = 0;         // 0: closed
    bool b_loop = false;
    bool b_isStarted = false;
    bool b_isPaused = false;
    bool b_isDone = false;
};
