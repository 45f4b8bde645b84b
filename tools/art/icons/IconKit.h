#pragma once

#include "tools/art/caster/Caster.h"
#include "tools/art/kit/Model.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/picture/Picture.h"

#include <array>
#include <functional>
#include <vector>

// Shared parts of the icons.

inline constexpr Paint white{0xFBF7EF}, gold{0xFFCB3D}, darkGold{0xF0A020}, red{0xF0523F}, wood{0xC98A4B};
inline constexpr Paint steel = Metal(0x8FA2B8);

// Flat shapes are attached to this wall: (0, 0) is the centre of the icon, which extends from -5 to 5.
inline const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};

// Slightly rotated and tilted, so that the thickness is visible.
inline void Facing(Model& m, const std::function<void()>& build) { m.Within(FacingCamera(18, 10), build); }

// Tilted to the left.
inline Frame Leaning(float degrees) {
    const float angle = degrees / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    return {{}, {c, 0, s}, {0, 1, 0}, {-s, 0, c}};
}

inline void Shape(Model& m, const Model::Outline& outline, Paint face, Paint edge, float thickness = 1.7f,
                  float bevel = 0.45f) {
    m.Plate(front, outline, thickness, bevel, face, edge);
}

// Arrow from `tail` to `tip` along the x axis.
inline Model::Outline Arrow(float tail, float tip, float width, float head) {
    const float neck = tip - head;
    return {{tail, -width}, {neck, -width}, {neck, -head}, {tip, 0}, {neck, head}, {neck, width}, {tail, width}};
}

// Scales the picture to fit into this size, centred.
Picture ScaledToFit(const Picture& picture, int width, int height);

// --- Goods.cpp
void Gem(Model& m);
void DoubleGem(Model& m);
Model::Outline HeartShape();
void Heart(Model& m);
void EmptyHeart(Model& m);
void BrokenHeart(Model& m);
void LeftHeartHalf(Model& m);  // the two halves of a broken heart, still side by side
void RightHeartHalf(Model& m);
void Ticket(Model& m);
void Rewind(Model& m);
void Hammer(Model& m);
void Broom(Model& m);
void Upgrade(Model& m);
void Swap(Model& m);
void Dice(Model& m);

// A picture and its names in an atlas.
struct NamedIcon {
    const char* name;
    void (*build)(Model&);
    std::vector<const char*> otherNames = {};
    int size = 256;
};
// Tools, with the names that buttons, prizes and stages use.
extern const std::array<NamedIcon, 6> toolIcons;

// --- Gifts.cpp
struct GiftPaint {
    unsigned paper, lid, ribbon, edge, inside;
};
inline constexpr GiftPaint red_gift{0xF2663B, 0xFF7D52, 0xFFD35C, 0xF0A020, 0x8E2F1C};
inline constexpr GiftPaint white_gift{0xF3F1EC, 0xFFFDF8, 0xF0523F, 0xC93E2E, 0x8F8A86};
inline constexpr GiftPaint golden_gift{0xF7B52E, 0xFFCF52, 0x5B8DEF, 0x3E6FCF, 0x9A5E10};

void GiftBox(Model& m, const GiftPaint& paint);
void GiftInside(Model& m, const GiftPaint& paint);
void GiftCover(Model& m, const GiftPaint& paint);

template <GiftPaint PAINT>
void Gift(Model& m) {
    GiftBox(m, PAINT);
    GiftCover(m, PAINT);
}
template <GiftPaint PAINT>
void OpenGift(Model& m) {
    GiftBox(m, PAINT);
    GiftInside(m, PAINT);
}
template <GiftPaint PAINT>
void GiftLid(Model& m) {
    GiftCover(m, PAINT);
}

// --- BuildingIcons.cpp
void Crate(Model& m);
void StopWatch(Model& m);
