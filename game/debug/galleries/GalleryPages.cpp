/*
 * Shows one page of the gallery at a time, moves a selection through the controls of that page and
 * brightens sprites under a finger. Page changes by key or by call meet in ShowPage, which drops
 * the selection before it switches, because the selected control belongs to the page being left.
 * MoveFocus chooses a control, and OnFrame sends Enter to it. The interface focus is given to
 * sliders only, and WantsArrows reads it to decide whether left and right still change the page.
 */
#include "game/debug/galleries/GalleryPages.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(GalleryPages);
REGISTER_COMPONENT(GalleryGlow);

namespace {

constexpr Colour INK = Colour::Hex(0x2B3A5C), WHITE = Colour::Hex(0xFFFFFF);
constexpr float FOCUS_GAMMA = 1.1f;

}  // namespace

void GalleryPages::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("pages", l_pages);
    binder.Field("tabs", l_tabs);
    binder.Field("title", m_title);
    binder.Field("background", m_background);
    binder.Method("ShowPage", this, &GalleryPages::ShowPage);
    binder.Method("Page", this, &GalleryPages::Page);
}

void GalleryPages::LoadTexts() {
    // Texts that are already loaded, recognised by the key "settings", are kept.
    const auto texts = Texts::Has("settings") ? nullptr : Resources::Load<std::string>("texts/texts");
    if (texts) Texts::Load([&texts] { return *texts; });
}

void GalleryPages::OnCreate() {
    PaintBackground();
    ShowPage(0);
}

void GalleryPages::ShowPage(int page) {
    const auto count = static_cast<int>(l_pages.size());
    if (count == 0) return;
    // The remainder of a negative number is negative in C++, hence the added count: with 5 pages,
    // -1 becomes 4 and 5 becomes 0.
    page = (page % count + count) % count;
    // The index starts at -1, so the first call with page 0 passes this test. Asking for the open
    // page again keeps the selected control.
    if (i_page == page) return;
    // Has to come before the selection is cleared, since it removes the highlight from the control
    // that is still selected.
    HighlightControl(1);
    m_chosenControl = nullptr;
    UiCamera::SetFocused(nullptr);
    i_page = page;
    for (int i = 0; i < count; ++i) {
        if (SceneObject* shown = l_pages[static_cast<size_t>(i)]) shown->SetActive(i == page);
        // There may be fewer tabs than pages; the remaining pages simply have no tab to mark.
        SceneObject* tab = static_cast<size_t>(i) < l_tabs.size() ? l_tabs[static_cast<size_t>(i)].Get() : nullptr;
        if (tab) MarkTab(*tab, i == page);
    }
    Label* title = m_title ? m_title->Get<Label>() : nullptr;
    if (title) title->SetText(l_pages[static_cast<size_t>(page)]->Name());
}

void GalleryPages::MarkTab(SceneObject& tab, bool isOpen) const {
    tab.Get<SpriteWidget>()->SetSpriteName(isOpen ? "button_small_accent" : "button_small_white");
    if (const SceneObject* icon = tab.Find("Icon")) icon->Get<SpriteWidget>()->SetColour(isOpen ? WHITE : INK);
    if (const SceneObject* text = tab.Find("Text")) text->Get<Label>()->SetColour(isOpen ? WHITE : INK);
}

// A morning gradient from a single column of pixels.
void GalleryPages::PaintBackground() const {
    constexpr int HEIGHT = 256;
    auto* picture = m_background ? m_background->Get<TextureWidget>() : nullptr;
    if (!picture) return;
    Image image(1, HEIGHT);
    for (int y = 0; y < HEIGHT; ++y) {
        // Dividing by HEIGHT - 1 lets the last pixel reach exactly 1, and so the full second
        // colour.
        const float height = static_cast<float>(y) / (HEIGHT - 1);
        const Colour colour = Maths::Lerp(Colour::Hex(0xF7A8A0), Colour::Hex(0xFBE3BE), height);
        uint8_t* pixel = image.At(0, y);
        // Adding 0.5 rounds to the nearest byte instead of cutting off: 0.5 gives 128, and 1 gives
        // 255.5, which still ends as 255.
        for (const float channel : {colour.r, colour.g, colour.b, colour.a}) {
            *pixel++ = static_cast<uint8_t>(channel * 255 + 0.5f);
        }
    }
    picture->SetTexture(Texture::FromImage("gallery background", std::move(image), {.b_hasMips = false}));
}

// --- keys

void GalleryPages::OnFrame() {
    if (!WantsArrows()) {
        if (Input::WentDown(Key::Left)) ShowPage(i_page - 1);
        if (Input::WentDown(Key::Right)) ShowPage(i_page + 1);
    }
    // Up and down are not held back by WantsArrows, so the keys can also leave a slider.
    if (Input::WentDown(Key::Up)) MoveFocus(-1);
    if (Input::WentDown(Key::Down)) MoveFocus(1);
    if (!m_chosenControl || Input::IsTyping() || Input::TypedText() != "\n") return;
    // A control can carry several listeners, and each of them gets the click.
    for (const auto& component : m_chosenControl->Components()) {
        if (auto* listener = dynamic_cast<TouchListener*>(component.get())) listener->OnClick();
    }
}

bool GalleryPages::WantsArrows() const {
    const SceneObject* focused = UiCamera::Focused();
    return Input::HasTextFocus() || (focused && focused->Get<Slider>());
}

void GalleryPages::MoveFocus(int step) {
    // The list is collected anew for each key press, so controls enabled or disabled in the
    // meantime are taken into account.
    std::vector<SceneObject*> controls;
    for (const Collider* collider : l_pages[static_cast<size_t>(i_page)]->GetAllInChildren<Collider>()) {
        if (collider->IsEnabled() && collider->Object().Get<TouchListener>()) controls.push_back(&collider->Object());
    }
    if (controls.empty()) return;
    const auto at = std::find(controls.begin(), controls.end(), m_chosenControl.Get());
    const auto count = static_cast<int>(controls.size());
    // Without a selection the start lies just outside the list. With 4 controls, down goes from -1
    // to 0, the first, and up goes from 4 to (4 - 1 + 4) % 4 = 3, the last.
    const int before = at == controls.end() ? (step > 0 ? -1 : count) : static_cast<int>(at - controls.begin());
    HighlightControl(1);
    m_chosenControl = controls[static_cast<size_t>((before + step + count) % count)];
    HighlightControl(FOCUS_GAMMA);
    // Other controls clear the focus, which leaves left and right free for changing pages.
    UiCamera::SetFocused(m_chosenControl->Get<Slider>() ? m_chosenControl.Get() : nullptr);
}

void GalleryPages::HighlightControl(float gamma) const {
    if (!m_chosenControl) return;
    for (SpriteWidget* sprite : m_chosenControl->GetAllInChildren<SpriteWidget>(true)) sprite->SetGamma(gamma);
}

// --- touch

void GalleryGlow::Glow(bool on) const {
    // Sets fixed values instead of adding to the present ones, so a press followed by a drag over
    // the control doesn't brighten it twice.
    for (SpriteWidget* sprite : Object().GetAllInChildren<SpriteWidget>()) {
        sprite->SetBlendColour(on ? Colour{1, 1, 1, 32.0f / 255} : Colour{1, 1, 1, 0});
        sprite->SetGamma(on ? 1.064f : 1);
    }
}
