// Registers the scene "Inventories" and the list of changes made by its tools, and draws the markers (Markers.h).

#include "engine/data/Format.h"
#include "engine/draw/Camera.h"
#include "engine/platform/DebugGui.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Collider.h"
#include "game/debug/inventory/Markers.h"
#include "game/debug/inventory/SceneChanges.h"
#include "game/debug/panels/DebugPages.h"

#include <imgui.h>

namespace {

// --- list of changes

void DrawChanges() {
    const std::vector<SceneChanges::Change>& changes = SceneChanges::l_changes;
    if (changes.empty()) return ImGui::TextWrapped("The tools have changed nothing since the start.");
    if (ImGui::Button("Copy all")) {
        std::string text;
        for (const auto& [path, field, before, after] : changes)
            text += fmt::format("{}\t{}\t{}\t{}\n", path, field, before, after);
        ImGui::SetClipboardText(text.c_str());
    }
    // ImGui allows EndTable only after BeginTable has returned true, so a table that isn't visible
    // must leave here.
    if (!ImGui::BeginTable("changes", 4, ImGuiTableFlags_RowBg | ImGuiTableFlags_Resizable)) return;
    for (const char* column : {"path", "field", "before", "after"}) ImGui::TableSetupColumn(column);
    ImGui::TableHeadersRow();
    for (const auto& [path, field, before, after] : changes) {
        for (const std::string* cell : {&path, &field, &before, &after}) {
            ImGui::TableNextColumn();
            // The "%s" keeps a percent sign in a path or value from being read as a format.
            ImGui::TextWrapped("%s", cell->c_str());
        }
    }
    ImGui::EndTable();
}

// --- markers

const Camera* CameraOf(const SceneObject& object) {
    const std::vector<Camera*>& cameras = Camera::All();
    // Searches from the end, so the last matching camera wins. Cameras with a target are passed
    // over, and the result is null if no other camera sees the object's layer.
    const auto found = std::find_if(cameras.rbegin(), cameras.rend(), [&object](const Camera* camera) {
        return !camera->Target() && camera->Sees(object.Layer());
    });
    return found == cameras.rend() ? nullptr : *found;
}

// Converts a world position to ImGui's coordinates. The scale is divided out first, then y is
// flipped because ImGui counts it down from the top: with a display height of 1080, y 80 becomes
// 1000.
ImVec2 ToPanel(const Camera& camera, Vec3 place) {
    const Vec2 pixel = camera.WorldToScreen(place) / DebugGui::Scale();
    return {pixel.x, ImGui::GetIO().DisplaySize.y - pixel.y};
}

ImU32 ToPanel(const Colour& colour) { return ImGui::ColorConvertFloat4ToU32({colour.r, colour.g, colour.b, colour.a}); }

void DrawOutline(const GizmoCollider& marker) {
    const Collider* collider = marker.Object().Get<Collider>();
    const Camera* camera = CameraOf(marker.Object());
    if (!collider || !camera) return;
    const Rect area = collider->Area();
    // Converts each corner separately from the object's space to the world, so the outline follows
    // a rotated object. This needs a quad, as a rectangle would stay parallel to the screen.
    const auto corner = [&](float x, float y) { return ToPanel(*camera, marker.Object().PointToWorld({x, y, 0})); };
    ImGui::GetBackgroundDrawList()->AddQuad(corner(area.x, area.y), corner(area.Right(), area.y),
                                            corner(area.Right(), area.Top()), corner(area.x, area.Top()),
                                            ToPanel(marker.color), 2);
}

void DrawName(const GizmoLabel& marker) {
    const GizmoLabelColorFormat* format = nullptr;
    for (const SceneObject* object = &marker.Object(); object && !format; object = object->Parent())
        format = object->Get<GizmoLabelColorFormat>();
    // Supplies the default values of the class if neither the object nor one of its parents has a
    // format.
    static const GizmoLabelColorFormat USUAL;
    if (!format) format = &USUAL;
    const Camera* camera = CameraOf(marker.Object());
    if (!camera) return;
    const std::string text = Format::Text(format->s_format, marker.Object().Name());
    const ImVec2 size = ImGui::CalcTextSize(text.c_str());
    // The nine anchors form a grid of three columns and three rows. UpperCenter is 1, so column 1
    // and row 0: the text moves left by half its width. LowerRight is 8, so column 2 and row 2: it
    // moves by its full width and height and ends at the object's position.
    const auto column = static_cast<float>(static_cast<int>(format->anchor) % 3);
    const auto row = static_cast<float>(static_cast<int>(format->anchor) / 3);
    const ImVec2 place = ToPanel(*camera, marker.Object().Position());
    ImGui::GetBackgroundDrawList()->AddText({place.x - size.x * column / 2, place.y - size.y * row / 2},
                                            ToPanel(format->color), text.c_str());
}

void DrawMarkers() {
    for (const auto* marker : Scenes::FindAll<GizmoCollider>()) DrawOutline(*marker);
    for (const auto* marker : Scenes::FindAll<GizmoLabel>()) DrawName(*marker);
}

// Initialising this constant is what registers DrawMarkers; the comma expression then makes its
// value true.
const bool b_areMarkersDrawn = (DebugGui::OnPanels.Add(&DrawMarkers), true);
// The panel is added only if AddScene returns true.
const bool b_isInventoryListed = DebugPages::AddScene("Inventory", "Inventories", "Inventories") &&
                                 DebugPages::AddPanel("Inventory", "Changes", &DrawChanges);

}  // namespace
