/*
 * Small components that give the gallery pages something to do: numbered rows, sparks and a trail,
 * sounds, a switch, a percentage, a camera picture and currency balances. They don't call one
 * another; each receives its scene objects through Bind and offers its actions there as methods
 * that the scene can call. Starting values are set in OnCreate or OnFirstFrame, and later changes
 * come from touches, bound methods, a currency event or, for the percentage, a check in every late
 * frame.
 */
#include "game/debug/galleries/GalleryToys.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Resources.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/scene/Template.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UiCamera.h"
#include "game/screens/economy/CurrencySystem.h"

REGISTER_COMPONENT(GalleryRows);
REGISTER_COMPONENT(GallerySparks);
REGISTER_COMPONENT(GallerySounds);
REGISTER_COMPONENT(GallerySwitch);
REGISTER_COMPONENT(GalleryPurse);
REGISTER_COMPONENT(GalleryNumber);
REGISTER_COMPONENT(GalleryCamera);

// --- rows

void GalleryRows::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("template", s_template);
    binder.Field("count", i_count);
    binder.Field("grid", m_grid);
    binder.Field("list", m_list);
    binder.Method("ShowRow", this, &GalleryRows::ShowRow);
}

// Creates the rows once. Without a grid or a template the list stays empty.
void GalleryRows::OnCreate() {
    constexpr const char* ICONS[] = {"icon_gem", "icon_star", "icon_heart", "icon_ticket", "icon_gift", "icon_trophy"};
    const auto rows = Resources::Load<Template>(s_template);
    if (!m_grid || !rows) return;
    for (int i = 1; i <= i_count; ++i) {
        SceneObject& row = rows->Make(m_grid);
        row.SetName("Row " + std::to_string(i));
        if (const SceneObject* text = row.Find("Text")) text->Get<Label>()->SetText("Row " + std::to_string(i));
        const SceneObject* icon = row.Find("Icon");
        // The icons repeat every six rows. Counting starts at 1, so row 1 gets the star, row 6 the
        // gem and row 7 the star again.
        if (icon) icon->Get<SpriteWidget>()->SetSprite("icons", ICONS[i % std::size(ICONS)]);
    }
    // Arranged once after the loop, when all rows exist, rather than after each row.
    m_grid->Get<Grid>()->Reposition();
}

void GalleryRows::ShowRow(int row) {
    // Rows count from 1 and grid items from 0, so row 1 is item 0. When no item is found, the list
    // stays where it is.
    const SceneObject* item = m_grid ? m_grid->Get<Grid>()->Item(row - 1) : nullptr;
    if (item && m_list) m_list->Get<ScrollView>()->CentreOn(item->Position(), false);
}

// --- particles

void GallerySparks::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("bursts", l_bursts);
    binder.Field("buttons", l_buttons);
    binder.Field("pointer", m_pointer);
    binder.Method("Choose", this, &GallerySparks::Choose);
}

// Stores the index unchecked, because OnPress tests the range before using it. An index without a
// button leaves all buttons white.
void GallerySparks::Choose(int burst) {
    i_burst = burst;
    for (size_t i = 0; i < l_buttons.size(); ++i) {
        auto* button = l_buttons[i] ? l_buttons[i]->Get<SpriteWidget>() : nullptr;
        if (!button) continue;
        const bool isChosen = static_cast<int>(i) == burst;
        button->SetSpriteName(isChosen ? "button_small_accent" : "button_small_white");
        auto* text = button->Object().GetInChildren<Label>();
        if (text) text->SetColour(Colour::Hex(isChosen ? 0xFFFFFF : 0x2B3A5C));
    }
}

// Converts the touch from screen to world coordinates with the interface camera. Without a current
// touch the pointer keeps its place.
void GallerySparks::MovePointer() const {
    const UiTouch* touch = UiCamera::CurrentTouch();
    const Camera* camera = touch ? UiCamera::Current()->GetCamera() : nullptr;
    if (m_pointer && camera) m_pointer->SetPosition(camera->ScreenToWorld(touch->v2_position));
}

void GallerySparks::OnPress(bool down) {
    if (!m_pointer) return;
    // The pointer moves before the trail is cleared; the other way round, a line would run from
    // the end of the last touch to the new one.
    MovePointer();
    auto* trail = m_pointer->Get<Trail>();
    if (down && trail) trail->Clear();
    // Releasing only stops the emission. What has been drawn is not cleared until the next press.
    if (trail) trail->b_isEmitting = down;
    if (!down || i_burst < 0 || i_burst >= static_cast<int>(l_bursts.size())) return;
    SceneObject* burst = l_bursts[static_cast<size_t>(i_burst)];
    if (!burst) return;
    // The burst is placed once per press and doesn't follow the pointer when the finger moves on.
    burst->SetPosition(m_pointer->Position());
    burst->Get<ParticleSystem>()->Play();
}

void GallerySparks::OnDrag(Vec2) { MovePointer(); }

// --- sounds

void GallerySounds::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("volume", m_volume);
    binder.Field("muffled", m_muffled);
    binder.Field("music", m_music);
    binder.Method("Play", this, &GallerySounds::Play);
    binder.Method("ToggleMusic", this, &GallerySounds::ToggleMusic);
    binder.Method("ApplyControls", this, &GallerySounds::ApplyControls);
}

// The name is relative to the sounds folder: "click" loads "sounds/click". A name without a clip
// plays nothing.
void GallerySounds::Play(std::string sound) {
    auto clip = Resources::Load<SoundClip>("sounds/" + sound);
    if (clip) Object().GetOrAdd<SoundSource>().PlayOneShot(std::move(clip));
}

void GallerySounds::ToggleMusic() {
    auto* source = m_music ? m_music->Get<SoundSource>() : nullptr;
    if (!source) return;
    // The same call starts and stops the music, depending on whether it is playing now.
    if (source->IsPlaying()) return source->Stop();
    source->SetClip(Resources::Load<SoundClip>("music/theme_us"));
    source->SetLoop(true);
    source->Play();
}

void GallerySounds::ApplyControls() {
    const auto* volume = m_volume ? m_volume->Get<Slider>() : nullptr;
    const auto* muffled = m_muffled ? m_muffled->Get<Toggle>() : nullptr;
    // Covers both the source for single sounds and the music. The first is added here if needed,
    // so it already has the right volume before Play is first called. A missing slider or toggle
    // leaves its setting untouched.
    SoundSource* sources[] = {&Object().GetOrAdd<SoundSource>(), m_music ? m_music->Get<SoundSource>() : nullptr};
    for (SoundSource* source : sources) {
        if (!source) continue;
        if (volume) source->SetVolume(volume->Value());
        if (muffled) source->SetGroup(muffled->Value() ? SoundGroup::Muffled : SoundGroup::Normal);
    }
}

// --- layouts

void GallerySwitch::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("object", m_object);
    binder.Method("Flip", this, &GallerySwitch::Flip);
}

// The surrounding grid or table has to be told, because showing or hiding a member changes the
// space its neighbours should take.
void GallerySwitch::Flip() const {
    if (!m_object) return;
    m_object->SetActive(!m_object->IsActiveSelf());
    if (Grid* grid = m_object->GetInParents<Grid>()) grid->MarkForReposition();
    if (Table* table = m_object->GetInParents<Table>()) table->MarkForReposition();
}

void GalleryNumber::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("bar", m_bar);
}

void GalleryNumber::OnLateFrame() {
    const auto* bar = m_bar ? m_bar->Get<ProgressBar>() : nullptr;
    auto* label = Object().Get<Label>();
    // Rounded to whole percents: a bar at 0.456 shows "46 %". The text is set only when this
    // number changes, and the initial -1 makes sure that even 0 is written once.
    const int percent = bar ? Maths::RoundToInt(bar->Value() * 100) : 0;
    if (!bar || !label || i_shownPercent == percent) return;
    i_shownPercent = percent;
    label->SetText(std::to_string(percent) + " %");
}

// --- picture in picture

void GalleryCamera::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("camera", m_camera);
}

void GalleryCamera::OnFirstFrame() {
    constexpr int SIZE = 208;
    auto* camera = m_camera ? m_camera->Get<Camera>() : nullptr;
    auto* widget = Object().Get<TextureWidget>();
    if (!camera || !widget) return;
    // One texture serves both sides: the camera draws into it and the widget displays it, so
    // nothing has to be copied for each frame.
    const auto picture =
        std::make_shared<RenderTexture>("gallery camera", SIZE, SIZE, RenderTexture::Format{.i_samples = 2});
    camera->SetTarget(picture);
    widget->SetTexture(picture);
}

// --- inventory

void GalleryPurse::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("balances", l_balances);
}

void GalleryPurse::OnFirstFrame() {
    // The event reports later changes only, so Show is also called directly to fill in the first
    // balances.
    CurrencySystem::OnCurrencyOwnedChanged.Add(this, &GalleryPurse::Show);
    Show();
}

void GalleryPurse::Show() {
    for (size_t i = 0; i < l_balances.size(); ++i) {
        // The position in the list is the numeric value of the currency type. The labels in the
        // scene must therefore be in the order of the enum.
        const float balance = CurrencySystem::CurrencyOwned(static_cast<CurrencyType>(i));
        l_balances[i]->Get<Label>()->SetText(Format::Number(balance, "N0"));
    }
}
