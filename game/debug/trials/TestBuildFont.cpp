/*
 * Draws a fixed set of characters with Pango into a Cairo surface that holds only alpha, copies it
 * into a white picture and shows that as a texture. The weight and size come from lbl, without
 * which neither command does anything. d_debug sends the picture through Embolden on its way to
 * Show; Test shows it as drawn.
 */
#include "game/debug/trials/TestBuildFont.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Fonts.h"

#include <pango/pangocairo.h>

#include <cstring>
#include <memory>

REGISTER_COMPONENT(TestBuildFont);

void TestBuildFont::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl);
    FIELD(tex_view, {.onDemand = true});
    binder.Method("d_debug", this, &TestBuildFont::d_debug);
    binder.Method("Test", this, &TestBuildFont::Test);
}

// A picture with all letters and digits in white.
Image TestBuildFont::FontPicture() const {
    constexpr int WIDTH = 512, HEIGHT = 256;
    constexpr const char* LETTERS = "0123456789 ABCDEFGHIJKLM NOPQRSTUVWXYZ abcdefghijklm nopqrstuvwxyz .,:;!?+-*/%&()";
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_A8, WIDTH, HEIGHT), &cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface.get()), &cairo_destroy);
    // The layout and the font description belong to this function and are released by hand below.
    // The layout keeps its own copy of the description.
    PangoLayout* layout = pango_layout_new(Fonts::ContextFor(LETTERS));
    PangoFontDescription* font = pango_font_description_from_string(Fonts::Families().c_str());
    pango_font_description_set_weight(font, static_cast<PangoWeight>(lbl->Style().i_weight));
    // Pango counts in units of 1/PANGO_SCALE, which is 1024, so a size of 40 is passed as 40960.
    pango_font_description_set_absolute_size(font, static_cast<double>(lbl->FontSize()) * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    // Lines break at the spaces between the groups of letters. Whatever runs below HEIGHT is cut
    // off.
    pango_layout_set_width(layout, WIDTH * PANGO_SCALE);
    pango_layout_set_text(layout, LETTERS, -1);
    pango_cairo_show_layout(cairo.get(), layout);
    pango_font_description_free(font);
    g_object_unref(layout);

    // Completes pending drawing before the bytes are read directly.
    cairo_surface_flush(surface.get());
    // A row in memory may be longer than WIDTH bytes, so rows are found by the stride.
    const int stride = cairo_image_surface_get_stride(surface.get());
    const unsigned char* alpha = cairo_image_surface_get_data(surface.get());
    Image picture(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            uint8_t* pixel = picture.At(x, y);
            pixel[3] = alpha[y * stride + x];
            // The colour is full white even where alpha is low; only alpha carries the soft edges.
            if (pixel[3] > 0) std::memset(pixel, 0xFF, 3);
        }
    }
    return picture;
}

Image TestBuildFont::Embolden(const Image& source) {
    constexpr size_t BYTES_PER_PIXEL = 4;
    Image result(source.Width(), source.Height());
    for (int y = 0; y < source.Height(); ++y) {
        // Stops one short of the end, because each step also touches the right neighbour.
        for (int x = 0; x + 1 < source.Width(); ++x) {
            // Reads from the source and not from the result, or a widened pixel would spread on to
            // the end of the row. Alphas of 0, 100, 200, 0 become 100, 200, 200, 200.
            const uint8_t *left = source.At(x, y), *right = source.At(x + 1, y);
            if (left[3] == 0 && right[3] == 0) continue;
            const uint8_t* denser = left[3] > right[3] ? left : right;
            std::memcpy(result.At(x, y), denser, BYTES_PER_PIXEL);
            std::memcpy(result.At(x + 1, y), denser, BYTES_PER_PIXEL);
        }
    }
    return result;
}

void TestBuildFont::Show(const Image& picture) {
    tex = Texture::FromImage("trials/font", picture);
    // The texture is already kept in tex, even if there is no widget to display it.
    if (!tex_view) return;
    tex_view->SetTexture(tex);
    tex_view->UseNaturalSize();
}

void TestBuildFont::d_debug() {
    if (lbl) Show(Embolden(FontPicture()));
}

void TestBuildFont::Test() {
    if (!lbl) return;
    const Image picture = FontPicture();
    Log::Error("{} {}", picture.Width(), picture.Height());
    Show(picture);
}
