#include "tests/tour/FrameWatch.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <algorithm>

namespace {

constexpr int FIELD_COLUMNS = 18, FIELD_ROWS = 32;

// Returns the share of the window's fields for which `differs` returns true.
template <class Differs>
float ChangedFraction(size_t fields, Differs differs) {
    size_t count = 0;
    for (size_t i = 0; i < fields; ++i) count += differs(i);
    return static_cast<float>(count) / static_cast<float>(fields);
}

// Returns false if a field changed faster than any fade. Quickly sliding content is fine: it was slightly above or
// below in the previous frame.
bool ChangedSmoothly(const std::vector<float>& now, const std::vector<float>& before, size_t field) {
    constexpr float MAX_BRIGHTNESS_CHANGE = 45;
    constexpr int MAX_SHIFTED_ROWS = 8;
    for (int rows = -MAX_SHIFTED_ROWS; rows <= MAX_SHIFTED_ROWS; ++rows) {
        const int from = static_cast<int>(field) + rows * FIELD_COLUMNS;
        if (from < 0 || from >= FIELD_COLUMNS * FIELD_ROWS) continue;
        if (std::fabs(now[field] - before[static_cast<size_t>(from)]) <= MAX_BRIGHTNESS_CHANGE) return true;
    }
    return false;
}

// --- Plates

constexpr float MIN_VISIBLE_ALPHA =
    0.5f;  // minimum alpha of a visible plate, and of its content compared with the plate

bool IsPlate(SpriteWidget& picture) {
    constexpr int WIDE = 400;
    return picture.SpriteName() == "dialog" && picture.Width() >= WIDE && picture.FinalAlpha() >= MIN_VISIBLE_ALPHA;
}

// Returns the share of the plate that is covered by widgets of the same screen. Widgets whose centre is on another
// plate in front of it don't count.
float Filled(Drawable& plate) {
    const auto sizeOf = [](const Rect& area) { return area.width * area.height; };
    const auto* screen = plate.Object().GetInParents<GenericMenuViewComponent>();
    const Rect area = plate.WorldBounds();
    float filled = 0;
    bool isCovered = false;
    DrawOrder::ForEach([&](Drawable& one) {
        if (isCovered || &one == &plate || one.GetGeometry().IsEmpty()) return;
        if (one.FinalAlpha() < MIN_VISIBLE_ALPHA * plate.FinalAlpha()) return;
        const Vec2 middle = one.WorldBounds().Centre();
        const bool isOn = middle.x > area.x && middle.x < area.Right() && middle.y > area.y && middle.y < area.Top();
        if (!isOn || !dynamic_cast<Widget*>(&one) || !one.IsInFrontOf(plate)) return;
        auto* picture = dynamic_cast<SpriteWidget*>(&one);
        isCovered = picture && IsPlate(*picture);
        if (isCovered) return;
        const float size = sizeOf(one.WorldBounds());
        const bool isBackdrop = size > 0.9f * sizeOf(area);  // such as turning rays, whose bounds change
        if (!isBackdrop && one.Object().GetInParents<GenericMenuViewComponent>() == screen) filled += size;
    });
    return filled / std::max(sizeOf(area), 1e-6f);
}

}  // namespace

FrameWatch::Fields FrameWatch::Measure(const Window::Pixels& picture) {
    Fields sums(FIELD_COLUMNS * FIELD_ROWS), counts(FIELD_COLUMNS * FIELD_ROWS);
    for (int y = 0; y < picture.i_height; ++y) {
        for (int x = 0; x < picture.i_width; ++x) {
            const auto field = static_cast<size_t>(y * FIELD_ROWS / picture.i_height * FIELD_COLUMNS +
                                                   x * FIELD_COLUMNS / picture.i_width);
            const uint8_t* pixel = picture.At(x, y);
            sums[field] += 0.3f * pixel[0] + 0.59f * pixel[1] + 0.11f * pixel[2];
            ++counts[field];
        }
    }
    for (size_t i = 0; i < sums.size(); ++i) sums[i] /= std::max(counts[i], 1.0f);
    return sums;
}

void FrameWatch::Report(const std::string& what) {
    l_faults.push_back({i_frame, what});
    l_around = l_recent;
}

void FrameWatch::CheckFrame() {
    constexpr size_t MAX_PAST_FRAMES = 30;
    Renderer::DrawFrame();
    l_recent.push_back(Window::ReadPixels());
    if (l_recent.size() > 3) l_recent.erase(l_recent.begin());
    constexpr int FILMED = 4;
    if (i_frame % FILMED == 0 && (l_film.empty() || l_film.back().l_bytes != l_recent.back().l_bytes))
        l_film.push_back(l_recent.back());
    Fields now = Measure(l_recent.back());
    ++i_frame;
    LookForJumps(now);
    LookForBlinks(now);
    CheckPartialRedraw();
    for (const std::string& fault : m_plates.CheckFrame()) Report(fault);
    l_past.push_back(std::move(now));
    if (l_past.size() > MAX_PAST_FRAMES) l_past.erase(l_past.begin());
}

void FrameWatch::LookForJumps(const Fields& now) {
    constexpr float MAX_JUMPING_SHARE = 0.5f;
    if (l_past.empty()) return;
    const float jumping =
        ChangedFraction(now.size(), [&](size_t i) { return !ChangedSmoothly(now, l_past.back(), i); });
    if (jumping > MAX_JUMPING_SHARE) Report(fmt::format("{:.0f} % of the window jump", 100 * jumping));
}

// Finds areas that changed for a moment and then looked as before.
void FrameWatch::LookForBlinks(const Fields& now) {
    constexpr float MIN_FLASH_CHANGE = 30, BRIGHTNESS_TOLERANCE = 10;
    // Minimum share of the window, for a single frame and for longer changes.
    constexpr float MIN_FLASHING_SHARE = 0.15f, MIN_BLINKING_SHARE = 0.4f;
    for (size_t since = 2; since <= l_past.size(); ++since) {
        const Fields& before = l_past[l_past.size() - since];
        const Fields& between = l_past[l_past.size() - since / 2];
        const float share = ChangedFraction(now.size(), [&](size_t i) {
            const float there = between[i] - before[i], back = between[i] - now[i];
            return std::min(std::fabs(there), std::fabs(back)) > MIN_FLASH_CHANGE &&
                   std::fabs(there - back) < BRIGHTNESS_TOLERANCE;
        });
        if (share <= (since == 2 ? MIN_FLASHING_SHARE : MIN_BLINKING_SHARE)) continue;
        Report(since == 2
                   ? fmt::format("{:.0f} % of the window show for one frame", 100 * share)
                   : fmt::format("{:.0f} % of the window change and change back within {} frames", 100 * share, since));
        return l_past.clear();  // report it only once
    }
}

// Compares the frame, which was redrawn in parts, with a complete redraw.
void FrameWatch::CheckPartialRedraw() {
    // In frames, brightness and bytes. The sky may be slightly outdated, and the globe by less than a pixel, which
    // changes single pixels at its coasts.
    constexpr int CHECK_INTERVAL_FRAMES = 7, MAX_BYTE_DIFFERENCE = 24, MAX_DIFFERENT_BYTES = 150;
    if (i_frame % CHECK_INTERVAL_FRAMES != 0 || Renderer::LastStats().b_isFrozen) return;
    Renderer::DrawFrame();  // shows pictures that have just been read; an undetected change stays undetected
    const std::vector<uint8_t> shown = Window::ReadPixels().l_bytes;
    Renderer::DrawAllAgain();
    Window::Pixels whole = Window::ReadPixels();
    if (whole.l_bytes.size() == shown.size()) {
        int different = 0;
        for (size_t i = 0; i < shown.size(); ++i)
            different += std::abs(shown[i] - whole.l_bytes[i]) > MAX_BYTE_DIFFERENCE;
        if (different <= MAX_DIFFERENT_BYTES) return;
    }
    Report("something isn't painted, or is stale");
    l_around.push_back(std::move(whole));
}

// --- Plates

std::vector<std::string> PlateWatch::CheckFrame() {
    constexpr size_t MAX_PLATE_FRAMES = 45;
    for (auto& [path, plate] : d_plates) plate.b_isSeen = false;
    DrawOrder::ForEach([this](Drawable& one) {
        auto* picture = dynamic_cast<SpriteWidget*>(&one);
        if (!picture || !IsPlate(*picture)) return;
        Plate& plate = d_plates[one.Object().Path()];
        plate.b_isSeen = true;
        plate.l_filled.push_back(Filled(one));
        if (plate.l_filled.size() > MAX_PLATE_FRAMES) plate.l_filled.erase(plate.l_filled.begin());
    });
    std::vector<std::string> faults;
    std::erase_if(d_plates, [&faults](const auto& entry) {
        const auto& [path, plate] = entry;
        if (plate.b_isSeen) return false;
        if (HasLostThings(plate)) faults.push_back(path + " loses what it shows before it goes");
        return true;
    });
    return faults;
}

// Returns true if the plate lost at least a quarter of its content a tenth of a second before it disappeared.
bool PlateWatch::HasLostThings(const Plate& plate) {
    constexpr int MIN_EMPTY_FRAMES = 6;
    const float most = *std::ranges::max_element(plate.l_filled);
    const auto last = std::find_if(plate.l_filled.rbegin(), plate.l_filled.rend(),
                                   [most](float filled) { return filled >= 0.75f * most; });
    return std::distance(plate.l_filled.rbegin(), last) >= MIN_EMPTY_FRAMES;
}
