/*
 * Declares the painter that turns one text into the layers of a TextLayout. Paint runs the private
 * steps in a fixed order, and these share m_layout, f_scale and l_unbreakableParts, so most of
 * them depend on what an earlier step has left there.
 */
#pragma once

#include "engine/draw/LineBreaks.h"
#include "engine/draw/Text.h"
#include "engine/draw/TextMarkup.h"

#include <pango/pangocairo.h>

// Lays out a text and renders its layers. Lengths are in pixels unless noted otherwise.
class TextPainter {
public:
    TextPainter(const std::string& text, const TextStyle& style, Vec2 area, float pixelsPerUnit);
    ~TextPainter();
    // A copy would release the same m_layout a second time.
    TextPainter(const TextPainter&) = delete;
    TextPainter& operator=(const TextPainter&) = delete;

    void Paint(TextLayout& result);

private:
    struct Coverage;  // one layer's pixels

    void LayOut(float scale);
    void SetAttributes(float scale);
    void Fit();
    float ReadableScale() const;
    void Enlarge();
    enum class Height { Lines, Letters };  // with or without the space above and below the letters
    bool Fits(Height height = Height::Lines) const;
    void Balance();
    void TruncateToArea(float height);
    void TightenDots();
    float LineHeight() const;

    template <class Visit>
    void ForEachRun(Visit visit) const;
    template <class Wants>
    void TraceLetters(cairo_t* brush, Wants wants) const;
    template <class Draw>
    Coverage PaintOn(const PangoRectangle& ink, int margin, Draw draw) const;
    Coverage PaintLetters(const PangoRectangle& ink, const Colour* only) const;
    Coverage PaintEmojis(const PangoRectangle& ink) const;
    Coverage PaintEffect(const PangoRectangle& ink) const;
    void PaintLayers(TextLayout& result, const PangoRectangle& ink, Vec2 bottomLeft);
    void ClipToRow(PangoRectangle& ink, const PangoRectangle& logical) const;
    void FindEmojis();
    void MeasureCursor(TextLayout& result, float left) const;

    // Only a reference: the style must outlive the painter.
    const TextStyle& m_style;
    MarkedText m_text;
    Vec2 v2_area;  // 0: no limit
    float f_pixelsPerUnit = 1;
    // Scale of the last LayOut; 1 is the size in the style.
    float f_scale = 1;
    PangoLayout* m_layout = nullptr;
    // Byte ranges in which Pango may not break a line. Balance can replace them.
    std::vector<LineBreaks::Part> l_unbreakableParts;
    // In whole pixels of the layout, filled by FindEmojis.
    std::vector<PangoRectangle> l_emojiAreas;
};
