#pragma once

#include "engine/sound/SoundFile.h"

#include <array>
#include <memory>
#include <mutex>

class SoundClip;

// Streams music from its file to a voice, in buffers of a quarter of a second. A worker thread decodes, so that no
// frame has to wait. With the manual clock, the frame loop decodes instead, which makes runs reproducible.
class SoundStream {
public:
    // Returns null if the file is missing or unreadable.
    static std::shared_ptr<SoundStream> Open(const SoundClip& clip, unsigned source, bool loop);
    explicit SoundStream(const SoundClip& clip, unsigned source, bool loop);

    void Start();
    void Close();  // afterwards, the source can be reused
    void SetLoop(bool loop);
    void SetPaused(bool paused);
    bool IsDone() const;

    static void Update();  // called once per frame
    static void StopWorker();

private:
    friend class StreamWorker;
    static constexpr int BUFFER_COUNT = 4;

    void Feed();
    bool FillAndQueue(unsigned buffer);

    mutable std::mutex m_lock;  // guards against concurrent access by frame loop and worker thread
    SoundFile m_file;
    std::vector<float> l_samples;
    std::array<unsigned, BUFFER_COUNT> l_buffers{};
    std::vector<unsigned> l_freeBuffers;  // buffers that aren't queued
    unsigned i_source = 0;                // 0: closed
    bool b_loop = false;
    bool b_isStarted = false;
    bool b_isPaused = false;
    bool b_isDone = false;
};
