#include "engine/draw/Fonts.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

namespace Fonts {
namespace {

constexpr const char* FILES[] = {
    "/usr/share/fonts/truetype/manrope/Manrope-ExtraBold.ttf",
    "/usr/share/fonts/truetype/manrope/Manrope-Bold.ttf",
    "/usr/share/fonts/truetype/manrope/Manrope-SemiBold.ttf",
    "/usr/share/fonts/truetype/manrope/Manrope-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansThaiUI-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansThaiUI-Regular.ttf",
};
constexpr const char* EAST_ASIAN_FILE = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";

// A set of fonts with its text layout context.
struct FontSet {
    FcConfig* m_config = nullptr;
    PangoFontMap* m_map = nullptr;
    PangoContext* m_context = nullptr;
};
FontSet m_ownFonts;     // only the game's fonts
FontSet m_systemFonts;  // also the system's fonts
FcCharSet* m_ownLetters = nullptr;
bool b_hasEastAsian = false;
std::string s_language = "en";
std::string s_families;

void AddFile(const FontSet& fonts, const char* file) {
    Ensure(FcConfigAppFontAddFile(fonts.m_config, reinterpret_cast<const FcChar8*>(file)), "draw: font '{}' not found",
           file);
}

// All files come first: Pango searches the fonts on threads of its own, so a set in use must never change.
void Open(FontSet& fonts, FcConfig* config, bool hasEastAsian) {
    fonts.m_config = config;
    for (const char* file : FILES) AddFile(fonts, file);
    if (hasEastAsian) AddFile(fonts, EAST_ASIAN_FILE);
    fonts.m_map = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(fonts.m_map), config);
    fonts.m_context = pango_font_map_create_context(fonts.m_map);
    pango_context_set_round_glyph_positions(fonts.m_context, FALSE);  // equal letter spacing at every size

    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(fonts.m_context, options);
    cairo_font_options_destroy(options);
}

void CollectOwnLetters() {
    if (m_ownLetters) FcCharSetDestroy(m_ownLetters);
    m_ownLetters = FcCharSetCreate();
    const FcFontSet* fonts = FcConfigGetFonts(m_ownFonts.m_config, FcSetApplication);
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcCharSet* letters = nullptr;
        if (FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &letters) == FcResultMatch) {
            FcCharSetMerge(m_ownLetters, letters, nullptr);
        }
    }
}

// Control characters that need no glyph: joiners, direction marks, variation selectors, tags.
bool IsInvisible(char32_t letter) {
    return letter < 0x20 || (letter >= 0x200B && letter <= 0x200F) || (letter >= 0x2028 && letter <= 0x202E) ||
           (letter >= 0x2060 && letter <= 0x206F) || (letter >= 0xFE00 && letter <= 0xFE0F) || letter == 0xFEFF ||
           letter >= 0xE0000;
}

bool OwnFontsCover(std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        const char32_t letter = Utf8::Next(text, i);
        if (letter >= 0x80 && !IsInvisible(letter) && !FcCharSetHasChar(m_ownLetters, letter)) return false;
    }
    return true;
}

bool HasEastAsian(std::string_view text) {
    for (size_t i = 0; i + 2 < text.size(); ++i) {
        const auto first = static_cast<unsigned char>(text[i]), second = static_cast<unsigned char>(text[i + 1]);
        // First bytes of U+1100..11FF, U+2E80..DFFF, U+F900..FAFF, U+FE30..FFFF and everything above U+20000.
        if (first == 0xE1 && second >= 0x84 && second < 0x88) return true;
        if ((first == 0xE2 && second >= 0xBA) || (first >= 0xE3 && first < 0xEE)) return true;
        if (first == 0xEF && second >= 0xA4) return true;
        if (first == 0xF0 && second >= 0xA0) return true;
    }
    return false;
}

const char* EastAsianFace() {
    if (s_language.starts_with("ja")) return "Noto Sans CJK JP";
    if (s_language.starts_with("ko")) return "Noto Sans CJK KR";
    const bool isTraditional = s_language.find("Hant") != std::string::npos ||
                               s_language.find("TW") != std::string::npos || s_language.find("HK") != std::string::npos;
    return isTraditional ? "Noto Sans CJK TC" : "Noto Sans CJK SC";
}

}  // namespace

PangoContext* ContextFor(std::string_view text) {
    const bool needsEastAsian = !b_hasEastAsian && HasEastAsian(text);
    if (!m_ownFonts.m_context || needsEastAsian) {  // the former set stays: threads may still be searching it
        b_hasEastAsian |= needsEastAsian;
        Open(m_ownFonts, FcConfigCreate(), b_hasEastAsian);
        CollectOwnLetters();
    }
    FontSet& fonts = OwnFontsCover(text) ? m_ownFonts : m_systemFonts;
    if (!fonts.m_context) Open(fonts, FcInitLoadConfigAndFonts(), true);
    pango_context_set_language(fonts.m_context, pango_language_from_string(s_language.c_str()));
    return fonts.m_context;
}

const std::string& Families() {
    if (s_families.empty()) s_families = fmt::format("Manrope,Noto Sans Thai UI,{}", EastAsianFace());
    return s_families;
}

void SetLanguage(const std::string& language) {
    s_language = language;
    s_families.clear();
}

const std::string& Language() { return s_language; }

}  // namespace Fonts
