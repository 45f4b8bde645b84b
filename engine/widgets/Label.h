#pragma once

#include "engine/draw/Text.h"
#include "engine/widgets/Widget.h"

template <class T>
class LayoutList;

// Shows text within its width and height, vertically centred. Setting the same text again is free; changing colour or
// position doesn't need a new layout.
class Label : public Widget {
public:
    const std::string& Text() const { return s_text; }
    void SetText(const std::string& text);

    const TextStyle& Style() const { return m_style; }
    void SetStyle(const TextStyle& style);
    float FontSize() const { return m_style.f_size; }
    void SetFontSize(float units);
    void SetAlign(TextAlign align);
    void SetOverflow(TextOverflow overflow);
    void SetMaxLines(int lines);
    // On by default. Switch it off for names of other players, which could contain markup.
    void SetMarkup(bool on);

    // The size of the text, measured immediately.
    Vec2 TextSize();
    int LineCount();
    // Converts between characters and positions, for a cursor.
    const TextLayout& Layout();
    // The left edge of the text, in the label's units.
    float TextLeft();

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    void OnSizeChanged() override;
    bool WantsPixelGrid() const override { return true; }

private:
    friend class LayoutList<Label>;
    void UpdateLayout();      // layout step: renders the text again if its scale changed, to keep it sharp
    void InvalidateLayout();  // marks the text for a new layout
    void GrowToText();
    bool Grows() const { return m_style.m_overflow >= TextOverflow::GrowHeight; }
    float FinalPixelsPerUnit() const;
    float ClampPixelsPerUnit(float pixelsPerUnit) const;

    std::string s_text;
    TextStyle m_style;
    Colour m_effectColour{0, 0, 0, 0.5f};
    std::shared_ptr<const TextLayout> m_layout;
    RestingScale m_scale;
    float f_pixelsPerUnit = 0;
    uint32_t i_languageVersion = 0, i_lastTransformVersion = 0;
    int i_settlingFrames = 0;  // frames until the scale counts as stable
    int i_lastScreenHeight = 0;
    bool b_isGrowing = false;
    int i_layoutIndex = -1;
};

// A label with a text from the table, updated when the language changes.
class LocalizedLabel : public Label {
public:
    const std::string& Key() const { return s_key; }
    void SetKey(const std::string& key);

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    void Refresh();
    std::string s_key;
};
