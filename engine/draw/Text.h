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
// What to do with a text that is too long for its area.
enum class TextOverflow {
    Shrink,          // never below half its size
    Ellipsis,        // cut with "…"
    EllipsisInside,  // one line keeps its beginning and its end: for names that differ there
    GrowHeight,      // lines break at the width
    GrowFreely,      // one line for each that the text has
};
constexpr std::array<std::string_view, 5> NamesOf(TextOverflow) {
    return {"shrink", "ellipsis", "ellipsisInside", "growHeight", "growFreely"};
}

// How a text looks, but for its colour: that costs no new layout.
struct TextStyle {
    float f_size = 24;   // units
    int i_weight = 800;  // 400 regular, 600, 700, 800
    TextAlign m_align = TextAlign::Centre;
    TextOverflow m_overflow = TextOverflow::Shrink;
    int i_mostLines = 0;        // 0: no limit
    float f_letterSpacing = 0;  // units
    float f_lineSpacing = 0;    // units between lines, more than the font's own
    bool b_hasMarkup = true;    // off for names that other people chose
    TextEffect m_effect = TextEffect::None;
    float f_effectSize = 2;  // units: how far the outline or shadow reaches
    bool operator==(const TextStyle&) const = default;
};

// A text laid out and drawn once, in white, shared by all labels that say the same. Markup
// "[RRGGBB]", "[RRGGBBAA]" ... "[-]" colours parts of it.
class TextLayout {
public:
    // The area matters as the overflow says. Pixels per unit: those of the window at the label's
    // resting scale, so that letters are sharp.
    static std::shared_ptr<const TextLayout> Get(const std::string& text, const TextStyle& style, Vec2 area,
                                                 float pixelsPerUnit);
    ~TextLayout();

    Vec2 Size() const { return v2_size; }    // units, as measured: what to give a label
    float Scale() const { return f_scale; }  // below 1 when it was shrunk
    int LineCount() const { return i_lines; }
    bool IsCut() const { return b_isCut; }  // "…" stands for the rest
    bool IsEmpty() const { return l_layers.empty(); }

    // Into an area of the label's units: aligned as the style says, in the middle of its height.
    // The letters take the geometry's colour.
    void AddTo(Geometry& geometry, const Rect& area, Colour effect = {0, 0, 0, 0.5f}) const;
    // What the letters themselves cover there, without the room above and below them.
    Rect LettersIn(const Rect& area) const;

    // For the cursor of a text field: x of the place before a byte, from the text's left edge.
    float XAt(size_t byte) const;
    size_t ByteAt(float x) const;

    // "en", "ja", "zh-Hans"... chooses the face of Chinese characters; texts are laid out anew.
    static void SetLanguage(const std::string& language);
    static uint32_t LanguageVersion();  // grows then

private:
    friend class TextPainter;
    TextLayout() = default;
    void SetPicture(Image image);  // white but for emojis, premultiplied
    Vec2 CornerIn(const Rect& area) const;

    struct Layer {
        enum class Kind { Effect, Text, Coloured, Pictures } m_kind = Kind::Text;
        Colour m_colour;  // of marked-up letters; emojis have their own
        Rect m_area;      // units, from the text's bottom left
        UvRect m_uv;
    };
    std::vector<Layer> l_layers;  // back to front
    TexturePtr m_texture;
    Vec2 v2_size;
    TextAlign m_align = TextAlign::Centre;
    float f_scale = 1;
    int i_lines = 0;
    bool b_isCut = false;
    std::vector<std::pair<size_t, float>> l_cursor;  // byte, x; of the first line
};

// Follows a label's pixels per unit, but only to where it rests: a tween of the scale makes no new
// pictures. Ask each frame.
class RestingScale {
public:
    float Update(float pixelsPerUnit, float expected);

private:
    float f_current = 0, f_seen = 0;
    int i_still = 0;
};
