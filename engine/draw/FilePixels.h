#pragma once

#include "engine/draw/Image.h"

#include <atomic>
#include <future>
#include <string>

// The pixels of a PNG file, read by a thread of their own and handed out once. Pixels that nobody takes within a few
// seconds are freed: a screen that may never open holds no memory. IsRead and ReadAhead read them again.
class FilePixels {
public:
    explicit FilePixels(std::string path);
    ~FilePixels();
    FilePixels(const FilePixels&) = delete;
    FilePixels& operator=(const FilePixels&) = delete;

    void ReadAhead();
    // False while they are being read: Take would wait. Begins to read when nobody has.
    bool IsRead();
    bool IsBroken() const { return b_isBroken; }  // when read last
    // Premultiplied; reads the file now if it wasn't read ahead. Empty when it is broken.
    Image Take();
    void Free();

    // Once in each frame.
    static void FreeUnused();

private:
    Image Read();
    bool IsBeingRead() const;

    std::string s_path;
    std::atomic<bool> b_isBroken = false;
    double d_lastAsked = 0;       // real time
    std::future<Image> m_pixels;  // last: its end waits for the thread
};
