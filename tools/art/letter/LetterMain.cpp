// Renders the gull that delivers letters: `art_letter FOLDER` writes the atlas letter. It contains two flying poses and
// a standing one, with an envelope in its beak. One model unit is 10 screen units.

#include <fmt/format.h>

#include "tools/art/icons/IconKit.h"
#include "tools/art/kit/SdfShape.h"
#include "tools/art/picture/Atlas.h"

namespace {

// With 3 pixels to a screen unit, a picture of 200 units is 600 pixels wide.
constexpr int SHARPNESS = 3, PICTURE_SIDE = 200;
constexpr float SQRT_2 = 1.41421356f;
constexpr Paint feathers{0xFDFCF8}, grey{0xA9B9CC}, tips{0x3E4D68}, beak{0xF6A62B}, eye{0x2B3A5C};
constexpr Paint paper{0xFFF6E0}, fold{0xE3CF9F}, seal{0xE8523F};

// Hangs from the beak by its upper left corner.
void Envelope(Model& m, Vec3 held) {
    constexpr float WIDTH = 5.2f, HEIGHT = 3.5f;
    m.Within(Moved(held), [&] {
        m.Within(Leaning(-7), [&] {
            // Puts the held point 0.5 from the left edge and 0.3 below the top: 2.1 - 2.6 = -0.5
            // and -1.45 + 1.75 = 0.3.
            const Vec3 middle{WIDTH / 2 - 0.5f, 0, -HEIGHT / 2 + 0.3f};
            const auto flat = [&](const Model::Outline& outline, float near, Paint face) {
                const Vec3 at = middle + Vec3{0, near, 0};
                // Plate measures from the middle of the wall's width, so this short wall centres
                // the outline on `at`. Its height of 1 is not used there.
                m.Plate({at - Vec3{1, 0, 0}, at + Vec3{1, 0, 0}, 1}, outline, 0.3f, 0.08f, face, fold);
            };
            flat(RoundedRectangle(WIDTH, HEIGHT, 0.3f), 0, paper);
            // The darker flap lies 0.2 before the envelope, and a smaller one in the colour of the
            // paper 0.1 before that, so that a dark line remains along the fold.
            flat({{-2.4f, 1.6f}, {0, -0.6f}, {2.4f, 1.6f}}, -0.2f, fold);
            flat({{-2.05f, 1.6f}, {0, -0.25f}, {2.05f, 1.6f}}, -0.3f, paper);
            m.Ball(middle + Vec3{0, -0.6f, -0.3f}, 0.6f, seal, 1);
        });
    });
}

void Head(Model& m, Vec3 at) {
    // About 1.6 from the centre, which is the radius both poses give the head, so the eye is half
    // sunk. The glint in turn lies about 0.32 from the eye's centre, on its surface.
    m.Ball(at + Vec3{0.75f, -1.35f, 0.4f}, 0.32f, eye);
    m.Ball(at + Vec3{0.86f, -1.62f, 0.52f}, 0.1f, feathers);
    SdfShape(0.2f, 0.08f)
        .Curve({{at + Vec3{1.2f, -0.2f, 0}, 0.6f},
                {at + Vec3{2.6f, -0.3f, -0.1f}, 0.42f},
                {at + Vec3{3.3f, -0.4f, -0.6f}, 0.2f}})
        .AddTo(m, beak);
    Envelope(m, at + Vec3{3.0f, -0.9f, -0.5f});
}

// Grey, and dark where `isTip` is negative.
void Wing(Model& m, const SdfShape& wing, const SdfShape::Field& isTip) {
    // The wing is cut twice from copies, by the field and by its negation, so the two colours meet
    // where it is zero.
    SdfShape(wing).Intersect(isTip).AddTo(m, tips);
    SdfShape(wing).Intersect([&](Vec3 p) { return -isTip(p); }).AddTo(m, grey);
}

// LIFT is 1 for raised wings and -1 for lowered ones; it mirrors their heights and angles. As a
// template parameter it leaves a plain function that RenderPicture can take.
template <int LIFT>
void Flying(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        const Vec3 head{2.0f, 0, 1.4f};
        SdfShape(0.5f)
            .Curve({{{-8.2f, 0, -0.7f}, 0.35f},
                    {{-5.8f, 0, -0.7f}, 0.95f},
                    {{-3.2f, 0, -0.5f}, 1.9f},
                    {{-0.4f, 0, 0.1f}, 1.9f},
                    {head, 1.6f}})
            .AddTo(m, feathers);
        Head(m, head);
        for (const float side : {1.0f, -1.0f}) {
            // One wing is moved 0.9 along the body, so that the two do not line up.
            const float away = side * 1.3f, back = side > 0 ? 0.9f : 0;
            const auto at = [&](float x, float y, float z) { return Vec3{x + back, away + side * y, 0.1f + LIFT * z}; };
            const SdfShape wing = SdfShape(1.4f)
                                      .Ellipsoid(at(-1.6f, 0.2f, 2.0f), {1.6f, 0.5f, 2.7f}, LIFT * -14.0f)
                                      .Ellipsoid(at(-3.4f, 0.35f, 5.3f), {1.2f, 0.45f, 3.2f}, LIFT * -32.0f);
            // Negative beyond 6.1 in the direction of the lift, which makes the ends of the wings
            // dark.
            Wing(m, wing, [](Vec3 p) { return 6.1f - LIFT * p.z; });
        }
    });
}

void Standing(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        const Vec3 head{2.0f, 0, 4.0f};
        for (const float x : {-0.9f, 0.8f}) {
            // The legs end inside the body, which hides their tops.
            m.Beam({x, 0, -6.2f}, {x, 0, -2.6f}, 0.24f, beak, 10);
            SdfShape(0.2f, 0.08f).Ellipsoid({x + 0.5f, -0.3f, -6.35f}, {0.95f, 0.6f, 0.28f}).AddTo(m, beak);
        }
        SdfShape(0.5f)
            .Curve({{{-6.6f, 0, -3.6f}, 0.35f},
                    {{-4.6f, 0, -3.0f}, 0.9f},
                    {{-2.0f, 0, -1.9f}, 2.0f},
                    {{0.9f, 0, -0.6f}, 2.3f},
                    {{1.9f, 0, 2.0f}, 1.45f},
                    {head, 1.6f}})
            .AddTo(m, feathers);
        const SdfShape wing = SdfShape(0.8f)
                                  .Ellipsoid({-0.6f, -1.75f, -1.0f}, {2.5f, 0.6f, 1.45f}, -22)
                                  .Ellipsoid({-4.0f, -1.3f, -2.6f}, {3.2f, 0.45f, 0.75f}, -22);
        // Dark where x is below -4.3, at the rear end of the folded wing.
        Wing(m, wing, [](Vec3 p) { return p.x + 4.3f; });
        Head(m, head);
    });
}

Picture RenderPicture(void (*build)(Model&)) {
    Model model;
    build(model);
    const int side = PICTURE_SIDE * SHARPNESS;
    // 30 pixels per unit, divided by the root of 2, give a scale of about 21.2.
    const View view{.width = side,
                    .height = side,
                    .middle = {static_cast<float>(side) / 2, static_cast<float>(side) / 2},
                    .scale = 10 * SHARPNESS / SQRT_2,
                    .samples = 4,
                    .hasGround = false};
    return Render(model, view).day;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * SHARPNESS);
    atlas.Add("gull_up", RenderPicture(Flying<1>));
    atlas.Add("gull_down", RenderPicture(Flying<-1>));
    atlas.Add("gull_standing", RenderPicture(Standing));
    atlas.Write(arguments[1], "letter");
}
