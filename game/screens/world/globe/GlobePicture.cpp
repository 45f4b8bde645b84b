#include "game/screens/world/globe/GlobePicture.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GlobeSimulator.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(GlobePicture);

namespace {

constexpr float MAP_MARGIN = 8;  // margin of the maps beyond the screen's edges

// Between phone and landscape windows the globe fills the width, behind the buttons.
GlobePicture::Offsets BehindButtons(float aspect) {
    constexpr float SMALL_UNTIL = 2 / 3.0f, LARGE_FROM = 0.9f;  // width divided by height
    const float growth = Maths::Clamp01((aspect - SMALL_UNTIL) / (LARGE_FROM - SMALL_UNTIL));
    const auto grow = [growth](int units) { return Maths::RoundToInt(growth * static_cast<float>(units)); };
    return {.i_bottom = 174 - grow(474), .i_top = -12 + grow(182), .i_behind = grow(310)};
}

std::vector<GlobePicture*>& ShownGlobes() {
    static auto* pictures = new std::vector<GlobePicture*>();
    return *pictures;
}

}  // namespace

GlobePicture::Offsets GlobePicture::TitleOffsets(const SceneObject& area) {
    const float aspect = Screen::Aspect();
    if (WhenWide::IsWide(area)) {  // there are buttons on both sides of it
        const int beyond = std::clamp(static_cast<int>(1350 * aspect) - 1550, -290, 230);
        return {-beyond - 20, beyond - 20, -215};
    }
    if (aspect > 0.55f) return BehindButtons(aspect);
    if (aspect > 0.46f && aspect < 0.5f) return {321, -155};
    return {258, -96};
}

float GlobePicture::Overhang(SceneObject& area) {
    return std::max(float(Screen::Width() - Screen::Height()), 0.0f) / 2 / Widgets::PixelsPerUnit(area);
}

void GlobePicture::PlaceOnTitle(Widget& widget, SceneObject& area) {
    const Offsets title = TitleOffsets(area);
    widget.SetAspectRule(AspectRule::ByHeight);
    widget.AnchorTo(area, float(title.i_side), float(title.i_side), float(title.i_bottom), float(title.i_top));
}

void GlobePicture::PlaceOverAll(Widget& widget, SceneObject& area) {
    const float beyond = MAP_MARGIN + Overhang(area);
    widget.SetAspectRule(AspectRule::ByHeight);
    widget.AnchorTo(area, 0, 0, -beyond, beyond);
}

void GlobePicture::OnEnable() {
    m_widget = Object().Get<TextureWidget>();
    if (!m_widget) return;
    if (GlobeSimulator::Instance && GlobeSimulator::Instance->HasPicture()) f_opacity = 1;
    m_widget->SetAlpha(f_opacity);
    // Done just before drawing, because the globe may get another texture in this frame.
    m_widget->OnWillDraw.Add(this, &GlobePicture::Show);
    ShownGlobes().push_back(this);
}

void GlobePicture::OnDisable() {
    if (m_widget) m_widget->OnWillDraw.Remove(this);
    std::erase(ShownGlobes(), this);
}

void GlobePicture::OnLateFrame() {
    GlobeSimulator* globe = GlobeSimulator::Instance;
    if (!m_widget || !globe) return;
    const bool isCovered = IsCovered();
    if (!isCovered) globe->RequestSize(float(m_widget->Height()) * Widgets::PixelsPerUnit(Object()));
    if (f_opacity < 1 && globe->HasPicture())
        f_opacity = f_fadeSeconds > 0 ? std::min(f_opacity + Clock::FrameTime() / f_fadeSeconds, 1.0f) : 1;
    m_widget->SetAlpha(isCovered ? 0 : f_opacity);
}

void GlobePicture::Show() {
    GlobeSimulator* globe = GlobeSimulator::Instance;
    if (!globe) return;
    m_widget->SetTexture(globe->Picture());
    const float alpha = m_widget->FinalAlpha();
    if (alpha > 0 && alpha < 1) globe->RequestTexture();
}

bool GlobePicture::IsCovered() const {
    for (const GlobePicture* other : ShownGlobes()) {
        if (other == this || !other->m_widget || other->m_widget->FinalAlpha() < 1) continue;
        if (other->m_widget->IsInFrontOf(*m_widget)) return true;
    }
    return false;
}

void GlobePicture::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("fadeSeconds", f_fadeSeconds);
}
