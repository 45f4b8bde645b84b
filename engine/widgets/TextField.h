#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TouchListener.h"

// A single-line text field. A click gives it keyboard focus; Enter submits, Escape or a click elsewhere removes the
// focus.
class TextField : public Component, public TouchListener {
public:
    AuthoredEvent onChange, onSubmit, onFocus, onBlur;

    const std::string& Text() const { return s_text; }
    void SetText(std::string text);  // cut to the maximum length; raises the event on change
    const std::string& Placeholder() const { return s_placeholder; }
    void SetPlaceholder(const std::string& text);
    void SetMaxLength(int characters);  // 0: no limit

    bool IsFocused() const { return b_isFocused; }
    void SetFocused(bool focused);
    void Submit();

    void OnClick() override;
    void OnTouchFocus(bool focused) override;
    void OnText(const std::string& typed) override;
    void OnFirstFrame() override { Show(); }
    void OnFrame() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    void Insert(std::string_view text);
    void EraseBefore();
    void EraseAfter();
    void MoveCursor();
    void Show();
    void ShowCursor();
    static void ReportCursor(const Widget& field, Vec3 cursor);
    void PutCursorAt(Vec2 pixel);

    std::string s_text, s_placeholder, s_composition;
    int i_maxLength = 0;
    size_t i_cursor = 0;  // byte offset
    bool b_isFocused = false;
    double d_lastTyped = 0;
    Ref<SceneObject> m_label, m_cursor;  // a Label with a left pivot, and a blinking widget
    float f_unscrolledX = 0;             // the label's position while the text isn't scrolled
    bool b_hasUnscrolledX = false;
    Colour m_placeholderColour{0, 0, 0, 0.4f};
    Colour m_textColour;
};
