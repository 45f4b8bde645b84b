/*
 * Recolours what a drawable shows by means of a 3D table. The lookup component holds the table,
 * the plane component passes it to the drawable's material each frame, and the view is a quad that
 * can display a picture. Because the table is fetched anew each frame, one replaced by Convert
 * takes effect without further calls.
 */
#include "game/themes/ColorCorrectionLookup.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ColorCorrectionLookup);
REGISTER_COMPONENT(ColorCorrectionLookup_Plane);
REGISTER_COMPONENT(LookupTableView);

void ColorCorrectionLookup::Convert(const Image& strip) {
    // A strip that cannot be converted leaves the previous table in place.
    if (auto converted = VolumeTexture::FromStrip("lookup", strip)) converted3DLut = std::move(converted);
}

void ColorCorrectionLookup_Plane::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lookup);
    FIELD(rend);
    FIELD(l_meshes);
    binder.Method("d_debug", this, &ColorCorrectionLookup_Plane::d_debug);
}

void ColorCorrectionLookup_Plane::OnFrame() {
    constexpr int FRONT_ORDER = 1000;
    static const std::string SCALE_UNIFORM = "_Scale", OFFSET_UNIFORM = "_Offset", COLOURS_UNIFORM = "_ClutTex";
    if (!rend || !lookup || !lookup->converted3DLut) return;
    // For a side of 16 the scale is 0.9375 and the offset 0.03125, so 0 maps to 0.03125 and 1 to
    // 0.96875, the centres of the first and last texel.
    const auto side = static_cast<float>(lookup->converted3DLut->Width());
    Material& material = rend->OwnMaterial();
    material.SetShader("colourLookup");
    material.SetFloat(SCALE_UNIFORM, (side - 1) / side);  // with the offset, maps 0..1 to the texel centres
    material.SetFloat(OFFSET_UNIFORM, 1 / (2 * side));
    material.SetTexture(COLOURS_UNIFORM, lookup->converted3DLut);
    rend->SetOrder(FRONT_ORDER);
}

void ColorCorrectionLookup_Plane::d_debug() {
    constexpr float HALF_SIZE = 5;
    for (const auto& mesh : l_meshes) {
        if (!mesh) continue;
        mesh->CreateMesh(HALF_SIZE, HALF_SIZE);
        mesh->Object().SetLocalEuler({0, 0, 90});
    }
}

void LookupTableView::CreateMesh(float width, float height) {
    v2_halfSize = {width, height};
    MarkChanged();
}

void LookupTableView::OnFill(Geometry& geometry) {
    constexpr float Z = 0.01f;
    // Without a positive size, nothing is drawn.
    if (v2_halfSize.x <= 0 || v2_halfSize.y <= 0) return;
    const auto [w, h] = v2_halfSize;
    const Colour colour = geometry.TintColour();
    if (!geometry.GetTexture()) geometry.SetTexture(Texture::White());
    // The first texture coordinate follows y and the second follows x, which turns the picture.
    geometry.AddQuad({Vec3{-w, -h, Z}, {w, -h, Z}, {w, h, Z}, {-w, h, Z}}, {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                     {colour, colour, colour, colour});
}
