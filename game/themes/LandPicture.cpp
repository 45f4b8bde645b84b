#include "game/themes/LandPicture.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/themes/Landscape.h"

REGISTER_COMPONENT(LandPicture);

void LandPicture::Bind(Binder& binder) {
    MiddleGroundView::Bind(binder);
    FIELD(sprite);
    FIELD(f_haze);
    FIELD(f_pixel);
    FIELD(picture);
    FIELD(lights);
}

void LandPicture::OnCreate() {
    m_landscape = Object().GetInParents<Landscape>();
    if (!m_landscape) return;
    sky = m_landscape->sky;
    uit_middleGround = picture.Get();
    if (picture && !sprite.empty()) ShowSprite();
    OnFrame();
}

void LandPicture::ShowSprite() {
    picture->SetSprite(m_landscape->atlas, sprite);
    const Vec2 size = picture->NaturalSize() * f_pixel;
    if (f_pixel > 0) picture->SetSize(Maths::RoundToInt(size.x), Maths::RoundToInt(size.y));
    const std::string shining = sprite + "_lights";
    if (!lights || !Atlas::FindSprite(m_landscape->atlas + "/" + shining)) return;
    lights->SetSprite(m_landscape->atlas, shining);
    lights->SetSize(picture->Width(), picture->Height());
    lights->SetStyle(picture->Style());
    lights->SetOrder(picture->Order());  // added later, and therefore in front
}

void LandPicture::OnFrame() {
    constexpr float HAZE_DIMMING = 0.6f;  // lights are visible from further away than colours
    MiddleGroundView::OnFrame();
    if (!m_landscape) return;
    if (picture && f_haze > 0) picture->SetBlendColour(m_landscape->Haze().WithAlpha(f_haze));
    if (lights) lights->SetAlpha(m_landscape->Lights() * (1 - HAZE_DIMMING * f_haze));
}
