#include "engine/platform/DebugGui.h"

#ifdef BUILD_DEVELOPMENT

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/InputAbove.h"
#include "engine/input/SystemKeyboard.h"
#include "engine/platform/DebugGuiPicture.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <filesystem>

namespace DebugGui {
namespace {

constexpr float REFERENCE_SIDE = 720, FONT_SIZE = 19;
constexpr const char* FONT_FILE = "/usr/share/fonts/truetype/manrope/Manrope-SemiBold.ttf";

bool b_isOpen = false, b_hasCapturedPress = false;
float f_letterPixels = 0;  // size of the current font

constexpr std::pair<ImGuiKey, Key> KEYS[] = {{ImGuiKey_Tab, Key::Tab},
                                             {ImGuiKey_LeftArrow, Key::Left},
                                             {ImGuiKey_RightArrow, Key::Right},
                                             {ImGuiKey_UpArrow, Key::Up},
                                             {ImGuiKey_DownArrow, Key::Down},
                                             {ImGuiKey_PageUp, Key::PageUp},
                                             {ImGuiKey_PageDown, Key::PageDown},
                                             {ImGuiKey_Home, Key::Home},
                                             {ImGuiKey_End, Key::End},
                                             {ImGuiKey_Delete, Key::Delete},
                                             {ImGuiKey_Backspace, Key::Backspace},
                                             {ImGuiKey_Escape, Key::Escape},
                                             {ImGuiKey_A, Key::A},
                                             {ImGuiKey_C, Key::C},
                                             {ImGuiKey_V, Key::V},
                                             {ImGuiKey_X, Key::X},
                                             {ImGuiKey_Y, Key::Y},
                                             {ImGuiKey_Z, Key::Z}};

// Debian 12 has version 1.86, without events.
#if IMGUI_VERSION_NUM < 18900
void TellKey(ImGuiIO& io, ImGuiKey key, bool isHeld) {
    io.KeyMap[key] = key;
    io.KeysDown[key] = isHeld;
}
void TellModifiers(ImGuiIO& io, bool control, bool shift, bool alt) {
    io.KeyCtrl = control, io.KeyShift = shift, io.KeyAlt = alt;
}
#else
void TellKey(ImGuiIO& io, ImGuiKey key, bool isHeld) { io.AddKeyEvent(key, isHeld); }
void TellModifiers(ImGuiIO& io, bool control, bool shift, bool alt) {
    io.AddKeyEvent(ImGuiMod_Ctrl, control);
    io.AddKeyEvent(ImGuiMod_Shift, shift);
    io.AddKeyEvent(ImGuiMod_Alt, alt);
}
#endif

void SetColours(ImGuiStyle& style) {
    ImGui::StyleColorsDark(&style);
    ImVec4* colours = style.Colors;
    const ImVec4 plate{0.114f, 0.153f, 0.251f, 0.94f}, raised{0.20f, 0.27f, 0.42f, 1}, lit{0.29f, 0.39f, 0.60f, 1};
    colours[ImGuiCol_WindowBg] = colours[ImGuiCol_PopupBg] = plate;
    colours[ImGuiCol_TitleBg] = colours[ImGuiCol_TitleBgCollapsed] = {0.08f, 0.11f, 0.19f, 0.96f};
    colours[ImGuiCol_TitleBgActive] = {0.13f, 0.19f, 0.33f, 1};
    colours[ImGuiCol_FrameBg] = {0.07f, 0.10f, 0.17f, 0.9f};
    colours[ImGuiCol_FrameBgHovered] = colours[ImGuiCol_Button] = colours[ImGuiCol_Header] = raised;
    colours[ImGuiCol_ButtonHovered] = colours[ImGuiCol_HeaderHovered] = lit;
    colours[ImGuiCol_Text] = {0.90f, 0.93f, 0.98f, 1};
    style.WindowRounding = style.FrameRounding = 6;
    style.WindowPadding = {12, 10};
    style.FramePadding = {10, 7};  // large enough for touch
    style.ItemSpacing = {8, 7};
    style.ScrollbarSize = 18;
    style.TouchExtraPadding = {2, 2};
}

void Prepare() {
    if (ImGui::GetCurrentContext()) return;
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = io.LogFilename = nullptr;  // no files
    SetColours(ImGui::GetStyle());
}

// Renders the font at its actual size on the screen.
void PrepareFont(ImGuiIO& io) {
    const float pixels = std::round(FONT_SIZE * Scale());
    io.FontGlobalScale = 1 / Scale();
    if (pixels == f_letterPixels) return;
    f_letterPixels = pixels;
    io.Fonts->Clear();
    static constexpr ImWchar LETTER_RANGES[] = {0x20, 0x24F, 0x370, 0x52F, 0x2010, 0x2026, 0x2190, 0x2193, 0};
    std::error_code error;
    if (std::filesystem::exists(FONT_FILE, error))
        io.Fonts->AddFontFromFileTTF(FONT_FILE, pixels, nullptr, LETTER_RANGES);
    else
        io.Fonts->AddFontDefault();
    io.Fonts->Build();
    DebugGuiPicture::InvalidateFont();
}

void UpdateMouse(ImGuiIO& io) {
    const std::vector<Touch>& pointers = Input::Pointers();
    const Vec2 place = (pointers.empty() ? Input::MousePosition() : pointers.front().v2_position) / Scale();
    io.MousePos = {place.x, io.DisplaySize.y - place.y};
    io.MouseDown[0] = !pointers.empty() && pointers.front().IsDown();
    io.MouseDown[1] = Input::IsHeld(MouseButton::Secondary);
    io.MouseWheel = Input::Wheel().y;
    io.MouseWheelH = -Input::Wheel().x;
}

void UpdateKeyboard(ImGuiIO& io) {
    for (const auto& [name, key] : KEYS) TellKey(io, name, Input::IsHeld(key));
    const std::string& typed = Input::TypedText();
    TellKey(io, ImGuiKey_Enter, typed == "\n");  // arrives as text, not as a key
    TellModifiers(io, Input::IsHeld(Key::Control), Input::IsHeld(Key::Shift), Input::IsHeld(Key::Alt));
    std::string letters;
    std::ranges::copy_if(typed, std::back_inserter(letters), [](char c) { return c != '\b' && c != '\n'; });
    io.AddInputCharactersUTF8(letters.c_str());
}

// Without this, the system sends no text input. The game's own text fields request it themselves.
void SetTextInput(bool wanted) {
    static bool b_wasWanted = false;
    if (std::exchange(b_wasWanted, wanted) != wanted && !Input::HasTextFocus()) SystemKeyboard::SetTextInput(wanted);
}

// An exception in a panel must not affect the game or the next frame's panels.
void DrawPanels() {
    try {
        OnPanels();
    } catch (const std::exception& error) {
        Log::Error("panels: {}", error.what());
#if IMGUI_VERSION_NUM < 19140  // later versions do so themselves
        ImGui::ErrorCheckEndFrameRecover(nullptr);
#endif
    }
}

InputAbove::Captured RunPanels() {
    Prepare();
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {float(Screen::Width()) / Scale(), float(Screen::Height()) / Scale()};
    io.DeltaTime = std::max(Clock::UnscaledFrameTime(), 0.0001f);
    PrepareFont(io);
    UpdateMouse(io);
    UpdateKeyboard(io);
    b_hasCapturedPress = false;
    ImGui::NewFrame();
    DrawPanels();
    ImGui::Render();
    SetTextInput(io.WantTextInput);
    return {io.WantCaptureMouse || b_hasCapturedPress, io.WantCaptureKeyboard};
}

InputAbove::Captured CaptureInput() {
    const bool isSwitched = Input::WentDown(Key::D) && Input::IsHeld(Key::Control) && Input::IsHeld(Key::Shift);
    if (isSwitched) SetOpen(!b_isOpen);
    InputAbove::Captured captured;
    if (b_isOpen) captured = RunPanels();
    captured.b_keys |= isSwitched;
    return captured;
}

// Listens to Renderer::OnDrawn, which also makes the renderer draw every frame while the panels are open.
void Draw() {
    if (const ImDrawData* panels = ImGui::GetCurrentContext() ? ImGui::GetDrawData() : nullptr)
        DebugGuiPicture::Draw(*panels);
}

const bool b_isInputRegistered = (InputAbove::ask = &CaptureInput, true);

}  // namespace

bool IsOpen() { return b_isOpen; }

void SetOpen(bool open) {
    if (b_isOpen == open) return;
    b_isOpen = open;
    if (open)
        Renderer::OnDrawn.Add(&Draw);
    else
        Renderer::OnDrawn.Remove(&Draw);
    if (!open) SetTextInput(false);
    OnSwitched(open);
}

void CapturePress() { b_hasCapturedPress = true; }

float Scale() { return std::max(float(std::min(Screen::Width(), Screen::Height())) / REFERENCE_SIDE, 0.5f); }

}  // namespace DebugGui

#else

bool DebugGui::IsOpen() { return false; }

#endif
