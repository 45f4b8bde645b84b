#include "game/screens/world/buildings/GalleryComponent.h"

#include "engine/data/Binder.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/buildings/GalleryInfoComponent.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(GalleryCard);
REGISTER_COMPONENT(GalleryComponent);

// --- a card

void GalleryCard::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(btn);
    FIELD(tile);
    FIELD(go_new);
}

void GalleryCard::Show(int level, bool isReached, bool isNew) {
    tile->forTujian = true;
    tile->ShowPicture(ThemeController::s_theme, level, 130);
    if (isReached)
        tile->ShowAsNormal();
    else
        tile->ShowAsSilhouette();
    go_new->SetActive(isNew);
    tile->Object().Get<UITweener>()->SetEnabled(isNew);
}

// --- the album

void GalleryComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(template_card);
    FIELD(grid);
    FIELD(btn_close);
    FIELD(spr_flag);
    FIELD(lbl_country);
}

void GalleryComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_close->SetCallback([this] { OnBack(); });
}

void GalleryComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    const std::string& theme = ThemeController::s_theme;
    lbl_country->SetText(ResourceController::GetThemeText(theme));
    spr_flag->SetSpriteName(ResourceController::GetFlagName(theme));
    const int highest = PlayerData::Instance().GetCurrentHighestLevel(theme);
    const auto count = static_cast<size_t>(GameSettings::Instance().i_maxBuildIconLevel);
    while (l_cards.size() < count)
        l_cards.emplace_back(&Tarvik::Utils::InstantiateTo(grid->Object(), *template_card, true));
    grid->Reposition();

    KeyboardMatrix::Buttons reached;
    for (size_t i = 0; i < l_cards.size(); ++i) {
        const int level = static_cast<int>(i) + 1;
        const bool isReached = highest >= level;
        l_cards[i]->Show(level, isReached, isReached && !PlayerData::HasSeenBuilding(level, theme));
        l_cards[i]->btn->SetCallback([this, level, isReached] {
            isReached ? OpenPage(level) : PopupManager::Instance->NewBuildingToComePopup(level);
        });
        if (isReached) reached.emplace_back(l_cards[i]->btn);
    }
    reached.emplace_back(btn_close);
    m_keys.Refill(reached);
}

void GalleryComponent::OpenPage(int level) {
    GalleryInfoComponent::Instance->Init(level);
    UIController::Instance->AddViewOnTop(UIView::Gallery_Info, HIDE_PREVIOUS);
}
