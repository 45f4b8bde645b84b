#include "game/screens/world/buildings/GalleryInfoComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"

REGISTER_COMPONENT(GalleryInfoComponent);

void GalleryInfoComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(tile);
    FIELD(lbl_name);
    FIELD(lbl_region);
    FIELD(lbl_desc);
    FIELD(btn_close);
    FIELD(btn_info);
    FIELD(btn_info_key);
    binder.Method("Init", this, &GalleryInfoComponent::Init);
}

void GalleryInfoComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    btn_close->SetCallback([this] { OnBack(); });
    btn_info->SetOnPress([this] {
        d_infoPressed = Clock::UnscaledGameTime();
        b_closesInfo = b_showingArch;
        ShowInfoText(true);
    });
    btn_info->SetOnRelease([this] {
        constexpr double CLICK_SECONDS = 0.4;
        ShowInfoText(!b_closesInfo && Clock::UnscaledGameTime() - d_infoPressed < CLICK_SECONDS);
    });
}

std::string GalleryInfoComponent::TextOf(std::string_view kind) const {
    return ResourceController::GetBuildingText(kind, ThemeController::s_theme, i_level);
}

void GalleryInfoComponent::Init(int level) {
    i_level = level;
    tile->forTujian = true;
    tile->ShowPicture(ThemeController::s_theme, level, 430);
    tile->ShowAsNormal();
    lbl_name->SetText(TextOf("name"));
    lbl_region->SetText(TextOf("region"));
    ShowInfoText(false);
    btn_info->Object().SetActive(!TextOf("info").empty());
    PlayerData::SetSeenBuilding(level, ThemeController::s_theme);

    m_keys.Clear();
    m_keys.Add(btn_info_key, KeyboardMatrix::Both());
    m_keys.Add(btn_close, KeyboardMatrix::Both().SetPriority(1));
}

void GalleryInfoComponent::ShowInfoText(bool on) {
    b_showingArch = on;
    lbl_desc->SetText(TextOf(on ? "info" : "desc"));
}

// --- keys

void GalleryInfoComponent::OnEnter() {
    constexpr int INFO_BUTTON = 0;
    if (m_keys.i_selected == INFO_BUTTON) return ShowInfoText(!b_showingArch);
    m_keys.Press();
}

void GalleryInfoComponent::OnLateFrame() {
    if (!isShowing() || !btn_info->Object().IsActiveSelf()) return;
    for (const Key key : {Key::I, Key::Tab}) {
        if (Input::WentDown(key)) ShowInfoText(true);
        if (Input::WentUp(key)) ShowInfoText(false);
    }
}
