/*
 * Turns a height function into a smooth ground mesh, row by row, keeping only the previous and the
 * current row of points and normals.
 */
#include "tools/art/kit/Model.h"

void Model::Terrain(const Area& area, float step, const std::function<float(float x, float y)>& height,
                    const std::function<Paint(Vec3 place)>& paint) {
    const auto point = [&](float x, float y) { return Vec3{x, y, height(x, y)}; };
    const auto normal = [&](Vec3 p) {
        // Slopes come from heights on both sides of the point, so `height` must also work 0.05
        // outside the area.
        constexpr float reach = 0.05f;
        return Unit({height(p.x - reach, p.y) - height(p.x + reach, p.y),
                     height(p.x, p.y - reach) - height(p.x, p.y + reach), 2 * reach});
    };
    // Rounding up makes cells at most `step` wide: width 10 with step 3 gives four columns of 2.5.
    const int columns = int(std::ceil(area.width / step)), rows = int(std::ceil(area.depth / step));
    std::vector<Vec3> last, lastNormals, next, nextNormals;
    for (int j = 0; j <= rows; j++) {
        next.clear(), nextNormals.clear();
        for (int i = 0; i <= columns; i++) {
            next.push_back(point(area.x + area.width * i / columns, area.y + area.depth * j / rows));
            nextNormals.push_back(normal(next.back()));
        }
        // Row 0 only fills the buffers, since a cell needs two rows.
        for (int i = 0; i < columns && j > 0; i++) {
            const Vec3 &a = last[i], &b = last[i + 1], &c = next[i + 1], &d = next[i];
            const Vec3 &na = lastNormals[i], &nb = lastNormals[i + 1], &nc = nextNormals[i + 1], &nd = nextNormals[i];
            const Paint colour = paint((a + c) * 0.5f);
            AddSmooth({a, b, c}, {na, nb, nc}, colour);
            AddSmooth({a, c, d}, {na, nc, nd}, colour);
        }
        last.swap(next), lastNormals.swap(nextNormals);
    }
}
