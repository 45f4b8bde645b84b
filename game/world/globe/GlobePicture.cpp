#include "game/world/globe/GlobePicture.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/world/globe/GlobeSimulator.h"

REGISTER_COMPONENT(GlobePicture);

void GlobePicture::OnEnable() {
    m_widget = Object().Get<TextureWidget>();
    if (!m_widget) return;
    if (f_faded < 1) m_widget->SetAlpha(f_faded);
    // As late as can be: the globe may have got another texture in this frame.
    m_widget->OnWillDraw.Add(this, &GlobePicture::Show);
}

void GlobePicture::OnDisable() {
    if (m_widget) m_widget->OnWillDraw.Remove(this);
}

void GlobePicture::OnLateFrame() {
    GlobeSimulator* globe = GlobeSimulator::Instance;
    if (!m_widget || !globe) return;
    globe->Want(float(std::max(m_widget->Width(), m_widget->Height())) * Widgets::PixelsPerUnit(Object()));
    if (f_faded >= 1 || !globe->HasPicture()) return;
    f_faded = f_fadeSeconds > 0 ? std::min(f_faded + Clock::FrameTime() / f_fadeSeconds, 1.0f) : 1;
    m_widget->SetAlpha(f_faded);
}

void GlobePicture::Show() {
    if (GlobeSimulator::Instance) m_widget->SetTexture(GlobeSimulator::Instance->Picture());
}

void GlobePicture::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("fadeSeconds", f_fadeSeconds);
}
