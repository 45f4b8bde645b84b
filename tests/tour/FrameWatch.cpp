#include "tests/tour/FrameWatch.h"

#include "engine/draw/Renderer.h"

namespace {

constexpr int ACROSS = 18, ALONG = 32;

// The share of the window in which `differs` holds.
template <class Differs>
float Share(size_t fields, Differs differs) {
    size_t count = 0;
    for (size_t i = 0; i < fields; ++i) count += differs(i);
    return static_cast<float>(count) / static_cast<float>(fields);
}

// No fade is so quick. A drawer may be, but what it shows stood above or below before.
bool HasComeFromNear(const std::vector<float>& now, const std::vector<float>& before, size_t field) {
    constexpr float JUMP = 45;
    constexpr int FAR = 8;
    for (int rows = -FAR; rows <= FAR; ++rows) {
        const int from = static_cast<int>(field) + rows * ACROSS;
        if (from < 0 || from >= ACROSS * ALONG) continue;
        if (std::fabs(now[field] - before[static_cast<size_t>(from)]) <= JUMP) return true;
    }
    return false;
}

}  // namespace

FrameWatch::Fields FrameWatch::Measure(const Window::Pixels& picture) {
    Fields sums(ACROSS * ALONG), counts(ACROSS * ALONG);
    for (int y = 0; y < picture.i_height; ++y) {
        for (int x = 0; x < picture.i_width; ++x) {
            const auto field =
                static_cast<size_t>(y * ALONG / picture.i_height * ACROSS + x * ACROSS / picture.i_width);
            const uint8_t* pixel = picture.At(x, y);
            sums[field] += 0.3f * pixel[0] + 0.59f * pixel[1] + 0.11f * pixel[2];
            ++counts[field];
        }
    }
    for (size_t i = 0; i < sums.size(); ++i) sums[i] /= std::max(counts[i], 1.0f);
    return sums;
}

void FrameWatch::Tell(const std::string& what) {
    l_faults.push_back({i_frame, what});
    l_around = l_recent;
}

void FrameWatch::Look() {
    constexpr float JUMPING = 0.5f;
    constexpr float FLASH = 30, FLASHING = 0.15f;  // there, and gone again: as it was before
    constexpr float SAME = 10;
    Renderer::DrawFrame();
    l_recent.push_back(Window::ReadPixels());
    if (l_recent.size() > 3) l_recent.erase(l_recent.begin());
    Fields now = Measure(l_recent.back());
    ++i_frame;
    if (!m_last.empty()) {
        const float jumping = Share(now.size(), [&](size_t i) { return !HasComeFromNear(now, m_last, i); });
        if (jumping > JUMPING) Tell(fmt::format("{:.0f} % of the window jump", 100 * jumping));
    }
    if (!m_beforeLast.empty()) {
        const float flashing = Share(now.size(), [&](size_t i) {
            const float there = m_last[i] - m_beforeLast[i], back = m_last[i] - now[i];
            return std::min(std::fabs(there), std::fabs(back)) > FLASH && std::fabs(there - back) < SAME;
        });
        if (flashing > FLASHING) Tell(fmt::format("{:.0f} % of the window show for one frame", 100 * flashing));
    }
    m_beforeLast = std::exchange(m_last, std::move(now));
}
