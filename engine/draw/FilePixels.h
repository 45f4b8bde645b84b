#pragma once

#include "engine/draw/Image.h"

#include <atomic>
#include <future>
#include <string>

// Reads a PNG file on a background thread and returns its pixels once. Unused pixels are freed after a few seconds, so
// that a screen that never opens doesn't use memory. IsRead and ReadAhead read them again.
class FilePixels {
public:
    explicit FilePixels(std::string path);
    ~FilePixels();
    FilePixels(const FilePixels&) = delete;
    FilePixels& operator=(const FilePixels&) = delete;

    void ReadAhead(PictureSize size);
    // Returns false while the file is being read, when Take would block. Starts reading if necessary.
    bool IsRead(PictureSize size);
    bool IsBroken() const { return b_isBroken; }  // as of the last attempt
    // Returns premultiplied pixels, and reads the file now if necessary. Empty if the file is unreadable.
    Image Take(PictureSize size);
    void Free();

    // Called once per frame.
    static void FreeUnused();

private:
    Image Read(PictureSize size);
    bool IsBeingRead() const;

    std::string s_path;
    std::atomic<bool> b_isBroken = false;
    double d_lastAsked = 0;  // in real time
    PictureSize m_size = PictureSize::Half;
    std::future<Image> m_pixels;  // last member, because its destructor waits for the thread
};
