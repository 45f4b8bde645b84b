#pragma once

#include "engine/draw/Text.h"
#include "engine/widgets/Widget.h"

template <class T>
class Followers;

// Shows a text within its width and height, in the middle of its height. Setting what is already
// there costs nothing; colour and movement cost no new layout.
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
    void SetMostLines(int lines);
    // Off for names that other people chose.
    void SetMarkup(bool on);

    // What the letters cover, measured at once.
    Vec2 TextSize();
    int LineCount();
    // For cursors: units from the left edge of the text.
    const TextLayout& Layout();
    // In own units, where the text begins.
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
    friend class Followers<Label>;
    void Follow();    // the layout's step: letters stay sharp where the label rests
    void MarkText();  // the text must be laid out anew
    void GrowToText();
    bool Grows() const { return m_style.m_overflow >= TextOverflow::GrowHeight; }
    float UsualPixelsPerUnit() const;
    float UsefulPixels(float pixelsPerUnit) const;

    std::string s_text;
    TextStyle m_style;
    Colour m_effectColour{0, 0, 0, 0.5f};
    std::shared_ptr<const TextLayout> m_layout;
    RestingScale m_scale;
    float f_pixelsPerUnit = 0;
    uint32_t i_language = 0, i_followedPlace = 0;
    int i_settling = 0;  // frames until the scale is believed to rest
    int i_followedHeight = 0;
    bool b_isGrowing = false;
    int i_layoutIndex = -1;
};

// A label whose text comes from the text table and follows the language.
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
