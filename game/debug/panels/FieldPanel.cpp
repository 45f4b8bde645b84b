#include "game/debug/panels/FieldPanel.h"

#include "engine/scene/Guard.h"
#include "engine/scene/SceneJson.h"
#include "engine/scene/Scenes.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

namespace {

constexpr float NAME_WIDTH_SHARE = 0.44f;  // part of the width
constexpr int MAX_ITEMS = 200;             // maximum number of list items shown, for speed

SceneObject* ObjectOf(Tracked* thing) {
    if (const auto* component = dynamic_cast<Component*>(thing)) return &component->Object();
    return dynamic_cast<SceneObject*>(thing);
}

// A reference to a component also accepts the object that has it, as in scene files.
bool AssignReference(ReferenceAccess& access, SceneObject& object) {
    if (access.Set(&object)) return true;
    return std::ranges::any_of(object.Components(), [&](const auto& held) { return access.Set(held.get()); });
}

// The arguments typed next to a method's button, and the result of its last call.
struct MethodInput {
    std::vector<std::string> l_arguments;
    std::string s_result;
};
MethodInput& InputFor(ImGuiID id) {
    static std::unordered_map<ImGuiID, MethodInput> inputs;
    return inputs[id];
}

void Run(const MethodCall& call, MethodInput& input) {
    try {
        input.s_result = call(input.l_arguments);
        if (input.s_result.empty()) input.s_result = "done";
    } catch (const std::exception& error) {
        input.s_result = error.what();
    }
}

}  // namespace

// --- objects and components

void FieldPanel::Draw(SceneObject& object) {
    ObjectValues values(object);
    FieldPanel panel;
    values.Bind(panel);
    if (!panel.b_hasChanged) return;
    values.ApplyTo(object);
    object.SetActive(values.b_active);
}

void FieldPanel::Draw(Component& component) {
    FieldPanel panel;
    component.Bind(panel);
    if (panel.b_hasChanged) RunGuarded(component, "OnFieldsChanged", [&] { component.OnFieldsChanged(); });
    panel.DrawMethods(component);
}

// Called last, because a method may destroy its own object.
void FieldPanel::DrawMethods(Component& component) {
    const Button* pressed = nullptr;
    MethodInput* pressedInput = nullptr;
    for (const Button& button : l_methods) {
        ImGui::PushID(button.s_name.c_str());
        MethodInput& input = InputFor(ImGui::GetID(&component));
        input.l_arguments.resize(size_t(button.i_parameters));
        if (ImGui::Button(button.s_name.c_str())) {
            pressed = &button;
            pressedInput = &input;
        }
        for (size_t i = 0; i < input.l_arguments.size(); ++i) {
            ImGui::SameLine();
            ImGui::PushID(int(i));
            ImGui::SetNextItemWidth(100);
            ImGui::InputText("##argument", &input.l_arguments[i]);
            ImGui::PopID();
        }
        if (!input.s_result.empty()) {
            ImGui::SameLine();
            ImGui::TextDisabled("%s", input.s_result.c_str());
        }
        ImGui::PopID();
    }
    if (pressed) Run(pressed->m_call, *pressedInput);
}

// --- fields

bool FieldPanel::BeginField(const char* name, const FieldOptions& options) {
    if (options.onDemand && !b_showsAllFields) return false;
    l_names.emplace_back(name);
    l_readOnly.push_back(options.readOnly);
    ImGui::PushID(name);
    ImGui::BeginDisabled(options.readOnly);
    return true;
}

void FieldPanel::EndField() {
    ImGui::EndDisabled();
    ImGui::PopID();
    l_names.pop_back();
    l_readOnly.pop_back();
}

void FieldPanel::AddMethod(const char* name, MethodCall call, int parameters) {
    l_methods.push_back({name, std::move(call), parameters});
}

// Draws the name on the left; the next element is placed to its right.
void FieldPanel::DrawLabel() {
    const float left = ImGui::GetCursorPosX(), end = ImGui::GetContentRegionMax().x;
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted(l_names.back().c_str());
    ImGui::SameLine(std::max(end * NAME_WIDTH_SHARE, left + 40));
    ImGui::SetNextItemWidth(-1);
}

void FieldPanel::DrawNote(const std::string& text) {
    DrawLabel();
    ImGui::TextDisabled("%s", text.c_str());
}

void FieldPanel::Value(bool& value) {
    DrawLabel();
    b_hasChanged |= ImGui::Checkbox("##value", &value);
}
void FieldPanel::Value(int& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragInt("##value", &value, 0.2f);
}
void FieldPanel::Value(int64_t& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragScalar("##value", ImGuiDataType_S64, &value, 0.2f);
}
void FieldPanel::Value(float& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragFloat("##value", &value, std::max(std::abs(value) * 0.005f, 0.005f), 0, 0, "%.4g");
}
void FieldPanel::Value(double& value) {
    DrawLabel();
    const float speed = float(std::max(std::abs(value) * 0.005, 0.005));
    b_hasChanged |= ImGui::DragScalar("##value", ImGuiDataType_Double, &value, speed, nullptr, nullptr, "%.6g");
}
void FieldPanel::Value(std::string& value) {
    DrawLabel();
    b_hasChanged |= ImGui::InputText("##value", &value);
}
void FieldPanel::Value(Vec2& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragFloat2("##value", &value.x, 0.5f, 0, 0, "%.4g");
}
void FieldPanel::Value(Vec3& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragFloat3("##value", &value.x, 0.5f, 0, 0, "%.4g");
}
void FieldPanel::Value(Vec4& value) {
    DrawLabel();
    b_hasChanged |= ImGui::DragFloat4("##value", &value.x, 0.5f, 0, 0, "%.4g");
}
void FieldPanel::Value(Quat& value) {
    Vec3 degrees = value.ToEuler();
    DrawLabel();
    if (!ImGui::DragFloat3("##value", &degrees.x, 0.5f, 0, 0, "%.4g")) return;
    value = Quat::FromEuler(degrees);
    b_hasChanged = true;
}
void FieldPanel::Value(Colour& value) {
    DrawLabel();
    b_hasChanged |= ImGui::ColorEdit4("##value", &value.r, ImGuiColorEditFlags_AlphaPreviewHalf);
}
void FieldPanel::Value(Curve& value) {
    constexpr int STEPS = 64;
    std::array<float, STEPS> heights{};
    for (int i = 0; i < STEPS; ++i) heights[size_t(i)] = value.At(value.Duration() * float(i) / (STEPS - 1));
    DrawLabel();
    ImGui::PlotLines("##value", heights.data(), STEPS);
}
void FieldPanel::Value(Gradient& value) {
    DrawNote(fmt::format("{} colours, {} alphas", value.l_colours.size(), value.l_alphas.size()));
}
void FieldPanel::Value(std::vector<uint8_t>& bytes) { DrawNote(fmt::format("{} bytes", bytes.size())); }

void FieldPanel::Enumeration(int& value, std::span<const std::string_view> names) {
    const bool hasName = value >= 0 && size_t(value) < names.size();
    DrawLabel();
    if (!ImGui::BeginCombo("##value", hasName ? std::string(names[size_t(value)]).c_str() : "?")) return;
    for (int i = 0; i < int(names.size()); ++i) {
        if (!ImGui::Selectable(std::string(names[size_t(i)]).c_str(), i == value)) continue;
        value = i;
        b_hasChanged = true;
    }
    ImGui::EndCombo();
}

// An editable path with an arrow that selects the target.
void FieldPanel::Reference(ReferenceAccess& access) {
    SceneObject* object = ObjectOf(access.Get());
    std::string path = object ? object->Path() : access.Get() ? "no object of a scene" : "";
    DrawLabel();
    if (object) ImGui::SetNextItemWidth(-50);
    if (ImGui::InputText("##value", &path, ImGuiInputTextFlags_EnterReturnsTrue)) {
        SceneObject* wanted = path.empty() ? nullptr : Scenes::FindAnyObject(path);
        b_hasChanged |= wanted ? AssignReference(access, *wanted) : path.empty() && access.Set(nullptr);
    }
    if (!object) return;
    ImGui::SameLine();
    if (ImGui::ArrowButton("##go", ImGuiDir_Right)) OnReferenceChosen(object);
}

// --- lists, dictionaries, records

template <class Bind>
void FieldPanel::Item(const std::string& name, Bind bind) {
    BeginField(name.c_str(), {});
    bind();
    EndField();
}

void FieldPanel::List(SequenceAccess& access) {
    const std::string title = fmt::format("{} ({})###list", l_names.back(), access.Size());
    if (!ImGui::TreeNode(title.c_str())) return;
    const size_t shown = std::min(access.Size(), size_t(MAX_ITEMS));
    for (size_t i = 0; i < shown; ++i) Item(std::to_string(i), [&] { access.BindItem(*this, i); });
    if (shown < access.Size()) ImGui::TextDisabled("%s", fmt::format("and {} more", access.Size() - shown).c_str());
    ImGui::TreePop();
}

void FieldPanel::Dictionary(DictionaryAccess& access) {
    if (!ImGui::TreeNode(fmt::format("{}###dictionary", l_names.back()).c_str())) return;
    for (const std::string& key : access.Keys()) Item(key, [&] { access.BindItem(*this, key); });
    ImGui::TreePop();
}

void FieldPanel::Optional(OptionalAccess& access) {
    bool hasValue = access.HasValue();
    DrawLabel();
    if (ImGui::Checkbox("##has", &hasValue)) {
        access.SetHasValue(hasValue);
        b_hasChanged = true;
    }
    if (access.HasValue()) access.BindValue(*this);
}

bool FieldPanel::BeginRecord() {
    return l_names.empty() || ImGui::TreeNode(fmt::format("{}###record", l_names.back()).c_str());
}
void FieldPanel::EndRecord() {
    if (!l_names.empty()) ImGui::TreePop();
}
