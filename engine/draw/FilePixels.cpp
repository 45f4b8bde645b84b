#include "engine/draw/FilePixels.h"

#include "engine/base/Clock.h"
#include "engine/platform/Window.h"

#include <chrono>

namespace {

constexpr double SECONDS_KEPT = 5;

// All instances that hold pixels or are reading them.
std::vector<FilePixels*>& Held() {
    // Never deleted, because static textures may be destroyed later
    static auto* held = new std::vector<FilePixels*>();
    return *held;
}

}  // namespace

FilePixels::FilePixels(std::string path) : s_path(std::move(path)) {}

FilePixels::~FilePixels() { std::erase(Held(), this); }

Image FilePixels::Read() {
    Image image = Image::LoadPng(s_path);
    image.Premultiply();
    b_isBroken = image.IsEmpty();
    return image;
}

void FilePixels::ReadAhead() {
    d_lastAsked = Clock::RealTime();
    if (m_pixels.valid()) return;
    // Without a window, the pixels may never be needed.
    m_pixels = std::async(Window::IsOpen() ? std::launch::async : std::launch::deferred, [this] { return Read(); });
    Held().push_back(this);
}

bool FilePixels::IsBeingRead() const {
    return m_pixels.valid() && m_pixels.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

bool FilePixels::IsRead() {
    ReadAhead();
    return !IsBeingRead();
}

Image FilePixels::Take() {
    std::erase(Held(), this);
    return m_pixels.valid() ? m_pixels.get() : Read();
}

void FilePixels::Free() {
    std::erase(Held(), this);
    m_pixels = {};
}

void FilePixels::FreeUnused() {
    for (size_t i = Held().size(); i-- > 0;) {  // backwards, because Free removes the item from the list
        FilePixels& pixels = *Held()[i];
        const bool isRecent = Clock::RealTime() - pixels.d_lastAsked < SECONDS_KEPT;
        if (!isRecent && !pixels.IsBeingRead()) pixels.Free();
    }
}
