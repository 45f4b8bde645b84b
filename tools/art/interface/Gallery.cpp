// Two example screens made from the finished atlases, for working on the art.

#include "tools/art/interface/Gallery.h"

#include <fmt/format.h>

#include "tools/art/interface/Interface.h"
#include "tools/art/picture/AtlasReader.h"

using namespace colours;

namespace {

constexpr int width = 720, height = 1280;

class Screen {
public:
    explicit Screen(const std::string& folder) : m_picture(width, height) {
        for (const char* atlas : {"interface", "icons", "theme_US"}) m_atlases.Load(folder, atlas);
        for (int y = 0; y < height; y++) {
            const float share = std::min(1.0f, y / 760.0f);
            const Pixel sky = Colour(0x7CC6EC) * (1 - share) + Colour(0xFCE8C8) * share;
            for (int x = 0; x < width; x++) m_picture.At(x, y) = sky;
        }
    }

    void DrawSprite(const std::string& sprite, int x, int y, int w, int h) {
        m_atlases.DrawSprite(m_picture, sprite, {x, y, w, h});
    }
    void Write(const std::string& text, double size, double x, double y, unsigned rgb) {
        Canvas canvas(width, height);
        canvas.Text(text, size, x, y).Fill(rgb);
        m_picture.Draw(canvas.ToPicture().Resized(width, height), 0, 0);
    }
    void Button(const std::string& plate, const std::string& text, int x, int y, int w, int h, unsigned rgb) {
        DrawSprite(plate, x, y, w, h);
        Write(text, h > 80 ? 36 : 28, x + w / 2.0, y + (h - 8) / 2.0, rgb);
    }
    void Veil() {
        Picture veil(width, height, Colour(colours::veil));
        m_picture.Draw(veil, 0, 0, 0.55f);
    }
    const Picture& GetPicture() const { return m_picture; }

private:
    AtlasReader m_atlases;
    Picture m_picture;
};

void Game(Screen& screen) {
    screen.DrawSprite("counter", 24, 36, 216, 60);
    screen.DrawSprite("icon_gem", 28, 38, 54, 54);
    screen.Write("12,480", 28, 142, 65, ink);
    screen.DrawSprite("button_plus", 198, 42, 48, 48);
    screen.DrawSprite("btn_gen_3_2_enable", 608, 32, 88, 88);
    screen.DrawSprite("sign_menu", 624, 45, 56, 56);
    screen.DrawSprite("plate", 210, 128, 300, 132);
    screen.Write("SCORE", 20, 360, 156, secondText);
    screen.Write("8,260", 62, 360, 200, ink);
    screen.Write("Best 14,905", 18, 360, 240, secondText);

    const char* const icons[] = {"icon_rewind", "icon_remove", "icon_swap", "icon_upgrade"};
    const char* const names[] = {"Rewind", "Remove", "Swap", "Upgrade"};
    for (int i = 0; i < 4; i++) {
        const int x = 36 + i * 166;
        screen.DrawSprite(i == 2 ? "btn_gen_1_disable" : "btn_gen_1_enable", x, 1090, 150, 138);
        screen.DrawSprite(icons[i], x + 33, 1096, 84, 84);
        screen.Write(names[i], 22, x + 75, 1198, i == 2 ? offText : ink);
        screen.DrawSprite(i == 2 ? "badge_lock" : i == 3 ? "badge_plus" : "badge", x + 118, 1076, 42, 42);
        if (i < 2) screen.Write(fmt::format("{}", 3 - i), 22, x + 139, 1097, white);
    }
}

void Lesson(Screen& screen) {
    screen.DrawSprite("title", 60, 280, 600, 180);
    screen.DrawSprite("tut_swipe_upper_left", 40, 500, 300, 240);
    screen.DrawSprite("tut_swipe_upper_right", 380, 500, 300, 240);
    screen.DrawSprite("bubble", 60, 770, 600, 96);
    screen.DrawSprite("bubble_tail", 338, 865, 44, 24);
    screen.Write("Swipe to the upper left", 28, 360, 818, ink);
    screen.DrawSprite("cancel", 200, 930, 104, 104);
    screen.DrawSprite("confirm", 416, 930, 104, 104);
    for (int i = 0; i < 3; i++) {
        screen.DrawSprite("tag", 40 + i * 60, 960, i == 2 ? 52 : 44, 40);
        screen.Write(i == 2 ? "12" : fmt::format("{}", i + 4), 22, 62 + i * 62, 980, white);
    }
}

void Dialog(Screen& screen) {
    screen.Veil();
    screen.DrawSprite("dialog", 70, 330, 580, 560);
    screen.DrawSprite("icon_star", 300, 260, 120, 120);
    screen.Write("New record", 46, 360, 434, ink);
    screen.Write("14,905", 92, 360, 524, accent);
    screen.Button("button_large_accent", "Play again", 110, 680, 500, 92, white);
    screen.Button("button_small_white", "Home", 110, 788, 240, 74, ink);
    screen.Button("button_small_white", "Share", 370, 788, 240, 74, ink);
    screen.DrawSprite("progress_track", 150, 610, 420, 28);
    screen.DrawSprite("progress_fill", 150, 610, 260, 28);
}

void Settings(Screen& screen) {
    screen.DrawSprite("page", 0, 130, width, height - 130);
    screen.Write("Settings", 46, 360, 190, ink);
    screen.DrawSprite("button_close", 630, 150, 64, 64);
    const char* const signs[] = {"sound", "music", "bell"};
    const char* const names[] = {"Sound", "Music", "Notifications"};
    for (int i = 0; i < 3; i++) {
        const int y = 250 + i * 108;
        screen.DrawSprite("panel", 32, y, 656, 92);
        screen.DrawSprite(std::string("sign_") + signs[i], 56, y + 18, 56, 56);
        screen.Write(names[i], 28, 250, y + 46, ink);
        screen.DrawSprite(i == 1 ? "toggle_off" : "toggle_on", 560, y + 16, 104, 60);
    }
    screen.DrawSprite("panel_sunken", 32, 580, 656, 130);
    screen.DrawSprite("slider_track", 80, 637, 560, 16);
    screen.DrawSprite("slider_fill", 80, 637, 300, 16);
    screen.DrawSprite("slider_knob", 352, 617, 56, 56);
    screen.DrawSprite("field", 32, 730, 656, 80);
    screen.Write("What should be better?", 28, 240, 770, offText);
    screen.Button("button_large_confirm", "Send", 32, 830, 320, 92, white);
    screen.Button("button_large_off", "Nothing yet", 368, 830, 320, 92, offText);
    screen.DrawSprite("ui_switch_buildingLv_on", 40, 950, 104, 60);
    screen.DrawSprite("ui_switch_buildingLv_off", 160, 950, 104, 60);
    screen.DrawSprite("check_on", 290, 952, 56, 56);
    screen.DrawSprite("check_off", 360, 952, 56, 56);
    const char* const badges[] = {"badge_confirm", "badge_off", "badge_check", "badge_new"};
    for (int i = 0; i < 4; i++) screen.DrawSprite(badges[i], 440 + i * 52, 959, 42, 42);
    const char* const all[] = {"home",  "back",  "next",  "previous", "close", "menu",  "plus", "minus",
                               "check", "lock",  "gear",  "sound",    "mute",  "music", "play", "pause",
                               "again", "share", "video", "bell",     "info",  "eye",   "star", "language"};
    for (int i = 0; i < 24; i++)
        screen.DrawSprite(std::string("sign_") + all[i], 30 + i % 8 * 84, 1040 + i / 8 * 74, 56, 56);
}

}  // namespace

void WriteGallery(const std::string& file, const std::string& folder) {
    Picture gallery(4 * width, height);
    int x = 0;
    for (const auto& build : {std::vector{Game, Lesson}, {Game, Dialog}, {Settings}}) {
        Screen screen(folder);
        for (const auto& part : build) part(screen);
        gallery.Draw(screen.GetPicture(), x, 0);
        x += width;
    }
    gallery.Crop({0, 0, x, height}).Write(file);
}
