/*
 * Keeps a registry of debug pages and offers it as a window of buttons and as the driver command
 * "pages". An entry is a name, a group and two functions that read and change its open state, so
 * scenes and panels are handled alike. AddScene leaves that state to the scene system, while
 * AddPanel stores it in a window record that DrawWindows reads each frame.
 */
#include "game/debug/panels/DebugPages.h"

#include "engine/data/Settings.h"
#include "engine/platform/DebugGui.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Scenes.h"

#include <imgui.h>
#include <nlohmann/json.hpp>

#include <deque>
#include <memory>

namespace DebugPages {
namespace {

std::vector<Entry>& Entries() {
    // Created on first use, so pages can register while the globals of other files are still being
    // initialised.
    static std::vector<Entry> entries;
    return entries;
}

struct PanelWindow {
    std::string s_name;
    void (*m_draw)();
    bool b_isOpen;
};
std::deque<PanelWindow>& Windows() {
    // A deque keeps its elements in place when more are added at the end. AddPanel's lambdas hold
    // pointers to them, which a growing vector would invalidate.
    static std::deque<PanelWindow> windows;
    return windows;
}

void DrawEntry(const Entry& entry) {
    // Read once, because the press below may change the state and the colour must be popped
    // exactly if it was pushed.
    const bool isOpen = entry.m_isOpen();
    if (isOpen) ImGui::PushStyleColor(ImGuiCol_Button, ImGui::GetStyleColorVec4(ImGuiCol_ButtonActive));
    const float inside = ImGui::GetWindowContentRegionMax().x - ImGui::GetWindowContentRegionMin().x;
    // Two buttons share a row: with 408 inside and a spacing of 8, each is 200 wide.
    const float width = (inside - ImGui::GetStyle().ItemSpacing.x) / 2;
    if (ImGui::Button(entry.s_name.c_str(), {width, 0})) entry.m_setOpen(!isOpen);
    if (isOpen) ImGui::PopStyleColor();
}

void DrawList() {
    ImGui::SetNextWindowPos({150, 8}, ImGuiCond_FirstUseEver);
    ImGui::SetNextWindowSize({420, std::min(ImGui::GetIO().DisplaySize.y - 16, 850.0f)}, ImGuiCond_FirstUseEver);
    ImGui::SetNextWindowCollapsed(true, ImGuiCond_FirstUseEver);  // initially collapsed
    if (ImGui::Begin("Pages")) {
        // Groups appear in the order in which their first page was registered.
        std::vector<std::string> groups;
        for (const Entry& entry : All()) {
            if (std::ranges::find(groups, entry.s_group) == groups.end()) groups.push_back(entry.s_group);
        }
        for (const std::string& group : groups) {
            if (!ImGui::CollapsingHeader(group.c_str(), ImGuiTreeNodeFlags_DefaultOpen)) continue;
            ImGui::PushID(group.c_str());  // buttons and headings may have the same name
            bool isLeft = true;
            // Loops over a copy, since a page's action that registers another page could
            // reallocate the original vector.
            for (const Entry& entry : std::vector<Entry>(All())) {
                if (entry.s_group != group) continue;
                if (!isLeft) ImGui::SameLine();
                isLeft = !isLeft;
                DrawEntry(entry);
            }
            ImGui::PopID();
        }
    }
    ImGui::End();
}

void DrawWindows() {
    for (PanelWindow& window : Windows()) {
        if (!window.b_isOpen) continue;
        // Below the score in a portrait window, on the right in a landscape window.
        const ImVec2 screen = ImGui::GetIO().DisplaySize;
        const float height = std::min(screen.y - 60, 640.0f);
        // At 1920 x 1080 the height is 640 and the position 1220, 430; at 1080 x 1920 it is 380,
        // 520. Applies only until ImGui has a stored position for the window.
        ImGui::SetNextWindowPos({screen.x - 700, std::min(screen.y - height - 10, 520.0f)}, ImGuiCond_FirstUseEver);
        ImGui::SetNextWindowSize({680, height}, ImGuiCond_FirstUseEver);
        // The close button clears b_isOpen through the pointer, so the window is skipped from the
        // next frame on. A collapsed window doesn't run its draw function.
        if (ImGui::Begin(window.s_name.c_str(), &window.b_isOpen)) window.m_draw();
        ImGui::End();
    }
}

void DrawPages() {
    DrawList();
    DrawWindows();
}

// With the setting "debugPages" they are open from the start.
void OpenAtTheStart(std::string scene, LoadMode) {
    static bool b_hasStarted = false;
    // exchange marks the start as over at the first scene loaded, whichever it is, so the setting
    // is considered at most once.
    if (std::exchange(b_hasStarted, true) || scene != "first") return;
    if (Settings::Flag("debugPages")) DebugGui::SetOpen(true);
}

// Without arguments it only reports. "on" and "off" switch the whole debug display and take
// precedence over pages of that name; another name toggles that page. The answer lists the states
// read after the change.
Driver::Value Command(const Driver::Arguments& given) {
    if (given.Count() > 0) {
        const std::string& what = given.RestFrom(0);
        if (what == "on" || what == "off") {
            DebugGui::SetOpen(what == "on");
        } else {
            const Entry* page = Find(what);
            if (!page) throw Driver::Error("no page has this name: \"pages\" lists them");
            page->m_setOpen(!page->m_isOpen());
        }
    }
    Driver::Value pages = Driver::Value::object();
    for (const Entry& entry : All()) pages[entry.s_name] = entry.m_isOpen();
    return {{"pages", pages}};
}

const bool b_arePagesListening = (DebugGui::OnPanels.Add(&DrawPages), Scenes::OnLoaded.Add(&OpenAtTheStart), true);
const bool b_hasPagesCommand = Driver::Add("pages", "[on|off|NAME]", Command);

}  // namespace

// Returns true so that a global constant can be initialised with the call and thereby register a
// page.
bool Add(Entry entry) {
    Entries().push_back(std::move(entry));
    return true;
}

bool AddScene(std::string group, std::string name, std::string scene) {
    // The state is asked from Scenes each time, so it also follows scenes loaded or unloaded by
    // other means.
    return Add({std::move(group), std::move(name), [scene] { return Scenes::IsLoaded(scene); },
                [scene](bool open) {
                    if (open)
                        Scenes::Load(scene, LoadMode::Added);
                    else
                        Scenes::Unload(scene);
                }});
}

bool AddPanel(std::string group, std::string name, void (*draw)(), bool isOpen) {
    // Copies the name into the window before the next statement moves it into the entry; the order
    // must stay.
    PanelWindow* window = &Windows().emplace_back(PanelWindow{name, draw, isOpen});
    return Add({std::move(group), std::move(name), [window] { return window->b_isOpen; },
                [window](bool open) { window->b_isOpen = open; }});
}

const std::vector<Entry>& All() { return Entries(); }

const Entry* Find(const std::string& name) {
    // With duplicate names the first registered wins. The pointer refers into the vector, so it
    // mustn't be kept across a later Add.
    const auto found = std::ranges::find(Entries(), name, &Entry::s_name);
    return found == Entries().end() ? nullptr : &*found;
}

}  // namespace DebugPages
