#include "game/themes/ColorCorrectionLookup.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(ColorCorrectionLookup);
REGISTER_COMPONENT(ColorCorrectionLookup_Plane);

void ColorCorrectionLookup::Convert(const Image& strip) {
    if (auto converted = VolumeTexture::FromStrip("lookup", strip)) converted3DLut = std::move(converted);
}

void ColorCorrectionLookup_Plane::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lookup);
    FIELD(rend);
}

void ColorCorrectionLookup_Plane::OnFrame() {
    constexpr int IN_FRONT = 1000;
    static const std::string SCALE = "_Scale", OFFSET = "_Offset", COLOURS = "_ClutTex";
    if (!rend || !lookup || !lookup->converted3DLut) return;
    const auto side = static_cast<float>(lookup->converted3DLut->Width());
    Material& material = rend->OwnMaterial();
    material.SetShader("colourLookup");
    material.SetFloat(SCALE, (side - 1) / side);  // from the middle of the first pixel to that of the last
    material.SetFloat(OFFSET, 1 / (2 * side));
    material.SetTexture(COLOURS, lookup->converted3DLut);
    rend->SetOrder(IN_FRONT);
}
