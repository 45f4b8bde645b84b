// The panel "Objects": the tree of all objects, with the fields and methods of the selected one.

#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Drawable.h"
#include "engine/input/Input.h"
#include "engine/platform/DebugGui.h"
#include "engine/scene/Scenes.h"
#include "game/debug/panels/DebugPages.h"
#include "game/debug/panels/FieldPanel.h"

#include <imgui.h>
#include <imgui_stdlib.h>

namespace {

constexpr int MAX_FOUND = 200;

Ref<SceneObject> m_chosen;
std::string s_search;
bool b_mustShow = false;  // selected elsewhere: expand the tree down to it

void Choose(SceneObject* object) {
    m_chosen = object;
    b_mustShow = true;
}

// --- selecting in the picture

// Selects the frontmost drawable at that position.
SceneObject* ObjectAt(Vec2 pixel) {
    const std::vector<Camera*>& cameras = Camera::All();
    for (size_t i = cameras.size(); i-- > 0;) {
        const Camera& camera = *cameras[i];
        if (camera.Target() || camera.b_isPerspective) continue;
        const Vec2 place(camera.ScreenToWorld(pixel));
        SceneObject* found = nullptr;
        DrawOrder::ForEach([&](Drawable& drawable) {
            if (!camera.Sees(drawable.Object().Layer()) || drawable.FinalAlpha() <= 0) return;
            if (drawable.WorldBounds().Contains(place)) found = &drawable.Object();
        });
        if (found) return found;
    }
    return nullptr;
}

void ChooseByPress() {
    const ImGuiIO& io = ImGui::GetIO();
    const std::vector<Touch>& hands = Input::Pointers();
    if (!io.KeyCtrl || io.WantCaptureMouse || hands.empty() || hands.front().m_phase != TouchPhase::Began) return;
    DebugGui::CapturePress();
    SceneObject* object = ObjectAt(hands.front().v2_position);
    if (!object) return;
    DebugPages::Find("Objects")->m_setOpen(true);
    FieldPanel::OnReferenceChosen(object);
}

// --- the tree; only expanded nodes are read

const char* NameOf(const SceneObject& object) { return object.Name().empty() ? "(no name)" : object.Name().c_str(); }

void DrawLine(SceneObject& object, const char* text, int flags, bool& isOpen) {
    const bool isOff = !object.IsActiveInHierarchy();
    if (isOff) ImGui::PushStyleColor(ImGuiCol_Text, ImGui::GetStyleColorVec4(ImGuiCol_TextDisabled));
    if (m_chosen == &object) flags |= ImGuiTreeNodeFlags_Selected;
    isOpen = ImGui::TreeNodeEx(&object, flags, "%s", text);
    if (isOff) ImGui::PopStyleColor();
    if (ImGui::IsItemClicked()) m_chosen = &object;
}

void DrawTree(SceneObject& object) {
    int flags = ImGuiTreeNodeFlags_OpenOnArrow | ImGuiTreeNodeFlags_SpanAvailWidth;
    if (object.ChildCount() == 0) flags |= ImGuiTreeNodeFlags_Leaf;
    const bool leadsThere = b_mustShow && m_chosen && m_chosen->IsInTreeOf(object);
    if (leadsThere && m_chosen != &object) ImGui::SetNextItemOpen(true);
    bool isOpen = false;
    DrawLine(object, NameOf(object), flags, isOpen);
    if (leadsThere && m_chosen == &object) {
        ImGui::SetScrollHereY();
        b_mustShow = false;
    }
    if (!isOpen) return;
    for (SceneObject* child : object.Children()) DrawTree(*child);
    ImGui::TreePop();
}

bool MatchesSearch(const SceneObject& object) {
    const auto isAlike = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    return std::ranges::search(object.Name(), s_search, isAlike).begin() != object.Name().end();
}

void DrawFound(SceneObject& object, int& found) {
    if (found >= MAX_FOUND) return;
    if (MatchesSearch(object)) {
        ++found;
        bool isOpen = false;
        DrawLine(object, NameOf(object), ImGuiTreeNodeFlags_Leaf | ImGuiTreeNodeFlags_NoTreePushOnOpen, isOpen);
        if (object.Parent()) {
            ImGui::SameLine();
            ImGui::TextDisabled("%s", object.Parent()->Path().c_str());
        }
    }
    for (SceneObject* child : object.Children()) DrawFound(*child, found);
}

void DrawScenes() {
    int found = 0;
    for (const auto& scene : Scenes::All()) {
        for (SceneObject* root : scene->Roots()) {
            if (s_search.empty())
                DrawTree(*root);
            else
                DrawFound(*root, found);
        }
    }
}

// --- the selected object

void DrawChosen() {
    if (!m_chosen) return ImGui::TextWrapped("Choose an object, or press it in the picture with Ctrl held.");
    ImGui::TextWrapped("%s", m_chosen->Path().c_str());
    ImGui::PushID(m_chosen.Get());
    FieldPanel::Draw(*m_chosen);
    const size_t count = m_chosen->Components().size();
    for (size_t i = 0; m_chosen && i < std::min(count, m_chosen->Components().size()); ++i) {
        Component& component = *m_chosen->Components()[i];
        ImGui::PushID(&component);
        bool isOn = component.IsEnabled();
        if (ImGui::Checkbox("##on", &isOn)) component.SetEnabled(isOn);
        ImGui::SameLine();
        if (ImGui::CollapsingHeader(component.ClassName(), count < 4 ? ImGuiTreeNodeFlags_DefaultOpen : 0))
            FieldPanel::Draw(component);
        ImGui::PopID();
    }
    ImGui::PopID();
}

void DrawInspector() {
    ImGui::SetNextItemWidth(ImGui::GetContentRegionMax().x * 0.4f);
    if (ImGui::InputTextWithHint("##search", "search", &s_search)) b_mustShow = s_search.empty();
    ImGui::SameLine();
    ImGui::Checkbox("all fields", &FieldPanel::b_showsAll);
    ImGui::BeginChild("tree", {ImGui::GetContentRegionMax().x * 0.4f, 0}, false, ImGuiWindowFlags_HorizontalScrollbar);
    DrawScenes();
    ImGui::EndChild();
    ImGui::SameLine();
    ImGui::BeginChild("fields");
    DrawChosen();
    ImGui::EndChild();
}

const bool b_isInspectorListening =
    (DebugGui::OnPanels.Add(&ChooseByPress), FieldPanel::OnReferenceChosen.Add(&Choose), true);
const bool b_isInspectorListed = DebugPages::AddPanel("Tools", "Objects", &DrawInspector);

}  // namespace
