#pragma once

#include "engine/sound/SoundFile.h"

#include <array>
#include <atomic>
#include <memory>
#include <span>

// Streams music from its file to the mixer, in blocks of a quarter of a second. A worker thread decodes, so that
// neither a frame nor the mixer has to wait. With the manual clock, the frame loop decodes instead, which makes runs
// reproducible.
class SoundStream {
public:
    // Returns null, after an error, if the file is missing or unreadable.
    static std::shared_ptr<SoundStream> Open(const std::filesystem::path& path);
    explicit SoundStream(const std::filesystem::path& path) : m_file(path) {}

    void SetLoop(bool loop) { b_loop = loop; }

    // --- for the mixer
    std::span<const float> Next() const;  // what is decoded, up to the end of a block; may be empty
    void Skip(size_t count);
    bool HasEnded() const;

    static void Update();  // called once per frame
    static void StopWorker();

private:
    friend class StreamWorker;

    void Decode();  // fills the free blocks
    bool ReadInto(std::vector<float>& block);

    SoundFile m_file;
    std::array<std::vector<float>, 4> l_blocks;
    std::atomic<size_t> i_decoded = 0, i_heard = 0;  // number of blocks since the start
    size_t i_position = 0;                           // in the block that is heard
    std::atomic<bool> b_loop = false;
    std::atomic<bool> b_isAtEnd = false;  // of the file
};
