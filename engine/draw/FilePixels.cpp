#include "engine/draw/FilePixels.h"

#include "engine/base/Clock.h"
#include "engine/draw/HalfSizeReader.h"
#include "engine/platform/Window.h"

#include <chrono>

namespace {

constexpr double SECONDS_KEPT = 5;

// All instances that hold pixels or are reading them.
std::vector<FilePixels*>& CachedFiles() {
    // Never deleted, because static textures may be destroyed later
    static auto* held = new std::vector<FilePixels*>();
    return *held;
}

}  // namespace

FilePixels::FilePixels(std::string path) : s_path(std::move(path)) {}

FilePixels::~FilePixels() { std::erase(CachedFiles(), this); }

Image FilePixels::Read(PictureSize size) {
    const bool isHalf = size == PictureSize::Half;
    Image image = isHalf ? HalfSizeReader(s_path).Read() : Image{};
    if (image.IsEmpty()) {
        image = Image::LoadPng(s_path);  // logs an error if the file is unreadable
        image.Premultiply();
        if (isHalf && !image.IsEmpty()) image.Halve();
    }
    b_isBroken = image.IsEmpty();
    return image;
}

void FilePixels::ReadAhead(PictureSize size) {
    d_lastAsked = Clock::RealTime();
    if (m_pixels.valid() && m_size >= size) return;
    if (!m_pixels.valid()) CachedFiles().push_back(this);
    m_size = size;
    // Without a window, the pixels may never be needed.
    const std::launch when = Window::IsOpen() ? std::launch::async : std::launch::deferred;
    // The destructor of a future waits for its thread, so the new thread takes over a smaller version still being read.
    m_pixels = std::async(when, [this, size, smaller = std::move(m_pixels)] { return Read(size); });
}

bool FilePixels::IsBeingRead() const {
    return m_pixels.valid() && m_pixels.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

bool FilePixels::IsRead(PictureSize size) {
    ReadAhead(size);
    return !IsBeingRead();
}

Image FilePixels::Take(PictureSize size) {
    std::erase(CachedFiles(), this);
    const bool isReady = m_pixels.valid() && m_size >= size;
    Image image = isReady ? m_pixels.get() : Read(size);
    m_pixels = {};
    if (isReady && m_size > size && !image.IsEmpty()) image.Halve();
    return image;
}

void FilePixels::Free() {
    std::erase(CachedFiles(), this);
    m_pixels = {};
}

void FilePixels::FreeUnused() {
    for (size_t i = CachedFiles().size(); i-- > 0;) {  // backwards, because Free removes the item from the list
        FilePixels& pixels = *CachedFiles()[i];
        const bool isRecent = Clock::RealTime() - pixels.d_lastAsked < SECONDS_KEPT;
        if (!isRecent && !pixels.IsBeingRead()) pixels.Free();
    }
}
