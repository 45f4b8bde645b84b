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

Ref<SceneObject> m_selectedObject;
std::string s_search;
bool b_mustRevealSelected = false;  // selected elsewhere: expand the tree down to it

void Choose(SceneObject* object) {
    m_selectedObject = object;
    b_mustRevealSelected = true;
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
    if (m_selectedObject == &object) flags |= ImGuiTreeNodeFlags_Selected;
    isOpen = ImGui::TreeNodeEx(&object, flags, "%s", text);
    if (isOff) ImGui::PopStyleColor();
    if (ImGui::IsItemClicked()) m_selectedObject = &object;
}

void DrawTree(SceneObject& object) {
    int flags = ImGuiTreeNodeFlags_OpenOnArrow | ImGuiTreeNodeFlags_SpanAvailWidth;
    if (object.ChildCount() == 0) flags |= ImGuiTreeNodeFlags_Leaf;
    const bool leadsThere = b_mustRevealSelected && m_selectedObject && m_selectedObject->IsInTreeOf(object);
    if (leadsThere && m_selectedObject != &object) ImGui::SetNextItemOpen(true);
    bool isOpen = false;
    DrawLine(object, NameOf(object), flags, isOpen);
    if (leadsThere && m_selectedObject == &object) {
        ImGui::SetScrollHereY();
        b_mustRevealSelected = false;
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
    if (!m_selectedObject) return ImGui::TextWrapped("Choose an object, or press it in the picture with Ctrl held.");
    ImGui::TextWrapped("%s", m_selectedObject->Path().c_str());
    ImGui::PushID(m_selectedObject.Get());
    FieldPanel::Draw(*m_selectedObject);
    const size_t count = m_selectedObject->Components().size();
    for (size_t i = 0; m_selectedObject && i < std::min(count, m_selectedObject->Components().size()); ++i) {
        Component& component = *m_selectedObject->Components()[i];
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
    if (ImGui::InputTextWithHint("##search", "search", &s_search)) b_mustRevealSelected = s_search.empty();
    ImGui::SameLine();
    ImGui::Checkbox("all fields", &FieldPanel::b_showsAllFields);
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
