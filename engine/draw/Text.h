#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Texture.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

enum class TextAlign { Left, Centre, Right };
constexpr std::array<std::string_view, 3> NamesOf(TextAlign) { return {"left", "centre", "right"}; }
enum class TextEffect { None, Shadow, Outline };
constexpr std::array<std::string_view, 3> NamesOf(TextEffect) { return {"none", "shadow", "outline"}; }
// What to do with text that is too long for its area.
enum class TextOverflow {
    Shrink,          // to half the size at most
    Ellipsis,        // truncate with "…"
    EllipsisInside,  // one line, truncated in the middle, for names that differ at the end
    GrowHeight,      // wrap at the width, any height
    GrowFreely,      // never wrap, any size
};
constexpr std::array<std::string_view, 5> NamesOf(TextOverflow) {
    return {"shrink", "ellipsis", "ellipsisInside", "growHeight", "growFreely"};
}

// The appearance of a text, except for its colour, which can change without a new layout.
struct TextStyle {
    float f_size = 24;   // in units
    int i_weight = 800;  // 400, 600, 700 or 800
    TextAlign m_align = TextAlign::Centre;
    TextOverflow m_overflow = TextOverflow::Shrink;
    int i_mostLines = 0;        // 0: no limit
    float f_letterSpacing = 0;  // in units
    float f_lineSpacing = 0;    // extra units between lines
    bool b_hasMarkup = true;    // false for names chosen by other people
    TextEffect m_effect = TextEffect::None;
    float f_effectSize = 2;  // size of the outline or shadow in units
    bool operator==(const TextStyle&) const = default;
};

// A text that was laid out and rendered in white, shared by all labels with the same text and style. Markup "[RRGGBB]"
// or "[RRGGBBAA]" starts a colour, "[-]" ends it.
class TextLayout {
public:
    // How the area is used depends on the overflow mode. Pixels per unit are those of the label at its resting scale,
    // so that the text is sharp.
    static std::shared_ptr<const TextLayout> Get(const std::string& text, const TextStyle& style, Vec2 area,
                                                 float pixelsPerUnit);
    ~TextLayout();

    Vec2 Size() const { return v2_size; }    // measured size in units
    float Scale() const { return f_scale; }  // below 1 if the text was shrunk to fit
    int LineCount() const { return i_lines; }
    bool IsCut() const { return b_isCut; }  // truncated with "…"
    bool IsEmpty() const { return l_layers.empty(); }

    // Adds the text to a geometry, in the label's units: aligned horizontally as in the style and centred vertically.
    // Uses the geometry's colour.
    void AddTo(Geometry& geometry, const Rect& area, Colour effect = {0, 0, 0, 0.5f}) const;
    // The bounds of the visible glyphs, without line spacing.
    Rect LettersIn(const Rect& area) const;

    // Cursor position: x before a byte, relative to the left edge of the text.
    float XAt(size_t byte) const;
    size_t ByteAt(float x) const;

    // "en", "ja", "zh-Hans" and so on. Selects the regional form of Chinese characters; all text is laid out again.
    static void SetLanguage(const std::string& language);
    static uint32_t LanguageVersion();  // incremented when the language changes

private:
    friend class TextPainter;
    TextLayout() = default;
    void SetPicture(Image image);  // white except for emojis, premultiplied
    Vec2 CornerIn(const Rect& area) const;

    struct Layer {
        enum class Kind { Effect, Text, Coloured, Pictures } m_kind = Kind::Text;
        Colour m_colour;  // from the markup; emojis have their own colours
        Rect m_area;      // in units, from the bottom left of the text
        UvRect m_uv;
    };
    std::vector<Layer> l_layers;  // from back to front
    TexturePtr m_texture;
    Vec2 v2_size;
    TextAlign m_align = TextAlign::Centre;
    float f_scale = 1;
    int i_lines = 0;
    bool b_isCut = false;
    std::vector<std::pair<size_t, float>> l_cursor;  // byte offset and x, for the first line
};

// Tracks a label's pixels per unit, but reacts only when the scale is stable: animating it doesn't render the text
// again. Call it every frame.
class RestingScale {
public:
    float Update(float pixelsPerUnit, float expected);

private:
    float f_current = 0, f_seen = 0;
    int i_still = 0;
};
