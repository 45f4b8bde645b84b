/*
 * Lays out a text with Pango inside an area, renders it with Cairo and packs the result into one
 * picture. The constructor cleans the text, reads its markup and creates the layout; Paint then
 * fits the size, balances the lines, measures and paints. Fitting works by trial: LayOut applies a
 * scale to the shared layout and Fits measures it, so a search has to end with the size it chose.
 * Each layer is drawn into a Coverage of its own, and PaintLayers stacks these and records where
 * they lie.
 */
#include "engine/draw/TextPainter.h"

#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/LineBreaks.h"

#include <harfbuzz/hb-ot.h>

namespace {

// Lower limit of the search in Fit: text of 20 units shrinks to 10 at most before it is truncated.
constexpr float MIN_SHRINK_SCALE = 0.5f;
constexpr int SHRINK_STEPS = 16;
constexpr float MAX_GROWN_SIZE = 27.5f;  // units. In tiny windows, larger text would leave no space between texts
constexpr int GROWTH_STEPS = 8;
constexpr int MAX_TEXT_SIDE = 4096;  // in pixels, for the picture of a text

// Rounds to the nearest Pango unit, for lengths that aren't negative: 10.5 pixels become 10752.
int ToPango(float pixels) { return static_cast<int>(pixels * PANGO_SCALE + 0.5f); }

// Removes control and direction characters, because player names may contain anything.
std::string Clean(std::string_view text) {
    // Declared outside the block, because text points into it until the loop ends.
    std::string mended;
    if (!Utf8::IsValid(text)) {
        Log::Warning("draw: a text contains invalid UTF-8");
        mended = Utf8::ReplaceInvalid(text);
        text = mended;
    }
    std::string clean;
    clean.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const size_t begin = at;
        // Moves "at" behind the character, so the bytes from begin to "at" are exactly this one.
        const char32_t letter = Utf8::Next(text, at);
        // Drops C0 controls except the line feed (so tabs go too), DEL and C1 controls,
        // embeddings, overrides and isolates of text direction, and the byte order mark.
        const bool isControl = (letter < 0x20 && letter != '\n') || (letter >= 0x7F && letter < 0xA0) ||
                               (letter >= 0x202A && letter <= 0x202E) || (letter >= 0x2066 && letter <= 0x2069) ||
                               letter == 0xFEFF;
        if (!isControl) clean.append(text.substr(begin, at - begin));
    }
    return clean;
}

// Whether the glyphs are emojis, which have their own colours.
bool HasEmojis(const PangoLayoutRun& run) {
    // Tests the font's face and not the single glyphs, so a digit taken from an emoji font counts
    // as well.
    hb_face_t* face = hb_font_get_face(pango_font_get_hb_font(run.item->analysis.font));
    return hb_ot_color_has_png(face) || hb_ot_color_has_layers(face);
}

}  // namespace

// Pixels of a layer: only alpha for white text, with colours for emojis.
struct TextPainter::Coverage {
    int i_width = 0, i_height = 0;
    // Either this or l_colours is filled, row by row without padding. CopyRow tells them apart by
    // whether l_colours is empty.
    std::vector<uint8_t> l_alpha;
    int i_x = 0, i_y = 0;             // position of the top left in the layout
    std::vector<uint32_t> l_colours;  // in Cairo's format

    void CopyRow(int y, uint8_t* to) const;
    // Two box blurs approximate a Gaussian blur.
    void Blur(int radius);
    // Neighbouring pixels are step bytes apart: 1 along a row, i_width along a column. The vector
    // is scratch space for at least count bytes, shared by all calls of one Blur.
    static void BlurLine(uint8_t* first, int count, int step, int radius, std::vector<uint8_t>& line);
};

TextPainter::TextPainter(const std::string& text, const TextStyle& style, Vec2 area, float pixelsPerUnit)
    : m_style(style), v2_area(area * pixelsPerUnit), f_pixelsPerUnit(pixelsPerUnit) {
    const std::string clean = Clean(text);
    if (style.b_hasMarkup)
        m_text = MarkedText::Read(clean);
    else
        m_text.s_text = clean;
    l_unbreakableParts = LineBreaks::UnbreakableParts(m_text.s_text);
    m_layout = pango_layout_new(Fonts::ContextFor(m_text.s_text));
    pango_layout_set_text(m_layout, m_text.s_text.data(), static_cast<int>(m_text.s_text.size()));
    constexpr EnumTable<TextAlign, PangoAlignment> ALIGNMENTS{PANGO_ALIGN_LEFT, PANGO_ALIGN_CENTER, PANGO_ALIGN_RIGHT};
    pango_layout_set_alignment(m_layout, ALIGNMENTS[style.m_align]);
}

TextPainter::~TextPainter() { g_object_unref(m_layout); }

// --- layout

void TextPainter::LayOut(float scale) {
    // Remembered, because Balance, TruncateToArea and PaintEffect compute lengths for the size
    // that was laid out last.
    f_scale = scale;
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, Fonts::Families().c_str());
    pango_font_description_set_weight(font, static_cast<PangoWeight>(m_style.i_weight));
    // An absolute size doesn't depend on a DPI setting. 16 units at 1.5 pixels per unit and scale
    // 0.5 are 12 pixels, or 12288 Pango units. Anything below 1 pixel is raised to 1.
    pango_font_description_set_absolute_size(font,
                                             std::max(m_style.f_size * f_pixelsPerUnit * scale, 1.0f) * PANGO_SCALE);
    pango_layout_set_font_description(m_layout, font);
    // The layout has made its own copy.
    pango_font_description_free(font);
    pango_layout_set_spacing(m_layout, static_cast<int>(m_style.f_lineSpacing * f_pixelsPerUnit * scale * PANGO_SCALE));
    SetAttributes(scale);
}

// Builds the whole list anew, because setting it replaces the previous one. Balance calls this
// alone when only the unbreakable parts have changed and the font stays.
void TextPainter::SetAttributes(float scale) {
    PangoAttrList* attributes = pango_attr_list_new();
    pango_attr_list_insert(attributes,
                           // Equal width of all digits, so that counting numbers don't jitter
                           pango_attr_font_features_new("tnum"));
    if (m_style.f_letterSpacing != 0) {
        const float spacing = m_style.f_letterSpacing * f_pixelsPerUnit * scale * PANGO_SCALE;
        pango_attr_list_insert(attributes, pango_attr_letter_spacing_new(static_cast<int>(spacing)));
    }
    // Pango applies an attribute to the whole text unless its start and end are set, as here, in
    // bytes.
    const auto add = [attributes](PangoAttribute* attribute, size_t from, size_t to) {
        attribute->start_index = static_cast<guint>(from);
        attribute->end_index = static_cast<guint>(to);
        pango_attr_list_insert(attributes, attribute);
    };
    for (const LineBreaks::Part& part : l_unbreakableParts)
        add(pango_attr_allow_breaks_new(FALSE), part.i_from, part.i_to);
    for (const MarkedText::Run& run : m_text.l_runs) {  // splits the runs of glyphs where the colour changes
        // Expects 0 to 1: 0.5 becomes 32767. The letters don't get their colour from here, since
        // PaintOn draws them in white.
        const auto channel = [](float value) { return static_cast<guint16>(value * 0xFFFF); };
        const Colour& colour = run.m_colour;
        add(pango_attr_foreground_new(channel(colour.r), channel(colour.g), channel(colour.b)), run.i_from, run.i_to);
    }
    pango_layout_set_attributes(m_layout, attributes);
    // The layout holds its own reference now.
    pango_attr_list_unref(attributes);
}

// Balances the lines, so that no single word remains on the last one.
void TextPainter::Balance() {
    const int lines = pango_layout_get_line_count(m_layout);
    // There is nothing to balance in a single line, without a width to break at, or once dots have
    // cut the text.
    if (lines < 2 || pango_layout_get_width(m_layout) <= 0 || pango_layout_is_ellipsized(m_layout)) return;
    // The height with one more line: two lines of 20 pixels with a spacing of 4 would become 3 *
    // 24 = 72.
    const float height = float(lines + 1) * (LineHeight() + m_style.f_lineSpacing * f_pixelsPerUnit * f_scale);
    // Only shrinking text may get a third line, and only if the area and the line limit have room.
    // An area without a height limit (y = 0) doesn't allow it.
    const bool mayAddLine = lines == 2 && m_style.m_overflow == TextOverflow::Shrink && height <= v2_area.y &&
                            (m_style.i_maxLines == 0 || lines < m_style.i_maxLines);
    std::vector<LineBreaks::Part> even = LineBreaks::BalancedLines(m_layout, mayAddLine);
    // No result means that the current line breaks stay.
    if (even.empty()) return;
    l_unbreakableParts = std::move(even);
    SetAttributes(f_scale);
}

// Measures only the first line. Balance and TruncateToArea multiply this, so they assume lines of
// equal height.
float TextPainter::LineHeight() const {
    PangoRectangle logical;
    pango_layout_line_get_extents(pango_layout_get_line_readonly(m_layout, 0), nullptr, &logical);
    return float(logical.height) / PANGO_SCALE;
}

bool TextPainter::Fits(Height height) const {
    if (m_style.i_maxLines > 0 && pango_layout_get_line_count(m_layout) > m_style.i_maxLines) return false;
    PangoRectangle ink, logical;
    pango_layout_get_extents(m_layout, &ink, &logical);
    // The ink height leaves out the empty space around the letters, which lets Enlarge use that
    // space too.
    const int high = height == Height::Letters ? ink.height : logical.height;
    // Half a pixel, so that rounding doesn't reject text that just fills its area: 100.4 pixels
    // fit into 100, but 100.6 don't.
    const float tolerance = 0.5f * PANGO_SCALE;
    const bool isNarrow = v2_area.x <= 0 || float(logical.width) <= v2_area.x * PANGO_SCALE + tolerance;
    const bool isLow = v2_area.y <= 0 || float(high) <= v2_area.y * PANGO_SCALE + tolerance;
    return isNarrow && isLow;
}

// Truncates with "…" after the last line that fits.
void TextPainter::TruncateToArea(float height) {
    const float line = LineHeight() + m_style.f_lineSpacing * f_pixelsPerUnit * f_scale;
    // 50 pixels of height and lines of 24 give int(50.5 / 24) = 2. At least one line remains, even
    // if it is too high; 0 stands for no height limit.
    int lines = height > 0 && line > 0 ? std::max(1, static_cast<int>((height + 0.5f) / line)) : 0;
    // The smaller limit counts if both exist.
    if (m_style.i_maxLines > 0) lines = lines > 0 ? std::min(lines, m_style.i_maxLines) : m_style.i_maxLines;
    // Also breaks inside words that are wider than the area. With the word wrapping set by Fit,
    // they would stick out.
    pango_layout_set_wrap(m_layout, PANGO_WRAP_WORD_CHAR);
    if (lines == 0) return;
    const bool isInside = m_style.m_overflow == TextOverflow::EllipsisInside;
    pango_layout_set_ellipsize(m_layout, isInside ? PANGO_ELLIPSIZE_MIDDLE : PANGO_ELLIPSIZE_END);
    // Rounded up a little, so that a fraction of a pixel doesn't cost the last line.
    pango_layout_set_height(m_layout, ToPango(line * float(lines) + 0.5f));
    if (isInside) TightenDots();
}

// Chooses the size and line breaks according to m_overflow. Text that already fits is only
// enlarged, and text that may shrink is truncated only if the smallest size is still too large.
void TextPainter::Fit() {
    const bool isFree = m_style.m_overflow == TextOverflow::GrowFreely || v2_area.x <= 0;
    // For Pango, -1 means no wrapping at all.
    pango_layout_set_width(m_layout, isFree ? -1 : ToPango(v2_area.x));
    pango_layout_set_wrap(m_layout, PANGO_WRAP_WORD);
    LayOut(1);
    // Only the width and i_maxLines limit this text, so it is passed no height and is never
    // enlarged.
    if (m_style.m_overflow == TextOverflow::GrowHeight) return TruncateToArea(0);
    if (isFree || Fits()) return Enlarge();
    if (m_style.m_overflow == TextOverflow::Ellipsis || m_style.m_overflow == TextOverflow::EllipsisInside) {
        // Truncated text doesn't have to show all its words, so it gets a readable size first, and
        // never less than its normal one.
        LayOut(std::max(ReadableScale(), 1.0f));
        return TruncateToArea(v2_area.y);
    }

    // Binary search for the largest size at which all words fit. Uses few steps, because each size loads the font
    // again.
    const auto scaleOf = [](int step) { return 1 - (1 - MIN_SHRINK_SCALE) * float(step) / SHRINK_STEPS; };
    LayOut(MIN_SHRINK_SCALE);
    // Tried first, so that the search starts with a step that is known to fit. If it doesn't, the
    // text is truncated at this smallest size.
    if (!Fits()) return TruncateToArea(v2_area.y);
    // Invariant: tooLarge didn't fit (step 0 was tried above), fitting did. Step 8 is tried first,
    // and if it fits, step 4 is next; four trials are enough.
    int tooLarge = 0, fitting = SHRINK_STEPS;
    while (fitting - tooLarge > 1) {
        const int tried = (fitting + tooLarge) / 2;
        LayOut(scaleOf(tried));
        (Fits() ? fitting : tooLarge) = tried;
    }
    // The last trial may have been a size that didn't fit, so the chosen one is applied again.
    LayOut(scaleOf(fitting));
    Enlarge();
}

// The scale at which the font has READABLE_PIXELS, limited to MAX_GROWN_SIZE units. If 30 units
// were needed and the style has 10, the result is min(30, 27.5) / 10 = 2.75.
float TextPainter::ReadableScale() const {
    return std::min(TextLayout::READABLE_PIXELS / f_pixelsPerUnit, MAX_GROWN_SIZE) / m_style.f_size;
}

// In a small window, text that would be hard to read uses the free space of its area. It only breaks into another line
// if that makes it readable.
void TextPainter::Enlarge() {
    const float readable = ReadableScale(), fitting = f_scale;
    if (readable <= fitting) return;
    const int lines = pango_layout_get_line_count(m_layout);
    const auto fits = [&](int step, int maxLines) {
        // Changes the layout as a side effect. With fitting = 1 and readable = 1.8, each step adds
        // 0.1.
        LayOut(std::lerp(fitting, readable, float(step) / GROWTH_STEPS));
        return Fits(Height::Letters) && pango_layout_get_line_count(m_layout) <= maxLines;
    };
    if (fits(GROWTH_STEPS, lines + 1)) return;
    // Step 0 is the size from which Enlarge started. It remains if no larger step fits, so this
    // search can't fail.
    int enough = 0, tooLarge = GROWTH_STEPS;
    while (tooLarge - enough > 1) {
        const int tried = (enough + tooLarge) / 2;
        (fits(tried, lines) ? enough : tooLarge) = tried;
    }
    // Undoes a last trial that was too large.
    LayOut(std::lerp(fitting, readable, float(enough) / GROWTH_STEPS));
}

// --- rendering

void TextPainter::Paint(TextLayout& result) {
    // Set before the return, so that an empty text has its alignment too. It gets no size, layers
    // or cursor positions.
    result.m_align = m_style.m_align;
    if (m_text.s_text.empty()) return;
    Fit();
    // Needs the final width and scale from Fit. The measuring below must come after both, because
    // balancing can move words to other lines.
    Balance();
    PangoRectangle ink, logical;
    pango_layout_get_extents(m_layout, &ink, &logical);
    // Rounds the ink outwards to whole pixels, so that the picture encloses all letters. The
    // logical extents keep their fractions.
    pango_extents_to_pixels(&ink, nullptr);
    const Vec2 origin{float(logical.x) / PANGO_SCALE, float(logical.y) / PANGO_SCALE};
    const Vec2 size{float(logical.width) / PANGO_SCALE, float(logical.height) / PANGO_SCALE};
    result.v2_size = size / f_pixelsPerUnit;
    result.f_scale = f_scale;
    result.i_lines = pango_layout_get_line_count(m_layout);
    result.b_isCut = pango_layout_is_ellipsized(m_layout);
    // The positions count bytes of the laid out text, from which Read has removed the tags.
    if (!m_style.b_hasMarkup) MeasureCursor(result, origin.x);
    if (!m_style.b_hasMarkup) ClipToRow(ink, logical);
    // The size and cursor positions are already set, so spaces still take up room, just without a
    // layer.
    if (ink.width <= 0 || ink.height <= 0) return;  // only spaces

    if (ink.width > MAX_TEXT_SIDE || ink.height > MAX_TEXT_SIDE) {
        Log::Warning("draw: truncated a text of {} bytes that is too large for a texture", m_text.s_text.size());
        ink.width = std::min(ink.width, MAX_TEXT_SIDE);
        ink.height = std::min(ink.height, MAX_TEXT_SIDE);
    }
    // Must run before PaintLayers, which adds an emoji layer only if areas were found.
    FindEmojis();
    PaintLayers(result, ink, {origin.x, origin.y + size.y});
}

// Combining marks can be stacked without limit: texts of other players are clipped to their lines or area.
void TextPainter::ClipToRow(PangoRectangle& ink, const PangoRectangle& logical) const {
    const float middle = (float(logical.y) + float(logical.height) / 2) / PANGO_SCALE;
    // The taller of text and area counts. A text from y = 0 with a height of 20 in an area of 40
    // has its middle at 10 and keeps the rows from -10 to 30.
    const float half = std::max(float(logical.height) / PANGO_SCALE, v2_area.y) / 2;
    const int top = std::max(ink.y, static_cast<int>(std::floor(middle - half)));
    const int bottom = std::min(ink.y + ink.height, static_cast<int>(std::ceil(middle + half)));
    ink.y = top;
    // Can be zero or negative if all ink lies outside; Paint then stops before it paints anything.
    ink.height = bottom - top;
}

template <class Visit>
void TextPainter::ForEachRun(Visit visit) const {
    // Walks over the runs of all lines and passes each one with its logical rectangle and
    // baseline, in Pango units relative to the layout.
    PangoLayoutIter* place = pango_layout_get_iter(m_layout);
    do {
        const PangoLayoutRun* run = pango_layout_iter_get_run_readonly(place);
        // In a do-while loop, continue goes to the condition, so the iterator still moves on.
        if (!run) continue;  // the end of a line
        PangoRectangle area;
        pango_layout_iter_get_run_extents(place, nullptr, &area);
        visit(*run, area, pango_layout_iter_get_baseline(place));
    } while (pango_layout_iter_next_run(place));
    pango_layout_iter_free(place);
}

// Pango widens "…" until its line is full: in the middle of a name, that looks like a missing letter. Between Chinese
// characters, it consists of three glyphs.
void TextPainter::TightenDots() {
    int surplus = 0;
    ForEachRun([&](const PangoLayoutRun& run, const PangoRectangle& area, int) {
        if (!(run.item->analysis.flags & PANGO_ANALYSIS_FLAG_IS_ELLIPSIS)) return;
        // The width that the dots got, minus what their glyphs need: 30 pixels with three glyphs
        // of 6 leave 12. If several lines have dots, the last one counts.
        surplus = area.width;
        for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
            PangoRectangle dots;
            pango_font_get_glyph_extents(run.item->analysis.font, run.glyphs->glyphs[i].glyph, nullptr, &dots);
            surplus -= dots.width;
        }
    });
    // Without the surplus width, Pango has no room left to fill.
    if (surplus > 0) pango_layout_set_width(m_layout, pango_layout_get_width(m_layout) - surplus);
}

void TextPainter::FindEmojis() {
    ForEachRun([this](const PangoLayoutRun& run, PangoRectangle area, int) {
        if (!HasEmojis(run)) return;
        // Rounded outwards, so that the clip in PaintEmojis runs along whole pixels and leaves no
        // soft edges.
        pango_extents_to_pixels(&area, nullptr);
        l_emojiAreas.push_back(area);
    });
}

// Adds the outlines of the glyphs to the path, because cairo_show_glyphs moves each glyph to a whole pixel: in small
// text the gaps would be uneven and words run together. Only baselines are rounded, to keep horizontal strokes sharp.
template <class Wants>
void TextPainter::TraceLetters(cairo_t* brush, Wants wants) const {
    ForEachRun([&](const PangoLayoutRun& run, const PangoRectangle& area, int baseline) {
        // One lookup with the run's first byte decides about all its glyphs, which is why
        // SetAttributes splits the runs by colour.
        if (HasEmojis(run) || !wants(m_text.RunAt(static_cast<size_t>(run.item->offset)))) return;
        cairo_move_to(brush, float(area.x) / PANGO_SCALE, std::round(float(baseline) / PANGO_SCALE));
        pango_cairo_glyph_string_path(brush, run.item->analysis.font, run.glyphs);
    });
}

TextPainter::Coverage TextPainter::PaintEmojis(const PangoRectangle& ink) const {
    Coverage layer{ink.width, ink.height, {}, ink.x, ink.y, {}};
    layer.l_colours.resize(size_t(ink.width) * size_t(ink.height));
    // Cairo draws straight into l_colours. Rows of 4 bytes per pixel already have the alignment
    // that Cairo requires, so no padding is needed.
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(layer.l_colours.data()), CAIRO_FORMAT_ARGB32, ink.width, ink.height, ink.width * 4);
    cairo_t* brush = cairo_create(surface);
    cairo_translate(brush, -ink.x, -ink.y);
    // The layout is shown as a whole, but clipped to the emojis, because the other letters have
    // layers of their own.
    for (const PangoRectangle& area : l_emojiAreas) cairo_rectangle(brush, area.x, area.y, area.width, area.height);
    cairo_clip(brush);
    pango_cairo_show_layout(brush, m_layout);
    cairo_destroy(brush);
    // Ends Cairo's access to the pixels before their vector is handed on.
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    return layer;
}

template <class Draw>
TextPainter::Coverage TextPainter::PaintOn(const PangoRectangle& ink, int margin, Draw draw) const {
    // The margin widens the picture on all sides and moves its corner by the same amount, so the
    // letters keep their place in the layout.
    Coverage layer{ink.width + 2 * margin, ink.height + 2 * margin, {}, ink.x - margin, ink.y - margin, {}};
    // Cairo pads the rows of this format: a width of 10 has a stride of 12. The copy below removes
    // the padding, because Blur and CopyRow expect dense rows.
    const int stride = cairo_format_stride_for_width(CAIRO_FORMAT_A8, layer.i_width);
    std::vector<uint8_t> pixels(size_t(stride) * size_t(layer.i_height));
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(pixels.data(), CAIRO_FORMAT_A8, layer.i_width, layer.i_height, stride);
    cairo_t* brush = cairo_create(surface);
    cairo_translate(brush, -layer.i_x, -layer.i_y);
    cairo_set_source_rgba(brush, 1, 1, 1, 1);
    draw(brush);
    cairo_destroy(brush);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);

    layer.l_alpha.resize(size_t(layer.i_width) * size_t(layer.i_height));
    for (int y = 0; y < layer.i_height; ++y) {
        std::copy_n(&pixels[size_t(y) * size_t(stride)], layer.i_width,
                    &layer.l_alpha[size_t(y) * size_t(layer.i_width)]);
    }
    return layer;
}

// Renders only the text with one markup colour, or only the text without.
TextPainter::Coverage TextPainter::PaintLetters(const PangoRectangle& ink, const Colour* only) const {
    // Rounding the baseline can shift letters by up to half a pixel; the margin of 1 keeps them
    // inside the picture.
    return PaintOn(ink, 1, [&](cairo_t* brush) {
        // Without a colour, this selects the text outside all runs, otherwise the text of all runs
        // with an equal colour, wherever they are.
        TraceLetters(brush,
                     [only](const MarkedText::Run* run) { return run ? only && run->m_colour == *only : !only; });
        cairo_fill(brush);
    });
}

TextPainter::Coverage TextPainter::PaintEffect(const PangoRectangle& ink) const {
    // 2 units at 1.5 pixels per unit and scale 1 reach 3 pixels, which gives a margin of 6 + 2 =
    // 8.
    const float reach = std::max(m_style.f_effectSize * f_pixelsPerUnit * f_scale, 0.5f);
    const int margin = static_cast<int>(std::ceil(reach * 2)) + 2;
    const bool isOutline = m_style.m_effect == TextEffect::Outline;
    Coverage layer = PaintOn(ink, margin, [&](cairo_t* brush) {
        TraceLetters(brush, [](const MarkedText::Run*) { return true; });
        if (isOutline) {
            cairo_set_line_join(brush, CAIRO_LINE_JOIN_ROUND);
            // Half of a line lies inside the letter, so twice the reach sticks out by exactly the
            // reach.
            cairo_set_line_width(brush, reach * 2);
            cairo_stroke_preserve(brush);
        }
        cairo_fill(brush);
    });
    if (isOutline) return layer;
    // A reach of 3 gives the radius 2. Two passes spread the letters by 4 pixels, which stays
    // within the margin of 8.
    layer.Blur(std::max(1, static_cast<int>(reach / 2 + 0.5f)));
    layer.i_y += static_cast<int>(reach / 2 + 0.5f);  // shifted downwards, as if lit from above
    return layer;
}

void TextPainter::Coverage::CopyRow(int y, uint8_t* to) const {
    const size_t begin = size_t(y) * size_t(i_width), end = begin + size_t(i_width);
    for (size_t i = begin; i < end; ++i, to += 4) {
        if (l_colours.empty()) {
            // White with premultiplied alpha: all four channels equal the coverage.
            std::fill_n(to, 4, l_alpha[i]);
            continue;
        }
        for (int channel = 0; channel < 4; ++channel) {  // convert from Cairo's byte order
            // Cairo keeps a pixel as one number with alpha in the highest byte. The shifts 16, 8,
            // 0 and 24 yield red, green, blue and alpha.
            to[channel] = static_cast<uint8_t>(l_colours[i] >> (channel == 3 ? 24 : 16 - 8 * channel));
        }
    }
}

void TextPainter::Coverage::Blur(int radius) {
    // Long enough for rows and columns alike.
    std::vector<uint8_t> line(size_t(std::max(i_width, i_height)));
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < i_height; ++y) BlurLine(&l_alpha[size_t(y) * size_t(i_width)], i_width, 1, radius, line);
        for (int x = 0; x < i_width; ++x) BlurLine(&l_alpha[size_t(x)], i_height, i_width, radius, line);
    }
}

void TextPainter::Coverage::BlurLine(uint8_t* first, int count, int step, int radius, std::vector<uint8_t>& line) {
    // Works on a copy, because the results overwrite pixels that later sums still need.
    for (int i = 0; i < count; ++i) line[size_t(i)] = first[i * step];
    const int width = 2 * radius + 1;
    int sum = 0;
    // The window of the first pixel, without its last one, which the loop adds.
    for (int i = 0; i < std::min(radius, count); ++i) sum += line[size_t(i)];
    for (int i = 0; i < count; ++i) {
        if (i + radius < count) sum += line[size_t(i + radius)];
        // With radius 1, i = 2 gains pixel 3 and loses pixel 0, so the sum covers 1 to 3.
        if (i - radius > 0) sum -= line[size_t(i - radius - 1)];
        // Also divides by the full width near the ends, so everything outside counts as
        // transparent.
        first[i * step] = static_cast<uint8_t>(sum / width);
    }
}

// Puts all layers into one texture, one below the other.
void TextPainter::PaintLayers(TextLayout& result, const PangoRectangle& ink, Vec2 bottomLeft) {
    using Kind = TextLayout::Layer::Kind;
    std::vector<Coverage> pictures;
    const auto add = [&](Kind kind, const Colour& colour, Coverage picture) {
        // Here y points upwards from the bottom left of the text. If that lies at pixel 28 and the
        // picture ends at 30, the area begins 2 pixels below it.
        const Rect area{(float(picture.i_x) - bottomLeft.x) / f_pixelsPerUnit,
                        (bottomLeft.y - float(picture.i_y + picture.i_height)) / f_pixelsPerUnit,
                        float(picture.i_width) / f_pixelsPerUnit, float(picture.i_height) / f_pixelsPerUnit};
        // Both lists grow together, as the loop below uses one index for both. This requires
        // l_layers to be empty at the start.
        result.l_layers.push_back({kind, colour, area, {}});
        pictures.push_back(std::move(picture));
    };
    if (m_style.m_effect != TextEffect::None) add(Kind::Effect, {}, PaintEffect(ink));
    add(Kind::Text, {}, PaintLetters(ink, nullptr));
    std::vector<Colour> done;
    for (const MarkedText::Run& run : m_text.l_runs) {
        // One layer holds all runs of a colour, so a repeated colour adds nothing.
        if (std::find(done.begin(), done.end(), run.m_colour) != done.end()) continue;
        done.push_back(run.m_colour);
        add(Kind::Coloured, run.m_colour, PaintLetters(ink, &run.m_colour));
    }
    if (!l_emojiAreas.empty()) add(Kind::Emojis, Colour{}, PaintEmojis(ink));

    int width = 0, height = 0;
    for (const Coverage& picture : pictures) {
        width = std::max(width, picture.i_width);
        height += picture.i_height;
    }
    Image image(width, height);
    int top = 0;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Coverage& picture = pictures[i];
        for (int y = 0; y < picture.i_height; ++y) picture.CopyRow(y, image.At(0, top + y));
        // Row 0 is the top of the image. A picture of 10 rows at top = 20 in a height of 40 has
        // its bottom at 0.75 and its top at 0.5.
        result.l_layers[i].m_uv = {0, float(top + picture.i_height) / float(height),
                                   float(picture.i_width) / float(width), float(top) / float(height)};
        top += picture.i_height;
    }
    result.SetPicture(std::move(image));
}

void TextPainter::MeasureCursor(TextLayout& result, float left) const {
    const std::string& text = m_text.s_text;
    // Includes the position behind the last character.
    for (size_t byte = 0; byte <= text.size(); ++byte) {
        // Skips the bytes that continue a UTF-8 character: "aé" gets positions at the bytes 0, 1
        // and 3.
        if (byte < text.size() && (static_cast<unsigned char>(text[byte]) & 0xC0) == 0x80) continue;
        PangoRectangle place;
        pango_layout_index_to_pos(m_layout, static_cast<int>(byte), &place);
        result.l_cursorPositions.push_back({byte, (float(place.x) / PANGO_SCALE - left) / f_pixelsPerUnit});
    }
}
