// Presents, closed and opened.
#include "tools/art/icons/IconKit.h"

namespace {

const Block inner = Centred(6.0, 6.0, 4.2, {5, 5, -3.6});

}  // namespace

void GiftBox(Model& m, const GiftPaint& paint) {
    const Block box = m.Box(inner, {paint.paper}, 0.15);
    for (const Wall& wall : {box.Left(), box.Right()}) m.Panel(wall.Span(2.3, 3.7), 0.12, {paint.ribbon});
}

void GiftInside(Model& m, const GiftPaint& paint) { m.Box(inner.Above(0.06, -0.45), {paint.inside}, 0.02); }

void GiftCover(Model& m, const GiftPaint& paint) {
    const Paint ribbon{paint.ribbon}, edge{paint.edge};
    const Block lid = m.Box(inner.Above(1.3, 0.35), {paint.lid}, 0.2);
    m.Box({4.3, lid.y - 0.1f, lid.z - 0.05f, 1.4, lid.depth + 0.2f, 1.45}, ribbon, 0.15);
    m.Box({lid.x - 0.1f, 4.3, lid.z - 0.05f, lid.width + 0.2f, 1.4, 1.45}, ribbon, 0.15);
    m.Within(FacingCamera(0, 0), [&] {  // the bow
        for (const float side : {-1.0f, 1.0f}) {
            Model::Outline loop = Placed(RoundedRectangle(3.1, 1.7, 0.8), side * 28, {side * 1.55f, 3.6});
            m.Plate({{-1, 0.5, 0}, {1, 0.5, 0}, 1}, loop, 1.0, 0.35, ribbon, edge);
        }
        m.Ball({0, -0.5, 3.0}, 0.8, ribbon);
    });
}
