#define AL_ALEXT_PROTOTYPES
#include "engine/sound/SoundStream.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundClip.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <condition_variable>
#include <thread>

// Fills the buffers of all streams several times per second.
class StreamWorker {
public:
    void Add(const std::shared_ptr<SoundStream>& stream) {
        std::lock_guard lock(m_lock);
        l_streams.push_back(stream);
        if (!Clock::IsManual() && !m_thread.joinable()) {
            m_thread = std::jthread([this](std::stop_token stop) { Run(stop); });
        }
    }
    void Wake() {
        std::lock_guard lock(m_lock);
        b_isWoken = true;
        m_wake.notify_one();
    }
    void Stop() {
        if (!m_thread.joinable()) return;
        m_thread.request_stop();
        m_thread.join();
    }
    // Called either by the frame loop or by the worker thread, never by both.
    void FeedAll() {
        LockStreams();
        for (const std::shared_ptr<SoundStream>& stream : l_held) stream->Feed();
        l_held.clear();
    }
    bool IsRunning() const { return m_thread.joinable(); }

private:
    void Run(const std::stop_token& stop) {
        constexpr std::chrono::milliseconds FEED_INTERVAL(100);
        while (!stop.stop_requested()) {
            FeedAll();
            std::unique_lock lock(m_lock);
            m_wake.wait_for(lock, stop, FEED_INTERVAL, [this] { return b_isWoken; });
            b_isWoken = false;
        }
    }
    void LockStreams() {
        std::lock_guard lock(m_lock);
        std::erase_if(l_streams, [this](const std::weak_ptr<SoundStream>& known) {
            std::shared_ptr<SoundStream> stream = known.lock();
            if (!stream) return true;
            l_held.push_back(std::move(stream));
            return false;
        });
    }

    std::mutex m_lock;
    std::condition_variable_any m_wake;
    bool b_isWoken = false;
    std::vector<std::weak_ptr<SoundStream>> l_streams;
    std::vector<std::shared_ptr<SoundStream>> l_held;  // keeps them alive while their buffers are filled
    std::jthread m_thread;
};

namespace {

StreamWorker& Worker() {
    static StreamWorker worker;
    return worker;
}

}  // namespace

std::shared_ptr<SoundStream> SoundStream::Open(const SoundClip& clip, unsigned source, bool loop) {
    auto stream = std::make_shared<SoundStream>(clip, source, loop);
    if (!Ensure(stream->m_file.IsOpen(), "sound: '{}' can't be read: {}", clip.Name(), stream->m_file.Error())) {
        stream->Close();
        return nullptr;
    }
    Worker().Add(stream);
    return stream;
}

SoundStream::SoundStream(const SoundClip& clip, unsigned source, bool loop)
    : m_file(clip.File()), i_source(source), b_loop(loop) {
    alGenBuffers(BUFFER_COUNT, l_buffers.data());
    l_freeBuffers.assign(l_buffers.begin(), l_buffers.end());
}

void SoundStream::Start() {
    {
        std::lock_guard lock(m_lock);
        b_isStarted = true;
    }
    if (Worker().IsRunning()) Worker().Wake();
}

void SoundStream::Close() {
    std::lock_guard lock(m_lock);
    if (!i_source) return;
    alSourceStop(i_source);
    alSourcei(i_source, AL_BUFFER, 0);  // detaches the queued buffers
    alDeleteBuffers(BUFFER_COUNT, l_buffers.data());
    i_source = 0;
    b_isDone = true;
}

void SoundStream::SetLoop(bool loop) {
    std::lock_guard lock(m_lock);
    b_loop = loop;
}

void SoundStream::SetPaused(bool paused) {
    std::lock_guard lock(m_lock);
    if (!i_source) return;
    b_isPaused = paused;
    if (paused) alSourcePause(i_source);  // the next Feed() resumes it
}

bool SoundStream::IsDone() const {
    std::lock_guard lock(m_lock);
    return b_isDone;
}

void SoundStream::Update() {
    if (!Worker().IsRunning()) Worker().FeedAll();
}

void SoundStream::StopWorker() { Worker().Stop(); }

void SoundStream::Feed() {
    std::lock_guard lock(m_lock);
    if (!i_source || b_isDone || b_isPaused) return;

    ALint heard = 0;
    alGetSourcei(i_source, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) alSourceUnqueueBuffers(i_source, 1, &l_freeBuffers.emplace_back());
    while (!l_freeBuffers.empty() && FillAndQueue(l_freeBuffers.back())) l_freeBuffers.pop_back();
    if (!b_isStarted) return;

    ALint state = 0;
    alGetSourcei(i_source, AL_SOURCE_STATE, &state);
    if (state == AL_PLAYING) return;
    b_isDone = l_freeBuffers.size() == BUFFER_COUNT;
    if (!b_isDone) alSourcePlay(i_source);  // starts it, or restarts it after the buffers ran empty
}

// Returns false at the end of the file.
bool SoundStream::FillAndQueue(unsigned buffer) {
    const int64_t moments = m_file.i_frequency / 4;
    m_file.Read(l_samples, moments);
    if (l_samples.empty() && b_loop) {
        m_file.Rewind();
        m_file.Read(l_samples, moments);
    }
    if (l_samples.empty()) return false;
    MakeStereo(l_samples, m_file.i_channels);
    alBufferData(buffer, AL_FORMAT_STEREO_FLOAT32, l_samples.data(),
                 static_cast<ALsizei>(l_samples.size() * sizeof(float)), m_file.i_frequency);
    alSourceQueueBuffers(i_source, 1, &buffer);
    return true;
}
