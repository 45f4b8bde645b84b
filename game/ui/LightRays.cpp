#include "game/ui/LightRays.h"

REGISTER_COMPONENT(LightRays);

void LightRays::OnCreate() {
    static const auto material = std::make_shared<Material>("lightRays");
    SetSharedMaterial(material);
}

void LightRays::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    geometry.SetTexture(Texture::White());
    geometry.AddQuad(Area(), {});
}
