/*
 * Decodes music ahead of the mixer into a ring of four blocks per stream. Open() hands each
 * readable stream to one shared worker, which fills free blocks through Decode(); the mixer reads
 * them with Next() and frees them with Skip(), which wakes the worker again. Only the decoding
 * side advances i_decoded and only the mixer advances i_heard, so they share the ring without a
 * lock.
 */
#include "engine/sound/SoundStream.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <mutex>
#include <thread>

// Decodes for all streams whenever one of them has a free block.
class StreamWorker {
public:
    void Add(const std::shared_ptr<SoundStream>& stream) {
        {
            const std::lock_guard lock(m_lock);
            l_streams.push_back(stream);
        }
        if (!Clock::IsManual() && !IsRunning()) m_thread = std::jthread([this](std::stop_token stop) { Run(stop); });
        Wake();
    }
    void Wake() {
        b_isWoken = true;
        b_isWoken.notify_one();
    }
    void Stop() {
        if (!IsRunning()) return;
        // The request has to come before the wake-up: a worker woken first could see no request,
        // go back to sleep and leave join() waiting forever.
        m_thread.request_stop();
        Wake();
        m_thread.join();
    }
    // Called either by the frame loop or by the worker thread, never by both.
    void DecodeAll() {
        // Files are read after m_lock is released, so Add() doesn't wait for them.
        LockStreams();
        for (const std::shared_ptr<SoundStream>& stream : l_held) stream->Decode();
        l_held.clear();
    }
    bool IsRunning() const { return m_thread.joinable(); }

private:
    void Run(const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            b_isWoken.wait(false);
            // Cleared before decoding, so that a wake-up arriving during DecodeAll() starts
            // another round instead of getting lost.
            b_isWoken = false;
            DecodeAll();
        }
    }
    void LockStreams() {
        const std::lock_guard lock(m_lock);
        std::erase_if(l_streams, [this](const std::weak_ptr<SoundStream>& known) {
            std::shared_ptr<SoundStream> stream = known.lock();
            if (!stream) return true;
            l_held.push_back(std::move(stream));
            return false;
        });
    }

    std::mutex m_lock;
    std::atomic<bool> b_isWoken = false;
    std::vector<std::weak_ptr<SoundStream>> l_streams;
    std::vector<std::shared_ptr<SoundStream>> l_held;  // keeps them alive while they decode
    std::jthread m_thread;
};

namespace {

// Never destroyed: a sound device that doesn't answer may outlive the game's other objects.
StreamWorker& Worker() {
    static auto* worker = new StreamWorker();
    return *worker;
}

}  // namespace

std::shared_ptr<SoundStream> SoundStream::Open(const std::filesystem::path& path) {
    auto stream = std::make_shared<SoundStream>(path);
    if (!Ensure(stream->m_file.IsOpen(), "sound: '{}' can't be read: {}", path.string(), stream->m_file.Error())) {
        return nullptr;
    }
    Worker().Add(stream);
    return stream;
}

void SoundStream::Update() {
    if (!Worker().IsRunning()) Worker().DecodeAll();
}

void SoundStream::StopWorker() { Worker().Stop(); }

// --- for the mixer

std::span<const float> SoundStream::Next() const {
    // Both counters only grow, and the remainder picks the slot. With i_heard 3 and i_decoded 6,
    // slots 3, 0 and 1 wait to be heard and block 6 goes to slot 2.
    if (i_heard == i_decoded) return {};
    return std::span(l_blocks[i_heard % l_blocks.size()]).subspan(i_position);
}

// The count must not exceed what Next() returned, as an excess isn't carried into the following
// block.
void SoundStream::Skip(size_t count) {
    i_position += count;
    if (i_position < l_blocks[i_heard % l_blocks.size()].size()) return;
    i_position = 0;
    ++i_heard;
    Worker().Wake();
}

bool SoundStream::HasEnded() const { return b_isAtEnd && i_heard == i_decoded; }

// --- decoding

void SoundStream::Decode() {
    while (i_decoded - i_heard < l_blocks.size() && ReadInto(l_blocks[i_decoded % l_blocks.size()])) ++i_decoded;
}

// Returns false at the end of the file.
bool SoundStream::ReadInto(std::vector<float>& block) {
    const int64_t moments = m_file.i_frequency / 4;
    m_file.Read(block, moments);
    // Rewinds just once: a file without samples stays empty and ends, rather than looping forever.
    if (block.empty() && b_loop) {
        m_file.Rewind();
        m_file.Read(block, moments);
    }
    MakeStereo(block, m_file.i_channels);
    b_isAtEnd = block.empty();
    return !b_isAtEnd;
}
