#include "game/debug/galleries/SkyTestObj.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "game/board/TileLightSchedules.h"
#include "game/model/shell/ResourceController.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(SkyTestObj);

void SkyTestObj::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_show_tiles);
    FIELD(b_show_tiles_light);
    FIELD(b_android_tiles_color);
    FIELD(b_ios_tiles_color);
    FIELD(s_themeID);
    FIELD(res);
    FIELD(go_tile);
    FIELD(go_light);
    FIELD(go_shadow);
    FIELD(l_tile);
    FIELD(l_tile_light);
    FIELD(slider);
    FIELD(sky);
    binder.Method("d_swap", this, &SkyTestObj::d_swap);
    binder.Method("Swap", this, &SkyTestObj::Swap);
    binder.Method("ApplySlider", this, &SkyTestObj::ApplySlider);
    binder.Method("d_ss", this, &SkyTestObj::d_ss);
}

void SkyTestObj::OnFirstFrame() {
    d_swap();
    ApplySlider();
}

// --- buildings

void SkyTestObj::Swap(std::string theme) {
    s_themeID = std::move(theme);
    d_swap();
}

void SkyTestObj::d_swap() {
    if (!res) return;
    const auto& themes = res->l_themes;
    const auto entry =
        std::find_if(themes.begin(), themes.end(), [this](const ThemeEntry& theme) { return theme.s_ID == s_themeID; });
    if (Ensure(entry != themes.end(), "sky: no theme '{}'", s_themeID)) SwapEntry(*entry);
}

void SkyTestObj::SwapEntry(const ThemeEntry& _entry) {
    const auto show = [](const std::vector<Ref<Sprite2DWidget>>& widgets, const std::vector<const Sprite*>& sprites) {
        for (size_t i = 0; i < std::min(widgets.size(), sprites.size()); ++i) {
            if (widgets[i]) widgets[i]->SetSprite(sprites[i]);
        }
    };
    show(l_tile, _entry.l_building.Get());
    show(l_tile_light, _entry.l_light.Get());
}

// --- time of day

void SkyTestObj::ApplySlider() {
    FindSky();
    if (sky && slider) sky->SetIndex(slider->Value() * static_cast<float>(std::max<size_t>(sky->tints.size(), 1) - 1));
}

void SkyTestObj::FindSky() {
    if (sky && !sky->Object().IsActiveInHierarchy()) sky = nullptr;
    if (!sky) sky = Scenes::FindFirst<UIGradientAnimation>();
}

void SkyTestObj::OnFrame() {
    if (go_tile) go_tile->SetActive(b_show_tiles);
    if (go_shadow) go_shadow->SetActive(b_show_tiles);
    if (go_light) go_light->SetActive(b_show_tiles && b_show_tiles_light);
    FindSky();
    if (!sky) return;
    UpdateLights();
    sky->b_tile_android = b_android_tiles_color;
    sky->b_tile_ios = b_ios_tiles_color;
    sky->Update_();
    for (const auto& tile : l_tile) {
        if (tile) tile->SetColour(sky->currentTint);
    }
}

void SkyTestObj::UpdateLights() {
    if (auto* schedules = sky->Object().Get<TileLightSchedules>()) return UpdateLights(*schedules);
    const bool isNight = sky->current > 3 && sky->current < 8;
    if (go_light) go_light->SetActive(b_show_tiles && b_show_tiles_light && isNight);
}

// The night may continue after the end of the day, into the next morning.
void SkyTestObj::UpdateLights(TileLightSchedules& schedules) {
    const float now = sky->current, day = static_cast<float>(sky->tints.size());
    for (size_t i = 0; i < std::min(l_tile_light.size(), schedules.l_lightSch.size()); ++i) {
        LightSchedule& schedule = schedules.l_lightSch[i];
        const float start = schedule.range_night_start.current, end = schedule.range_night_end.current;
        const bool isPast = end > day ? now + day > end && now < start : now > end;
        if (l_tile_light[i]) l_tile_light[i]->Object().SetActive((now > start && !isPast) || schedule.b_alwaysOn);
        if (now >= 1) continue;
        schedule.range_night_end.Randomize(Random::Effects());
        schedule.range_night_start.Randomize(Random::Effects());
    }
}

void SkyTestObj::d_ss() {
    const std::filesystem::path& folder = Preferences::Folder();
    const bool isWritten = !folder.empty() && Window::SavePicture((folder / "screenshot.png").string());
    Ensure(isWritten, "sky: no picture can be written into '{}'", folder.string());
}
