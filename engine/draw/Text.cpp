#include "engine/draw/Text.h"

#include "engine/base/Enums.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/TextPainter.h"

#include <unordered_map>

namespace {

uint32_t i_languageVersion = 1;

struct Key {
    std::string s_text;
    TextStyle m_style;
    Vec2 v2_area;
    float f_pixelsPerUnit = 1;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        const auto mix = [](size_t seed, float value) { return seed * 31 + std::hash<float>()(value); };
        return mix(mix(mix(std::hash<std::string>()(key.s_text), key.m_style.f_size), key.v2_area.x),
                   key.f_pixelsPerUnit);
    }
};
using Layouts = std::unordered_map<Key, std::weak_ptr<const TextLayout>, KeyHash>;
Layouts& Shared() {
    static auto* layouts = new Layouts();
    return *layouts;
}

// Removes expired layouts from the cache. Rarely does anything, so the cost per frame is negligible.
void RemoveExpired() {
    static size_t limit = 256;
    if (Shared().size() < limit) return;
    std::erase_if(Shared(), [](const auto& entry) { return entry.second.expired(); });
    limit = std::max<size_t>(256, Shared().size() * 2);
}

}  // namespace

std::shared_ptr<const TextLayout> TextLayout::Get(const std::string& text, const TextStyle& style, Vec2 area,
                                                  float pixelsPerUnit) {
    // Ignore the parts of the area that don't limit the text, so that more labels share a layout.
    if (style.m_overflow == TextOverflow::GrowFreely) area = {};
    if (style.m_overflow == TextOverflow::GrowHeight) area.y = 0;
    RemoveExpired();
    std::weak_ptr<const TextLayout>& shared = Shared()[{text, style, area, pixelsPerUnit}];
    if (std::shared_ptr<const TextLayout> known = shared.lock()) return known;
    const std::shared_ptr<TextLayout> made(new TextLayout());
    if (pixelsPerUnit > 0) TextPainter(text, style, area, pixelsPerUnit).Paint(*made);
    shared = made;
    return made;
}

TextLayout::~TextLayout() = default;

void TextLayout::SetPicture(Image image) {
    const int width = image.Width(), height = image.Height();
    auto kept = std::make_shared<const Image>(std::move(image));
    m_texture = std::make_shared<Texture>(
        "text", width, height, [kept] { return *kept; }, Texture::Options{.b_hasMips = false});
}

// Returns the text's bottom left: horizontally aligned, vertically centred.
Vec2 TextLayout::CornerIn(const Rect& area) const {
    constexpr EnumTable<TextAlign, float> LEFT_SPACE_SHARES{0, 0.5f, 1};
    return {area.x + (area.width - v2_size.x) * LEFT_SPACE_SHARES[m_align], area.y + (area.height - v2_size.y) / 2};
}

Rect TextLayout::GlyphBounds(const Rect& area) const {
    const Vec2 corner = CornerIn(area);
    for (const Layer& layer : l_layers) {
        if (layer.m_kind != Layer::Kind::Text) continue;
        return {corner.x + layer.m_area.x, corner.y + layer.m_area.y, layer.m_area.width, layer.m_area.height};
    }
    return {corner.x, corner.y, 0, 0};
}

void TextLayout::AddTo(Geometry& geometry, const Rect& area, Colour effect) const {
    if (l_layers.empty()) return;
    geometry.SetTexture(m_texture);
    const Vec2 corner = CornerIn(area);
    for (const Layer& layer : l_layers) {
        const Rect place{corner.x + layer.m_area.x, corner.y + layer.m_area.y, layer.m_area.width, layer.m_area.height};
        switch (layer.m_kind) {
            case Layer::Kind::Effect: geometry.AddQuad(place, layer.m_uv, effect); break;
            case Layer::Kind::Text: geometry.AddQuad(place, layer.m_uv); break;
            case Layer::Kind::Coloured:
            case Layer::Kind::Emojis: geometry.AddQuad(place, layer.m_uv, layer.m_colour); break;
        }
    }
}

float TextLayout::XAt(size_t byte) const {
    float x = 0;
    for (const auto& [begin, place] : l_cursorPositions) {
        if (begin > byte) break;
        x = place;
    }
    return x;
}

size_t TextLayout::ByteAt(float x) const {
    size_t nearest = 0;
    float distance = std::numeric_limits<float>::max();
    for (const auto& [begin, place] : l_cursorPositions) {
        if (std::abs(place - x) >= distance) continue;
        distance = std::abs(place - x);
        nearest = begin;
    }
    return nearest;
}

void TextLayout::SetLanguage(const std::string& language) {
    if (Fonts::Language() == language) return;
    Fonts::SetLanguage(language);
    Shared().clear();
    ++i_languageVersion;
}

uint32_t TextLayout::LanguageVersion() { return i_languageVersion; }

float RestingScale::Update(float pixelsPerUnit, float expected) {
    constexpr int STILL_FRAMES = 3;
    if (f_current <= 0) f_current = expected > 0 ? expected : pixelsPerUnit;
    i_stableFrames = std::abs(pixelsPerUnit - f_lastScale) <= 0.001f * pixelsPerUnit ? i_stableFrames + 1 : 0;
    f_lastScale = pixelsPerUnit;
    const bool isHidden = pixelsPerUnit < 0.05f * expected;  // scaled to almost zero
    if (i_stableFrames >= STILL_FRAMES && !isHidden && std::abs(f_current - f_lastScale) > 0.005f * f_lastScale)
        f_current = f_lastScale;
    return f_current;
}
