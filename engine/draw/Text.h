#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Maths.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Texture.h"

#include <memory>
#include <string>
#include <vector>

enum class TextAlign { Left, Centre, Right };
constexpr EnumNames<TextAlign> NamesOf(TextAlign) { return {"left", "centre", "right"}; }
enum class TextEffect { None, Shadow, Outline };
constexpr EnumNames<TextEffect> NamesOf(TextEffect) { return {"none", "shadow", "outline"}; }
// How to handle a text that is too long for its area.
enum class TextOverflow {
    Shrink,          // at most to half its size; grows if it would be hard to read
    Ellipsis,        // truncate with "…"
    EllipsisInside,  // single lines keep their beginning and end: for names that differ at the end
    GrowHeight,      // wrap at the width
    GrowFreely,      // no wrapping, only the text's own line breaks
};
constexpr EnumNames<TextOverflow> NamesOf(TextOverflow) {
    return {"shrink", "ellipsis", "ellipsisInside", "growHeight", "growFreely"};
}

// Appearance of a text, except for its colour, which can change without a new layout.
struct TextStyle {
    float f_size = 24;   // in units
    int i_weight = 800;  // 400, 600, 700 or 800
    TextAlign m_align = TextAlign::Centre;
    TextOverflow m_overflow = TextOverflow::Shrink;
    int i_maxLines = 0;         // 0: no limit
    float f_letterSpacing = 0;  // units
    float f_lineSpacing = 0;    // in addition to the font's line spacing
    bool b_hasMarkup = true;    // disable it for names chosen by other players
    TextEffect m_effect = TextEffect::None;
    float f_effectSize = 2;  // size of the outline or shadow in units
    bool operator==(const TextStyle&) const = default;
};

// A text that was laid out and rendered in white, shared by all labels with the same content. Markup changes the
// colour: "[RRGGBB]", "[RRGGBBAA]" ... "[-]".
class TextLayout {
public:
    // Font size in pixels of the window whose capitals are 11 pixels high. Smaller text is enlarged if its area has
    // room.
    static constexpr float READABLE_PIXELS = 15.3f;

    // The area only matters if the overflow mode uses it. pixelsPerUnit: resolution in the window at the label's normal
    // scale, for sharp text.
    static std::shared_ptr<const TextLayout> Get(const std::string& text, const TextStyle& style, Vec2 area,
                                                 float pixelsPerUnit);
    ~TextLayout();

    Vec2 Size() const { return v2_size; }    // measured size in units, suitable for a label
    float Scale() const { return f_scale; }  // below 1 if it was shrunk, above 1 if it was enlarged
    int LineCount() const { return i_lines; }
    bool IsTruncated() const { return b_isCut; }  // truncated with "…"
    bool IsEmpty() const { return l_layers.empty(); }

    // Adds the text to a label's geometry: aligned as in the style and vertically centred in the area. Uses the
    // geometry's colour.
    void AddTo(Geometry& geometry, const Rect& area, Colour effect = {0, 0, 0, 0.5f}) const;
    // Returns the area of the glyphs, without the space above and below them.
    Rect GlyphBounds(const Rect& area) const;

    // For the cursor of a text field: converts between byte positions and x, measured from the text's left edge.
    float XAt(size_t byte) const;
    size_t ByteAt(float x) const;

    // "en", "ja", "zh-Hans", ...: selects the variant of Chinese characters. All texts are laid out again.
    static void SetLanguage(const std::string& language);
    static uint32_t LanguageVersion();  // increases with each change

private:
    friend class TextPainter;
    TextLayout() = default;
    void SetPicture(Image image);  // white except for emojis, premultiplied
    Vec2 CornerIn(const Rect& area) const;

    struct Layer {
        enum class Kind { Effect, Text, Coloured, Emojis } m_kind = Kind::Text;
        Colour m_colour;  // for text with colour markup; emojis have their own colours
        Rect m_area;      // in units, from the text's bottom left
        UvRect m_uv;
    };
    std::vector<Layer> l_layers;  // from back to front
    TexturePtr m_texture;
    Vec2 v2_size;
    TextAlign m_align = TextAlign::Centre;
    float f_scale = 1;
    int i_lines = 0;
    bool b_isCut = false;
    std::vector<std::pair<size_t, float>> l_cursorPositions;  // byte and x of each position in the first line
};

// Tracks a label's pixels per unit, but ignores temporary changes: an animated scale doesn't cause the text to be
// rendered again. Call Update in each frame.
class RestingScale {
public:
    float Update(float pixelsPerUnit, float expected);

private:
    float f_current = 0, f_lastScale = 0;
    int i_stableFrames = 0;
};
