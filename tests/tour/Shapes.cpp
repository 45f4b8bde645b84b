#include "tests/tour/Shapes.h"

#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "tests/support/Pace.h"
#include "tests/tour/ForkedTasks.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

namespace Shapes {
namespace {

constexpr const char* OPENED = "opened";

// The screen is two world units high.
Rect InPixels(const SceneObject& object, const Rect& area) {
    const float unit = static_cast<float>(::Screen::Height()) / 2;
    const Vec2 low = object.PointToWorld(Vec2{area.x, area.y}),
               high = object.PointToWorld(Vec2{area.Right(), area.Top()});
    return {std::min(low.x, high.x) * unit, std::min(low.y, high.y) * unit, std::abs(high.x - low.x) * unit,
            std::abs(high.y - low.y) * unit};
}

// Skies, particles and the like have no area: they fill what is left, or move.
Rect VisibleArea(Drawable& drawable) {
    Rect area;
    if (auto* label = dynamic_cast<Label*>(&drawable))
        area = label->Layout().GlyphBounds(label->Area());
    else if (const auto* widget = dynamic_cast<const Widget*>(&drawable))
        area = widget->Area();
    else if (auto* sprite = dynamic_cast<SpriteRenderer*>(&drawable))
        area = sprite->LocalBounds();
    Rect seen = InPixels(drawable.Object(), area);
    if (const PanelState& panel = drawable.Panel(); panel.Clips() && panel.Object()) {
        const Vec2 size = panel.Clip().v2_size, low = panel.Clip().v2_centre - size * 0.5f;
        seen = seen.Intersection(InPixels(*panel.Object(), {low.x, low.y, size.x, size.y}));
    }
    const Vec2 window{static_cast<float>(::Screen::Width()), static_cast<float>(::Screen::Height())};
    return seen.Intersection({-window.x / 2, -window.y / 2, window.x, window.y});
}

size_t ContentHash(const Drawable& drawable) {
    if (const auto* label = dynamic_cast<const Label*>(&drawable)) return std::hash<std::string>()(label->Text());
    const auto* sprite = dynamic_cast<const SpriteWidget*>(&drawable);
    return sprite ? std::hash<std::string>()(sprite->SpriteName()) : 0;
}

void Collect(const SceneObject& object, const std::string& path, Layout& layout) {
    constexpr float MIN_ALPHA = 0.1f, MIN_SIDE = 1;
    if (!object.IsActiveInHierarchy()) return;
    for (Drawable* drawable : object.GetAll<Drawable>()) {
        if (!drawable->IsActiveAndEnabled() || drawable->FinalAlpha() < MIN_ALPHA) continue;
        const Rect area = VisibleArea(*drawable);
        if (area.width >= MIN_SIDE && area.height >= MIN_SIDE) layout[path] = {area, ContentHash(*drawable)};
    }
    std::map<std::string, int> names;  // some siblings have the same name
    for (const SceneObject* child : object.Children()) {
        const int count = names[child->Name()]++;
        Collect(*child, path + '/' + child->Name() + (count > 0 ? fmt::format("#{}", count) : ""), layout);
    }
}

// One line for each part, after a line that starts with ">".
std::string Write(Size size, const std::string& how) {
    std::string lines = fmt::format(">{} {} {}\n", size.i_width, size.i_height, how);
    for (const auto& [path, part] : Capture())
        lines += fmt::format("{} {} {} {} {} {}\n", part.m_area.x, part.m_area.y, part.m_area.width, part.m_area.height,
                             part.u_contentHash, path);
    return lines;
}

bool IsSame(const Part& a, const Part& b) {
    constexpr float PIXELS = 2.5f;
    const auto isNear = [](float one, float other) { return std::abs(one - other) <= PIXELS; };
    return isNear(a.m_area.x, b.m_area.x) && isNear(a.m_area.y, b.m_area.y) &&
           isNear(a.m_area.Right(), b.m_area.Right()) && isNear(a.m_area.Top(), b.m_area.Top()) &&
           a.u_contentHash == b.u_contentHash;
}

std::string Difference(const Part* opened, const Part* changed) {
    if (!changed) return "is missing";
    if (!opened) return "appears";
    const Rect &before = opened->m_area, &after = changed->m_area;
    if (opened->u_contentHash != changed->u_contentHash) return "shows something else";
    return fmt::format("is at {:.0f} {:.0f} {:.0f}x{:.0f} instead of {:.0f} {:.0f} {:.0f}x{:.0f}", after.x, after.y,
                       after.width, after.height, before.x, before.y, before.width, before.height);
}

// Changes the window's shape and back twice, faster than anything can arrive.
void ResizeRapidly(Size own, Size other) {
    constexpr int FRAMES = 3;
    for (const Size& size : {other, own, other, own}) {
        ::Screen::SetSizeWithoutWindow(size.i_width, size.i_height);
        Pace::Frames(FRAMES);
    }
}

}  // namespace

Layout Capture() {
    Layout layout;
    for (const auto& scene : Scenes::All()) {
        for (const SceneObject* root : scene->Roots()) Collect(*root, root->Name(), layout);
    }
    return layout;
}

// --- visiting

void Check::Visit(const std::vector<Scenario>& scenarios, Size own, Size other, const std::function<void()>& settle) {
    const auto begin = [](const Scenario& scenario) {
        Random::SeedAll(1);
        scenario.m_open();
    };
    const auto resize = [](Size size) { ::Screen::SetSizeWithoutWindow(size.i_width, size.i_height); };
    // All layouts are captured after the same times, because some objects move by themselves.
    const auto capture = [](Size size, const char* how) {
        constexpr int FRAMES = 24;
        Pace::Frames(FRAMES);
        return Write(size, how);
    };
    constexpr size_t TASKS_PER_SCENARIO = 3;
    std::vector<ForkedTasks::Task> tasks;
    for (const Scenario& scenario : scenarios) {
        tasks.emplace_back([=, &settle] {
            constexpr int TIMES = 4;
            begin(scenario), settle();
            std::string told;
            for (int i = 0; i < TIMES; ++i) told += capture(own, OPENED);
            return told;
        });
        tasks.emplace_back([=, &settle] {
            begin(scenario), settle();
            std::string told;
            for (const char* how : {"changed", "changed twice"}) {
                resize(other), told += capture(other, how);
                resize(own), told += capture(own, how);
            }
            return told;
        });
        tasks.emplace_back([=, &settle] {
            begin(scenario), ResizeRapidly(own, other), settle();
            std::string told = capture(own, "changed while it opened");
            resize(other);
            return told + capture(other, "changed while it opened");
        });
    }
    const auto told = ForkedTasks::Run(tasks);
    for (size_t i = 0; i < told.size(); ++i) {
        Screen& screen = d_screens[scenarios[i / TASKS_PER_SCENARIO].s_name];
        if (!told[i]) screen.s_failure = "ends or hangs when the window changes";
        for (ResizedLayout& layout : Read(told[i].value_or(""))) {
            if (layout.s_windowChange == OPENED)
                screen.d_opened[layout.m_size].push_back(std::move(layout.m_layout));
            else
                screen.l_changed.push_back(std::move(layout));
        }
    }
}

std::vector<Check::ResizedLayout> Check::Read(const std::string& told) {
    std::vector<ResizedLayout> all;
    std::istringstream lines(told);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        if (line.starts_with('>')) {
            ResizedLayout& layout = all.emplace_back();
            words.ignore();
            words >> layout.m_size.i_width >> layout.m_size.i_height >> std::ws;
            std::getline(words, layout.s_windowChange);
            continue;
        }
        Part part;
        words >> part.m_area.x >> part.m_area.y >> part.m_area.width >> part.m_area.height >> part.u_contentHash >>
            std::ws;
        std::string path;
        std::getline(words, path);
        all.back().m_layout[path] = part;
    }
    return all;
}

// --- comparing

// Ignores what also changes while the window keeps its shape. What is below a reported object isn't reported again.
std::vector<ScreenCheck::Fault> Check::Compare(const std::vector<Layout>& opened, const ResizedLayout& changed) {
    std::vector<ScreenCheck::Fault> faults;
    std::set<std::string> paths;
    for (const auto* layout : {&opened.front(), &changed.m_layout})
        for (const auto& [path, part] : *layout) paths.insert(path);
    const auto find = [](const Layout& layout, const std::string& path) {
        const auto found = layout.find(path);
        return found == layout.end() ? nullptr : &found->second;
    };
    const auto isSame = [](const Part* a, const Part* b) { return a && b ? IsSame(*a, *b) : a == b; };
    std::string reported = "/";
    for (const std::string& path : paths) {
        const Part *before = find(opened.front(), path), *after = find(changed.m_layout, path);
        const bool isStill =
            std::ranges::all_of(opened, [&](const Layout& later) { return isSame(before, find(later, path)); });
        if (!isStill || isSame(before, after) || path.starts_with(reported)) continue;
        reported = path + '/';
        const size_t screens = path.find("/Screens/");
        faults.push_back({screens == std::string::npos ? path : path.substr(screens + 9),
                          fmt::format("{} ({}x{}, {})", Difference(before, after), changed.m_size.i_width,
                                      changed.m_size.i_height, changed.s_windowChange)});
    }
    return faults;
}

std::map<std::string, std::vector<ScreenCheck::Fault>> Check::FindFaults() const {
    std::map<std::string, std::vector<ScreenCheck::Fault>> all;
    for (const auto& [name, screen] : d_screens) {
        if (!screen.s_failure.empty()) all[name].push_back({name, screen.s_failure});
        for (const ResizedLayout& changed : screen.l_changed) {
            const auto opened = screen.d_opened.find(changed.m_size);
            if (opened == screen.d_opened.end()) continue;
            std::ranges::copy(Compare(opened->second, changed), std::back_inserter(all[name]));
        }
        if (all[name].empty()) all.erase(name);
    }
    return all;
}

}  // namespace Shapes
