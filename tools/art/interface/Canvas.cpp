/*
 * Wraps a cairo surface and context for drawing shapes, text, gradients and soft shadows. Shape
 * methods add to the context's current path and return the canvas, so calls can be chained; Fill,
 * Stroke or Clear then paints the path and uses it up. Coordinates are in units, which the context
 * scales to pixels. Shadow and DrawPicture work on the pixels themselves, by way of Picture, and
 * so ignore the transformation that Within sets.
 */
#include "tools/art/interface/Canvas.h"

#include <pango/pangocairo.h>

#include <cmath>
#include <numbers>

namespace {

constexpr double degree = std::numbers::pi / 180;

struct Channels {
    double r, g, b;
};

// Shifts bind more tightly than the mask: 0xF08A3C gives 240, 138 and 60, each divided by 255.
Channels Split(unsigned rgb) { return {(rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0}; }

}  // namespace

// The context is made from the surface, so m_surface must be declared before m_cairo in the class:
// members are initialised in the order of their declaration.
Canvas::Canvas(double width, double height)
    : m_width(width),
      m_height(height),
      m_surface(
          cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(width * pixelsPerUnit), int(height * pixelsPerUnit)),
          cairo_surface_destroy),
      m_cairo(cairo_create(m_surface.get()), cairo_destroy) {
    cairo_t* cairo = m_cairo.get();
    cairo_scale(cairo, pixelsPerUnit, pixelsPerUnit);
    cairo_set_antialias(cairo, CAIRO_ANTIALIAS_BEST);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
}

Canvas& Canvas::Round(const Box& box, double radius) { return Round(box, radius, radius); }

Canvas& Canvas::Round(const Box& box, double top, double bottom) {
    cairo_t* cairo = m_cairo.get();
    const double left = box.x, right = box.x + box.width;
    // Without a new sub-path, cairo would draw a line from the last point to the first arc. The
    // straight sides need no calls, because each arc is joined to the end of the one before. As y
    // points down, -90 degrees is the top and the corners follow clockwise.
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, right - top, box.y + top, top, -90 * degree, 0);
    cairo_arc(cairo, right - bottom, box.Bottom() - bottom, bottom, 0, 90 * degree);
    cairo_arc(cairo, left + bottom, box.Bottom() - bottom, bottom, 90 * degree, 180 * degree);
    cairo_arc(cairo, left + top, box.y + top, top, 180 * degree, 270 * degree);
    cairo_close_path(cairo);
    return *this;
}

Canvas& Canvas::Circle(double x, double y, double radius) {
    cairo_new_sub_path(m_cairo.get());
    cairo_arc(m_cairo.get(), x, y, radius, 0, 360 * degree);
    cairo_close_path(m_cairo.get());
    return *this;
}

Canvas& Canvas::Line(const std::vector<std::pair<double, double>>& points, bool isClosed) {
    cairo_new_sub_path(m_cairo.get());
    // After the new sub-path there is no current point, so the first line_to only moves there.
    for (const auto& [x, y] : points) cairo_line_to(m_cairo.get(), x, y);
    if (isClosed) cairo_close_path(m_cairo.get());
    return *this;
}

Canvas& Canvas::Arc(double x, double y, double radius, double fromDegrees, double toDegrees) {
    cairo_new_sub_path(m_cairo.get());
    // Runs clockwise on the screen. cairo raises an end below the start by full turns, so 270 to
    // 90 passes through 360.
    cairo_arc(m_cairo.get(), x, y, radius, fromDegrees * degree, toDegrees * degree);
    return *this;
}

Canvas& Canvas::Curve(double x1, double y1, double x2, double y2, double x3, double y3) {
    // Continues from the current point, so a Line or Arc usually comes first.
    cairo_curve_to(m_cairo.get(), x1, y1, x2, y2, x3, y3);
    return *this;
}

Canvas& Canvas::Text(const std::string& text, double size, double x, double y) {
    cairo_t* cairo = m_cairo.get();
    const std::unique_ptr<PangoLayout, void (*)(gpointer)> layout(pango_cairo_create_layout(cairo), g_object_unref);
    PangoFontDescription* font = pango_font_description_from_string("Manrope ExtraBold");
    // An absolute size is in canvas units rather than points, and Pango counts in fractions of 1 /
    // PANGO_SCALE.
    pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);
    pango_layout_set_text(layout.get(), text.c_str(), -1);

    constexpr double capitals = 0.72;  // height of capital letters at font size 1
    PangoRectangle ink;
    pango_layout_get_extents(layout.get(), &ink, nullptr);
    // Centred on the visible ink rather than on the advance width, so the space beside the letters
    // does not shift the text.
    const double middle = (ink.x + ink.width / 2.0) / PANGO_SCALE;
    const double baseline = double(pango_layout_get_baseline(layout.get())) / PANGO_SCALE;
    cairo_new_path(cairo);
    // Pango places a layout by its top left corner. Subtracting the baseline and adding half the
    // capitals' height centres the capitals on y: at size 100 the baseline is 36 below it. Letters
    // with descenders do not change this.
    cairo_move_to(cairo, x - middle, y - baseline + size * capitals / 2);
    pango_cairo_layout_path(cairo, layout.get());
    return *this;
}

void Canvas::Fill(unsigned rgb, double alpha) {
    const auto [r, g, b] = Split(rgb);
    cairo_set_source_rgba(m_cairo.get(), r, g, b, alpha);
    // cairo_fill empties the path, so a second layer on the same shape has to build it again.
    cairo_fill(m_cairo.get());
}

void Canvas::Fill(const Gradient& downwards) {
    // Has to come before the painting, because the gradient is measured on the path that the fill
    // uses up.
    SetGradient(downwards);
    cairo_fill(m_cairo.get());
}

void Canvas::Stroke(double thickness, unsigned rgb, double alpha) {
    const auto [r, g, b] = Split(rgb);
    cairo_set_source_rgba(m_cairo.get(), r, g, b, alpha);
    cairo_set_line_width(m_cairo.get(), thickness);
    cairo_stroke(m_cairo.get());
}

void Canvas::Stroke(double thickness, const Gradient& downwards) {
    SetGradient(downwards);
    cairo_set_line_width(m_cairo.get(), thickness);
    cairo_stroke(m_cairo.get());
}

void Canvas::Clear() {
    cairo_save(m_cairo.get());
    // This operator removes what is there according to the opacity of the source, so the colour 0
    // has no effect. Restoring brings back the normal operator.
    cairo_set_operator(m_cairo.get(), CAIRO_OPERATOR_DEST_OUT);
    Fill(0);
    cairo_restore(m_cairo.get());
}

void Canvas::Clear(double thickness) {
    cairo_save(m_cairo.get());
    cairo_set_operator(m_cairo.get(), CAIRO_OPERATOR_DEST_OUT);
    Stroke(thickness, 0);
    cairo_restore(m_cairo.get());
}

void Canvas::SetGradient(const Gradient& gradient) {
    double top, bottom;
    // Stop 0 is the top of the path and 1 its bottom: for a shape from 48 to 132, a stop at 0.5
    // lies at 90. The width of a stroke is not included; beyond the ends the outermost colours
    // continue.
    cairo_path_extents(m_cairo.get(), nullptr, &top, nullptr, &bottom);
    const std::unique_ptr<cairo_pattern_t, void (*)(cairo_pattern_t*)> pattern(
        cairo_pattern_create_linear(0, top, 0, bottom), cairo_pattern_destroy);
    for (const Stop& stop : gradient) {
        const auto [r, g, b] = Split(stop.rgb);
        cairo_pattern_add_color_stop_rgba(pattern.get(), stop.at, r, g, b, stop.alpha);
    }
    // The context keeps its own reference, so the pattern may be released here.
    cairo_set_source(m_cairo.get(), pattern.get());
}

void Canvas::Within(double x, double y, double degrees, double scale, const std::function<void()>& draw) {
    cairo_save(m_cairo.get());
    // Points are scaled first, then turned around the origin and finally moved to (x, y). Positive
    // degrees turn clockwise, as y points down.
    cairo_translate(m_cairo.get(), x, y);
    cairo_rotate(m_cairo.get(), degrees * degree);
    cairo_scale(m_cairo.get(), scale, scale);
    draw();
    cairo_restore(m_cairo.get());
}

void Canvas::Shadow(double down, double softness, unsigned rgb, double alpha,
                    const std::function<void(Canvas&)>& draw) {
    // The copy starts without the moves and turns of this canvas, and the callback has to draw on
    // the canvas it is given, not on this one.
    Canvas copy(m_width, m_height);
    copy.Within(0, down, 0, 1, [&] { draw(copy); });
    Picture shadow = copy.ToPicture().Blurred(float(softness * pixelsPerUnit));
    const Pixel colour = Colour(rgb);
    for (int y = 0; y < shadow.Height(); y++) {
        // Only the opacity of the blurred drawing is used; its colours do not matter.
        for (int x = 0; x < shadow.Width(); x++) shadow.At(x, y) = colour * (shadow.At(x, y).a * float(alpha));
    }
    DrawPicture(shadow);
}

void Canvas::DrawPicture(const Picture& picture) {
    Picture all = ToPicture();
    all.Draw(picture, 0, 0);
    cairo_surface_flush(m_surface.get());
    const int stride = cairo_image_surface_get_stride(m_surface.get());
    unsigned char* data = cairo_image_surface_get_data(m_surface.get());
    // Channels must be between 0 and 1, since a larger value would spill into the next channel's
    // bits.
    const auto byte = [](float value) { return unsigned(std::lround(value * 255)); };
    for (int y = 0; y < all.Height(); y++) {
        // The stride is in bytes and may be longer than the pixels of a row, so each row is found
        // from it.
        auto* row = reinterpret_cast<unsigned*>(data + size_t(y) * stride);
        for (int x = 0; x < all.Width(); x++) {
            const Pixel& p = all.At(x, y);
            row[x] = byte(p.a) << 24 | byte(p.r) << 16 | byte(p.g) << 8 | byte(p.b);
        }
    }
    // Tells cairo that the pixels were changed directly; the flush above is its counterpart before
    // the access.
    cairo_surface_mark_dirty(m_surface.get());
}

Picture Canvas::ToPicture() const {
    cairo_surface_flush(m_surface.get());
    const int stride = cairo_image_surface_get_stride(m_surface.get());
    const unsigned char* data = cairo_image_surface_get_data(m_surface.get());
    Picture picture(cairo_image_surface_get_width(m_surface.get()), cairo_image_surface_get_height(m_surface.get()));
    for (int y = 0; y < picture.Height(); y++) {
        const auto* row = reinterpret_cast<const unsigned*>(data + size_t(y) * stride);
        for (int x = 0; x < picture.Width(); x++) {
            const unsigned pixel = row[x];
            // Each pixel is one 32-bit number with alpha in the highest byte, and colours are
            // already multiplied by it: half transparent white is 0x80808080. The picture keeps
            // them that way, and DrawPicture writes them back in the same form.
            picture.At(x, y) = {(pixel >> 16 & 255) / 255.0f, (pixel >> 8 & 255) / 255.0f, (pixel & 255) / 255.0f,
                                (pixel >> 24) / 255.0f};
        }
    }
    return picture;
}
