#include "engine/platform/MessageWindow.h"

#include "engine/draw/Fonts.h"
#include "engine/draw/LineBreaks.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"

#include <SDL.h>
#include <pango/pangocairo.h>

#include <memory>
#include <numbers>

namespace MessageWindow {
namespace {

// In pixels.
constexpr int WIDTH = 720, MARGIN = 36, TEXT_SIZE = 20, BUTTON_WIDTH = 200, BUTTON_HEIGHT = 56, BUTTON_RADIUS = 18;
constexpr int MAX_EVENT_WAIT_MS = 100;

struct Unref {
    void operator()(PangoLayout* layout) const { g_object_unref(layout); }
};
using Layout = std::unique_ptr<PangoLayout, Unref>;

Layout LayOut(const std::string& text) {
    Layout layout(pango_layout_new(Fonts::ContextFor(text)));
    PangoFontDescription* font = pango_font_description_from_string((Fonts::Families() + " Bold").c_str());
    pango_font_description_set_absolute_size(font, TEXT_SIZE * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);
    pango_layout_set_text(layout.get(), text.c_str(), -1);
    pango_layout_set_alignment(layout.get(), PANGO_ALIGN_CENTER);
    pango_layout_set_width(layout.get(), (WIDTH - 2 * MARGIN) * PANGO_SCALE);
    pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);

    PangoAttrList* attributes = pango_attr_list_new();
    for (const LineBreaks::Part& part : LineBreaks::UnbreakableParts(text)) {
        PangoAttribute* whole = pango_attr_allow_breaks_new(FALSE);
        whole->start_index = static_cast<guint>(part.i_from);
        whole->end_index = static_cast<guint>(part.i_to);
        pango_attr_list_insert(attributes, whole);
    }
    pango_layout_set_attributes(layout.get(), attributes);
    pango_attr_list_unref(attributes);
    return layout;
}

int HeightOf(const Layout& layout) {
    int height = 0;
    pango_layout_get_pixel_size(layout.get(), nullptr, &height);
    return height;
}

class Message {
public:
    Message(const std::string& text, const std::string& button) : m_text(LayOut(text)), m_button(LayOut(button)) {}

    int Height() const { return HeightOf(m_text) + BUTTON_HEIGHT + 3 * MARGIN; }
    bool IsOnButton(int x, int y) const {
        const SDL_Point point{x, y};
        const SDL_Rect button = Button();
        return SDL_PointInRect(&point, &button);
    }

    void Paint(SDL_Window* window) const {
        cairo_surface_t* picture = cairo_image_surface_create(CAIRO_FORMAT_RGB24, WIDTH, Height());
        cairo_t* brush = cairo_create(picture);
        cairo_set_source_rgb(brush, 0.98, 0.97, 0.95);
        cairo_paint(brush);
        cairo_set_source_rgb(brush, 0.15, 0.22, 0.36);
        Write(brush, m_text, MARGIN);

        const SDL_Rect button = Button();
        const double right = button.x + button.w - BUTTON_RADIUS, bottom = button.y + button.h - BUTTON_RADIUS;
        const double left = button.x + BUTTON_RADIUS, top = button.y + BUTTON_RADIUS, quarter = std::numbers::pi / 2;
        cairo_new_path(brush);
        cairo_arc(brush, right, bottom, BUTTON_RADIUS, 0, quarter);
        cairo_arc(brush, left, bottom, BUTTON_RADIUS, quarter, 2 * quarter);
        cairo_arc(brush, left, top, BUTTON_RADIUS, 2 * quarter, 3 * quarter);
        cairo_arc(brush, right, top, BUTTON_RADIUS, 3 * quarter, 4 * quarter);
        cairo_set_source_rgb(brush, 0.95, 0.40, 0.23);
        cairo_fill(brush);
        cairo_set_source_rgb(brush, 1, 1, 1);
        Write(brush, m_button, button.y + (button.h - HeightOf(m_button)) / 2);
        cairo_destroy(brush);

        cairo_surface_flush(picture);
        SDL_Surface* source =
            SDL_CreateRGBSurfaceWithFormatFrom(cairo_image_surface_get_data(picture), WIDTH, Height(), 32,
                                               cairo_image_surface_get_stride(picture), SDL_PIXELFORMAT_RGB888);
        SDL_BlitSurface(source, nullptr, SDL_GetWindowSurface(window), nullptr);
        SDL_UpdateWindowSurface(window);
        SDL_FreeSurface(source);
        cairo_surface_destroy(picture);
    }

private:
    SDL_Rect Button() const {
        return {(WIDTH - BUTTON_WIDTH) / 2, Height() - MARGIN - BUTTON_HEIGHT, BUTTON_WIDTH, BUTTON_HEIGHT};
    }
    static void Write(cairo_t* brush, const Layout& layout, int top) {
        cairo_move_to(brush, MARGIN, top);
        pango_cairo_show_layout(brush, layout.get());
    }

    Layout m_text, m_button;
};

bool Closes(const SDL_Event& event, const Message& message) {
    switch (event.type) {
        case SDL_QUIT: return true;
        case SDL_WINDOWEVENT: return event.window.event == SDL_WINDOWEVENT_CLOSE;
        case SDL_MOUSEBUTTONUP: return message.IsOnButton(event.button.x, event.button.y);
        case SDL_KEYDOWN: {
            const SDL_Keycode key = event.key.keysym.sym;
            return key == SDLK_RETURN || key == SDLK_KP_ENTER || key == SDLK_SPACE || key == SDLK_ESCAPE;
        }
        default: return false;
    }
}

}  // namespace

void Show(const std::string& text, const std::string& button) {
    if (!Window::ConnectToDisplay()) return;
    const Message message(text, button);
    constexpr const char* TITLE = Window::Options().s_title;
    constexpr int CENTRE = SDL_WINDOWPOS_CENTERED;
    if (SDL_Window* window = SDL_CreateWindow(TITLE, CENTRE, CENTRE, WIDTH, message.Height(), 0)) {
        message.Paint(window);
        SDL_Event event{};
        while (!Platform::IsEnding() && !Closes(event, message)) {
            event = {};
            if (SDL_WaitEventTimeout(&event, MAX_EVENT_WAIT_MS) && event.type == SDL_WINDOWEVENT) message.Paint(window);
        }
        SDL_DestroyWindow(window);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace MessageWindow
