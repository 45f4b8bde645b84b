#include "engine/widgets/TextField.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(TextField);

namespace {

constexpr double BLINK_SECONDS = 1;

bool IsControl(char letter) { return static_cast<unsigned char>(letter) < 0x20 || letter == 0x7F; }

bool IsWithinCharacter(const std::string& text, size_t byte) {
    return byte < text.size() && (static_cast<unsigned char>(text[byte]) & 0xC0) == 0x80;
}

size_t PreviousCharacter(const std::string& text, size_t byte) {
    if (byte > 0) --byte;
    while (byte > 0 && IsWithinCharacter(text, byte)) --byte;
    return byte;
}

size_t NextCharacter(const std::string& text, size_t byte) {
    if (byte < text.size()) Utf8::Next(text, byte);
    return byte;
}

}  // namespace

void TextField::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("text", s_text);
    binder.Field("placeholder", s_placeholder);
    binder.Field("longest", i_maxLength);
    binder.Field("label", m_label);
    binder.Field("cursor", m_cursor);
    binder.Field("textColour", m_textColour);
    binder.Field("placeholderColour", m_placeholderColour);
    onChange.Bind("onChange", binder);
    onSubmit.Bind("onSubmit", binder);
    onFocus.Bind("onFocus", binder);
    onBlur.Bind("onBlur", binder);
}

void TextField::OnFieldsChanged() {
    for (AuthoredEvent* event : {&onChange, &onSubmit, &onFocus, &onBlur}) event->AddAuthored(*this);
    i_cursor = s_text.size();
    if (IsActiveAndEnabled()) Show();
}

void TextField::OnDisable() { SetFocused(false); }

// --- the text

void TextField::SetText(std::string text) {
    text = Utf8::ReplaceInvalid(text);
    std::erase_if(text, IsControl);
    if (i_maxLength > 0) text = Utf8::TruncateUtf16(text, i_maxLength);
    if (s_text == text) return;
    s_text = std::move(text);
    i_cursor = std::min(i_cursor, s_text.size());
    while (i_cursor > 0 && IsWithinCharacter(s_text, i_cursor)) --i_cursor;
    if (!b_isFocused) i_cursor = s_text.size();
    Show();
    onChange.Run();
}

void TextField::SetPlaceholder(const std::string& text) {
    if (s_placeholder == text) return;
    s_placeholder = text;
    Show();
}

void TextField::SetMaxLength(int characters) {
    i_maxLength = characters;
    SetText(s_text);
}

void TextField::Insert(std::string_view typed) {
    std::string text = s_text;
    const size_t rest = s_text.size() - i_cursor;
    text.insert(i_cursor, typed);
    if (i_maxLength > 0 && Utf8::Utf16Length(text) > i_maxLength) return;  // full: don't push out characters at the end
    i_cursor = text.size() - rest;
    SetText(std::move(text));
}

void TextField::EraseBefore() {
    const size_t begin = PreviousCharacter(s_text, i_cursor);
    std::string text = s_text;
    text.erase(begin, i_cursor - begin);
    i_cursor = begin;
    SetText(std::move(text));
}

void TextField::EraseAfter() {
    std::string text = s_text;
    text.erase(i_cursor, NextCharacter(s_text, i_cursor) - i_cursor);
    SetText(std::move(text));
}

// --- typing

void TextField::SetFocused(bool focused) {
    if (focused && !IsActiveAndEnabled()) return;
    if (focused)
        UiCamera::SetFocused(&Object());
    else if (UiCamera::Focused() == &Object())
        UiCamera::SetFocused(nullptr);
    OnTouchFocus(focused);
}

void TextField::OnClick() {
    const auto* label = m_label ? m_label->Get<Label>() : nullptr;
    const UiTouch* touch = UiCamera::CurrentTouch();
    if (!label || !touch || !b_isFocused) return;
    PutCursorAt(touch->v2_position);
}

void TextField::OnTouchFocus(bool focused) {
    if (b_isFocused == focused) return;
    b_isFocused = focused;
    Input::SetTextFocus(focused);
    s_composition.clear();
    i_cursor = s_text.size();
    d_lastTyped = Clock::RealTime();
    Show();
    (focused ? onFocus : onBlur).Run();
}

void TextField::OnText(const std::string& typed) {
    if (!b_isFocused) return;
    d_lastTyped = Clock::RealTime();
    size_t begin = 0;
    for (size_t i = 0; i <= typed.size() && b_isFocused; ++i) {
        if (i < typed.size() && !IsControl(typed[i])) continue;
        if (i > begin) Insert(std::string_view(typed).substr(begin, i - begin));
        begin = i + 1;
        if (i < typed.size() && typed[i] == '\b') EraseBefore();
        if (i < typed.size() && typed[i] == '\n') Submit();
    }
}

void TextField::Submit() {
    onSubmit.Run();
    SetFocused(false);
}

void TextField::MoveCursor() {
    const size_t before = i_cursor;
    if (Input::WentDown(Key::Left)) i_cursor = PreviousCharacter(s_text, i_cursor);
    if (Input::WentDown(Key::Right)) i_cursor = NextCharacter(s_text, i_cursor);
    if (Input::WentDown(Key::Home)) i_cursor = 0;
    if (Input::WentDown(Key::End)) i_cursor = s_text.size();
    if (i_cursor == before) return;
    d_lastTyped = Clock::RealTime();
    Show();
}

void TextField::OnFrame() {
    if (!b_isFocused) return;
    if (Input::WentDown(Key::Escape)) return SetFocused(false);
    if (Input::WentDown(Key::Delete)) EraseAfter();
    MoveCursor();
    if (s_composition != Input::Composition()) {
        s_composition = Input::Composition();
        Show();
    }
    ShowCursor();
}

// --- appearance

void TextField::Show() {
    auto* label = m_label ? m_label->Get<Label>() : nullptr;
    if (!label) return;
    const bool isEmpty = s_text.empty() && s_composition.empty();
    label->SetMarkup(false);
    label->SetOverflow(TextOverflow::GrowFreely);
    label->SetColour(isEmpty ? m_placeholderColour : m_textColour);
    label->SetText(isEmpty ? s_placeholder : s_text.substr(0, i_cursor) + s_composition + s_text.substr(i_cursor));
    ShowCursor();
}

// If the text is longer than the field, scrolls to the cursor.
void TextField::ShowCursor() {
    auto* label = m_label ? m_label->Get<Label>() : nullptr;
    const auto* field = Object().Get<Widget>();
    if (!label || !field) return;
    if (!b_hasUnscrolledX) {
        f_unscrolledX = m_label->LocalPosition().x;
        b_hasUnscrolledX = true;
    }
    const bool isEmpty = s_text.empty() && s_composition.empty();
    const float x = isEmpty ? 0 : label->Layout().XAt(i_cursor + s_composition.size());
    const float room = std::max(-2 * f_unscrolledX, 1.0f);  // the same margin on both sides
    const float shift = b_isFocused ? std::max(x - room, 0.0f) : 0;
    const Vec3 place = m_label->LocalPosition();
    m_label->SetLocalPosition({f_unscrolledX - shift, place.y, place.z});
    if (b_isFocused) ReportCursor(*field, m_label->PointToWorld({x, 0, 0}));

    SceneObject* cursor = m_cursor.Get();
    if (!cursor) return;
    const double since = Clock::RealTime() - d_lastTyped;
    cursor->SetActive(b_isFocused && std::fmod(since, BLINK_SECONDS) < BLINK_SECONDS / 2);
    cursor->SetLocalPosition({f_unscrolledX - shift + x, cursor->LocalPosition().y, cursor->LocalPosition().z});
}

// As high as the field, so that an input method's list of characters covers neither the text nor the frame.
void TextField::ReportCursor(const Widget& field, Vec3 cursor) {
    const UiCamera* seeing = UiCamera::Current();
    const Camera* camera = seeing ? seeing->GetCamera() : nullptr;
    if (!camera) return;
    const std::array<Vec3, 4> corners = field.WorldCorners();
    const float low = camera->WorldToScreen(corners[0]).y, high = camera->WorldToScreen(corners[2]).y;
    Input::SetTextCursor({camera->WorldToScreen(cursor).x, low, 0, high - low});
}

void TextField::PutCursorAt(Vec2 pixel) {
    auto* label = m_label->Get<Label>();
    const UiCamera* seeing = UiCamera::Current();
    if (s_text.empty() || !seeing || !seeing->GetCamera()) return;
    const Vec2 place = m_label->PointToLocal(seeing->GetCamera()->ScreenToWorld(pixel));
    i_cursor = std::min(label->Layout().ByteAt(place.x - label->TextLeft()), s_text.size());
    d_lastTyped = Clock::RealTime();
    ShowCursor();
}
