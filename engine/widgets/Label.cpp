#include "engine/widgets/Label.h"

#include "engine/base/Enums.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LayoutList.h"

REGISTER_COMPONENT(Label);
REGISTER_COMPONENT(LocalizedLabel);

namespace {

constexpr int FRAMES_TO_SETTLE = 6;

// Fonts show the same Chinese character differently for each language that uses it. The table names languages in its
// own way.
void UpdateFontLanguage() {
    constexpr std::pair<std::string_view, const char*> LANGUAGE_CODES[] = {
        {"t.chinese", "zh-Hant"}, {"s.chinese", "zh-Hans"}, {"japanese", "ja"}, {"korean", "ko"}, {"thai", "th"}};
    const char* code = "en";
    for (const auto& [name, known] : LANGUAGE_CODES) {
        if (Texts::Language() == name) code = known;
    }
    TextLayout::SetLanguage(code);
}

template <class T>
void Change(Label& label, T TextStyle::* part, T value) {
    TextStyle style = label.Style();
    style.*part = value;
    label.SetStyle(style);
}

[[maybe_unused]] const bool b_isListening = (Texts::OnLanguageChanged.Add(UpdateFontLanguage), true);
[[maybe_unused]] const bool b_areLabelsLaidOut = (Layout::OnLabels.Add(LayoutList<Label>::UpdateAll), true);

}  // namespace

void Label::Bind(Binder& binder) {
    Widget::Bind(binder);
    binder.Field("text", s_text);
    binder.Field("size", m_style.f_size);
    binder.Field("weight", m_style.i_weight);
    binder.Field("align", m_style.m_align);
    binder.Field("overflow", m_style.m_overflow);
    binder.Field("mostLines", m_style.i_maxLines);
    binder.Field("letterSpacing", m_style.f_letterSpacing);
    binder.Field("lineSpacing", m_style.f_lineSpacing);
    binder.Field("hasMarkup", m_style.b_hasMarkup);
    binder.Field("effect", m_style.m_effect);
    binder.Field("effectSize", m_style.f_effectSize);
    binder.Field("effectColour", m_effectColour);
}

void Label::OnEnable() {
    Widget::OnEnable();
    LayoutList<Label>::Add(*this);
    i_settlingFrames = FRAMES_TO_SETTLE;
    if (i_languageVersion != TextLayout::LanguageVersion()) InvalidateLayout();
    if (Grows()) GrowToText();
}

void Label::OnDisable() {
    LayoutList<Label>::Remove(*this);
    Widget::OnDisable();
}

void Label::OnFieldsChanged() {
    InvalidateLayout();
    Widget::OnFieldsChanged();
    if (Grows() && IsActiveAndEnabled()) GrowToText();
}

// --- text

void Label::SetText(const std::string& text) {
    if (s_text == text) return;
    s_text = text;
    InvalidateLayout();
    if (Grows()) GrowToText();
}

void Label::SetStyle(const TextStyle& style) {
    if (m_style == style) return;
    m_style = style;
    InvalidateLayout();
    if (Grows()) GrowToText();
}

void Label::SetFontSize(float units) { Change(*this, &TextStyle::f_size, units); }
void Label::SetAlign(TextAlign align) { Change(*this, &TextStyle::m_align, align); }
void Label::SetOverflow(TextOverflow overflow) { Change(*this, &TextStyle::m_overflow, overflow); }
void Label::SetMaxLines(int lines) { Change(*this, &TextStyle::i_maxLines, lines); }
void Label::SetMarkup(bool on) { Change(*this, &TextStyle::b_hasMarkup, on); }

// --- layout

void Label::InvalidateLayout() {
    m_layout.reset();
    MarkChanged();
}

const TextLayout& Label::Layout() {
    if (m_layout) return *m_layout;
    if (f_pixelsPerUnit <= 0)
        f_pixelsPerUnit = m_scale.Update(ClampPixelsPerUnit(Widgets::PixelsPerUnit(Object())), FinalPixelsPerUnit());
    const Vec2 area{static_cast<float>(Width()), static_cast<float>(Height())};
    m_layout = TextLayout::Get(s_text, m_style, area, f_pixelsPerUnit);
    i_languageVersion = TextLayout::LanguageVersion();
    return *m_layout;
}

// The final scale of the label: while it pops up, its current scale is close to zero.
float Label::FinalPixelsPerUnit() const {
    constexpr float MIN_READABLE_SCALE = 0.2f;  // smaller text is unreadable
    float pixels = 0;
    for (const SceneObject* object = &Object(); object && pixels < MIN_READABLE_SCALE; object = object->Parent()) {
        pixels = Widgets::PixelsPerUnit(*object);
    }
    return ClampPixelsPerUnit(pixels);
}

// Limits text to the height of the screen: before a camera has its size, the scale could be huge.
float Label::ClampPixelsPerUnit(float pixelsPerUnit) const {
    return std::min(pixelsPerUnit, static_cast<float>(Screen::Height()) / std::max(m_style.f_size, 1.0f));
}

Vec2 Label::TextSize() { return Layout().Size(); }

int Label::LineCount() { return Layout().LineCount(); }

float Label::TextLeft() {
    constexpr EnumTable<TextAlign, float> LEFT_SPACE_SHARES{0, 0.5f, 1};
    const Rect area = Area();
    return area.x + (area.width - TextSize().x) * LEFT_SPACE_SHARES[m_style.m_align];
}

void Label::GrowToText() {
    const Vec2 size = TextSize();
    const auto up = [](float units) { return Maths::ToInt(std::ceil(units)); };
    b_isGrowing = true;
    SetSize(m_style.m_overflow == TextOverflow::GrowFreely ? up(size.x) : Width(), up(size.y));
    b_isGrowing = false;
}

void Label::OnSizeChanged() {
    if (b_isGrowing) return;  // the size comes from the text
    InvalidateLayout();
    if (Grows() && IsActiveAndEnabled()) GrowToText();
}

void Label::UpdateLayout() {
    if (i_languageVersion != TextLayout::LanguageVersion() && m_layout) {
        InvalidateLayout();
        if (Grows()) GrowToText();
    }
    const uint32_t place = Object().TransformVersion();
    if (i_lastTransformVersion != place || i_lastScreenHeight != Screen::Height()) i_settlingFrames = FRAMES_TO_SETTLE;
    if (i_settlingFrames == 0) return;
    --i_settlingFrames;
    i_lastTransformVersion = place;
    i_lastScreenHeight = Screen::Height();
    const float pixels = m_scale.Update(ClampPixelsPerUnit(Widgets::PixelsPerUnit(Object())), FinalPixelsPerUnit());
    if (f_pixelsPerUnit == pixels) return;
    f_pixelsPerUnit = pixels;
    InvalidateLayout();
    if (Grows()) GrowToText();
}

void Label::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    if (!s_text.empty()) Layout().AddTo(geometry, Area(), m_effectColour);
}

// --- localised labels

void LocalizedLabel::Bind(Binder& binder) {
    Label::Bind(binder);
    binder.Field("key", s_key);
}

void LocalizedLabel::OnEnable() {
    Texts::OnLanguageChanged.Add(this, &LocalizedLabel::Refresh);
    Refresh();
    Label::OnEnable();
}

void LocalizedLabel::OnDisable() {
    Label::OnDisable();
    Texts::OnLanguageChanged.Remove(this, &LocalizedLabel::Refresh);
}

void LocalizedLabel::OnFieldsChanged() {
    Label::OnFieldsChanged();
    Refresh();
}

void LocalizedLabel::SetKey(const std::string& key) {
    if (s_key == key) return;
    s_key = key;
    Refresh();
}

void LocalizedLabel::Refresh() {
    if (!s_key.empty()) SetText(Texts::Get(s_key));
}
