#include "game/screens/matches/LivingFigure.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "game/model/shell/ResourceController.h"

REGISTER_COMPONENT(LivingFigure);
REGISTER_COMPONENT(FigureLayer);

namespace {

constexpr float BREATH_SECONDS = 3.2f;
constexpr float BREATH_STRETCH = 0.015f, BREATH_NARROWING = 0.014f;  // maximum stretch of the body while breathing
constexpr float HEAD_SWAY = 2.6f, HAND_SWAY = 5, BACK_SWAY = 4;      // maximum sway, in degrees
constexpr float BLINK_SECONDS = 0.12f;                               // duration of a blink, in seconds
constexpr float HOP_SECONDS = 0.42f, HOP_HEIGHT = 46;                // duration in seconds, height in units

float Swing(float breaths) { return std::sin(breaths * 2 * Maths::PI); }

Vec2 RotationOffset(Vec2 place, Vec2 around, float degrees) {
    const Vec2 reach = place - around;
    return Vec2{-reach.y, reach.x} * (degrees * Maths::RADIANS_PER_DEGREE);
}

Rect RectOf(const std::vector<float>& place) {
    return place.size() == 4 ? Rect{place[0], place[1], place[2], place[3]} : Rect{};
}

}  // namespace

void FigureRig::Bind(Binder& binder) {
    FIELD(neck);
    FIELD(hand);
    FIELD(back);
    FIELD(ofHead);
    FIELD(ofHand);
    FIELD(ofBack);
    FIELD(shadow);
    FIELD(eyes);
    FIELD(glow);
}

void LivingFigure::Bind(Binder& binder) {
    TextureWidget::Bind(binder);
    FIELD(tex_shadow);
    FIELD(tex_eyes);
    FIELD(tex_glow);
    binder.Field("step", f_step);
    binder.Method("Hop", this, &LivingFigure::Hop);
}

void LivingFigure::OnEnable() {
    TextureWidget::OnEnable();
    f_sinceHop = HOP_SECONDS;
    OnFrame();  // for the picture of this frame
}

void LivingFigure::Hop() {
    if (f_sinceHop >= HOP_SECONDS) f_sinceHop = 0;
}

// --- animation

void LivingFigure::OnFrame() {
    const float seconds = Clock::UnscaledFrameTime();  // menus stay animated while the game is paused
    f_untilChange = std::max(0.0f, f_untilChange - seconds);
    if (IsChanging() && f_untilChange == 0 && GetTexture() && GetTexture()->IsRead()) ApplyTexture();
    if (m_rig.ofHead.empty()) return;

    f_time += seconds;
    f_sinceHop = std::min(f_sinceHop + seconds, HOP_SECONDS);
    f_untilBlink -= seconds;
    if (f_untilBlink < -BLINK_SECONDS) f_untilBlink = Random::Effects().Float(3, 6);
    f_sincePose += seconds;
    if (f_sincePose < f_step && f_sinceHop >= HOP_SECONDS) return;
    f_sincePose = 0;
    Pose();
    MarkChanged();
    const auto follow = [](const Ref<TextureWidget>& layer, float alpha) {
        if (!layer) return;
        layer->SetAlpha(alpha);
        if (alpha > 0) static_cast<FigureLayer&>(*layer).Follow();
    };
    follow(tex_eyes, f_untilBlink <= 0 || f_sinceHop < HOP_SECONDS ? 1.0f : 0.0f);
    follow(tex_glow, m_rig.glow[2] > 0 ? 0.55f + 0.2f * Swing(f_time * 0.9f) + 0.15f * Swing(f_time * 3.7f) : 0);
}

void LivingFigure::ApplyTexture() {
    m_shownTexture = GetTexture();
    m_rig = {};
    f_sincePose = f_step;
    const std::string& name = m_shownTexture->Name();
    if (const auto text = name.starts_with("characters/") ? Resources::Load<std::string>(name) : nullptr)
        Json::Read(*text, m_rig);
    const size_t corners = l_corners.size();
    const bool isWhole = m_rig.ofHead.size() == corners && m_rig.ofHand.size() == corners &&
                         m_rig.ofBack.size() == corners && m_rig.glow.size() == 4;
    if (!isWhole) m_rig = {};

    const std::string picture = name.substr(name.find('/') + 1);
    ShowLayer(tex_shadow, (picture + "_shadow").c_str(), m_rig.shadow);
    ShowLayer(tex_eyes, (picture + "_eyes").c_str(), m_rig.eyes);
    ShowLayer(tex_glow, (picture + "_glow").c_str(), m_rig.glow);
    if (tex_shadow) {
        const Rect place = RectOf(m_rig.shadow);
        tex_shadow->SetSize(Maths::RoundToInt(place.width), Maths::RoundToInt(place.height));
        tex_shadow->Object().SetLocalPosition(place.Centre() - FOOT);
    }
    MarkChanged();
}

void LivingFigure::ShowLayer(const Ref<TextureWidget>& layer, const char* name, const std::vector<float>& place) const {
    if (!layer) return;
    const Rect area = RectOf(place);
    layer->SetEnabled(area.width > 0);
    if (area.width > 0) layer->SetTexture(ResourceController::Instance->GetCharPicture(name));
    if (auto* bent = dynamic_cast<FigureLayer*>(layer.Get())) bent->m_figureArea = area;
}

void LivingFigure::Pose() {
    const float breaths = f_time / BREATH_SECONDS;
    const float breath = Swing(breaths), head = Swing(breaths - 0.12f), back = Swing(2 * breaths - 0.2f);
    const float hop = f_sinceHop / HOP_SECONDS;
    const float air = 4 * hop * (1 - hop) * HOP_HEIGHT, squash = hop < 1 ? 0.06f * Swing(hop) : 0;
    for (size_t i = 0; i < l_corners.size(); ++i) {
        const Vec2 place{float(i % (COLUMNS + 1)) * WIDTH / COLUMNS, HEIGHT - float(i / (COLUMNS + 1)) * HEIGHT / ROWS};
        const Vec2 fromFoot = place - FOOT;
        Vec2 bent = place;
        bent += RotationOffset(place, m_rig.neck, HEAD_SWAY * head * m_rig.ofHead[i]);
        bent += RotationOffset(place, m_rig.hand, HAND_SWAY * breath * m_rig.ofHand[i]);
        bent += RotationOffset(place, m_rig.back, BACK_SWAY * back * m_rig.ofBack[i]);
        bent.y += std::max(0.0f, fromFoot.y) * (BREATH_STRETCH * breath + squash) + air;
        bent.x -= fromFoot.x * (BREATH_NARROWING * breath * (1 - m_rig.ofHead[i]) + squash);
        l_corners[i] = bent;
    }
}

// --- geometry

Vec2 LivingFigure::Deform(Vec2 place) const {
    const float x = std::clamp(place.x / WIDTH * COLUMNS, 0.0f, COLUMNS - 0.001f);
    const float y = std::clamp((HEIGHT - place.y) / HEIGHT * ROWS, 0.0f, ROWS - 0.001f);
    const size_t first = static_cast<size_t>(y) * (COLUMNS + 1) + static_cast<size_t>(x);
    const float right = x - std::floor(x), down = y - std::floor(y);
    return Maths::LerpUnclamped(
        Maths::LerpUnclamped(l_corners[first], l_corners[first + 1], right),
        Maths::LerpUnclamped(l_corners[first + COLUMNS + 1], l_corners[first + COLUMNS + 2], right), down);
}

// Splits the quad along the grid of the figure, so that it deforms exactly like the picture below it.
void LivingFigure::AddDeformed(Geometry& geometry, const TexturePtr& texture, const Rect& place) const {
    if (m_rig.ofHead.empty() || !texture || place.width <= 0) return;
    geometry.SetTexture(texture);
    const Rect area = Area();
    const std::array<Colour, 4> colours{geometry.TintColour(), geometry.TintColour(), geometry.TintColour(),
                                        geometry.TintColour()};
    constexpr float FIELD_WIDTH = WIDTH / COLUMNS, FIELD_HEIGHT = HEIGHT / ROWS;
    const auto corner = [&](float x, float y) {
        const Vec2 bent = Deform({x, y});
        return Vec3{area.x + bent.x / WIDTH * area.width, area.y + bent.y / HEIGHT * area.height};
    };
    const auto uv = [&](float x, float y) {
        return Vec2{(x - place.x) / place.width, (place.Top() - y) / place.height};
    };
    for (float bottom = place.y; bottom < place.Top() - 0.01f;) {
        const float top = std::min(place.Top(), (std::floor(bottom / FIELD_HEIGHT + 0.001f) + 1) * FIELD_HEIGHT);
        for (float left = place.x; left < place.Right() - 0.01f;) {
            const float right = std::min(place.Right(), (std::floor(left / FIELD_WIDTH + 0.001f) + 1) * FIELD_WIDTH);
            geometry.AddQuad({corner(left, bottom), corner(right, bottom), corner(right, top), corner(left, top)},
                             {uv(left, bottom), uv(right, bottom), uv(right, top), uv(left, top)}, colours);
            left = right;
        }
        bottom = top;
    }
}

void LivingFigure::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    AddDeformed(geometry, m_shownTexture, {0, 0, WIDTH, HEIGHT});
}

void FigureLayer::Bind(Binder& binder) {
    TextureWidget::Bind(binder);
    FIELD(figure);
}

void FigureLayer::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    if (figure) figure->AddDeformed(geometry, GetTexture(), m_figureArea);
}
