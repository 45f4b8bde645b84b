// Board sizes. They apply to the theme of the centre card, not to the active theme.

#include "engine/data/Texts.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/themes/ThemeComponent2.h"
#include "game/session/GameController.h"

void ThemeComponent2::SetExpandBtnState() {
    static const Colour IN_USE{0.031f, 0.737f, 0.945f, 1}, OWNED{0.145f, 0.36f, 0.584f, 1},
        NOT_OWNED{0.949f, 0.611f, 0.004f, 1};
    const PlayerData& player = PlayerData::Instance();
    const auto draw = [](GenericMenuViewBtn& button, bool isInUse, bool isOwned, SceneObject& lock, SceneObject& light,
                         SceneObject& dark) {
        button.Object().Get<SpriteWidget>()->SetColour(isInUse ? IN_USE : isOwned ? OWNED : NOT_OWNED);
        lock.SetActive(!isInUse && !isOwned);
        light.SetActive(isInUse || !isOwned);
        dark.SetActive(!isInUse && isOwned);
    };
    const bool all = player.b_iap_expand_all;
    draw(*btn_expand6_6, player.b_expand_use_6_6, all || player.b_iap_expand_6_6, *go_lock6_6, *go_icon_6_6_light,
         *go_icon_6_6_dark);
    draw(*btn_expand5_5, player.b_expand_use_5_5, all || player.b_iap_expand_5_5, *go_lock5_5, *go_icon_5_5_light,
         *go_icon_5_5_dark);
    draw(*btn_expand4_4, player.b_expand_use_4_4, true, *go_lock4_4, *go_icon_4_4_light, *go_icon_4_4_dark);
}

void ThemeComponent2::OfferBoards() {
    VantorController::CurtTrailEndBuySource = std::string("2");
    const auto shop = [] {
        UIController::Instance->RemoveViewOnTop();
        UIController::Instance->OpenShop(ShopTarget::EnumScroll::lasting);
    };
    PopupManager::Instance->NewPopup(Texts::Get("boards_in_shop"), Texts::Get("shop"), Texts::Get("cancel"), shop, {});
}

void ThemeComponent2::UseBoard(int side) {
    PlayerDataController& player = *PlayerDataController::Instance;
    const bool isOwned = side == 4 || player.data.b_iap_expand_all ||
                         (side == 5 ? player.data.b_iap_expand_5_5 : player.data.b_iap_expand_6_6);
    if (!btnset->b_takesPresses) return;
    if (!player.data.IsThemeUnlocked(btnset->s_theme)) {
        AudioSet::playSFX("move_blocked");
        anim->Play(fmt::format("shake_{0}x{0}", side));
        return;
    }
    AudioSet::playGenericSFX();
    if (!isOwned) return OfferBoards();
    const bool isNew = side == 4   ? player.UseExpandBoard4_4(true)
                       : side == 5 ? player.UseExpandBoard5_5(true)
                                   : player.UseExpandBoard6_6(true);
    if (!isNew) return;
    const auto change = [this, &player, side, theme = btnset->s_theme] {
        if (side == 4) player.SetExpand4_4();
        if (side == 5) player.SetExpand5_5();
        if (side == 6) player.SetExpand6_6();
        SetExpandBtnState();
        GameController::Instance->ResetGameByTheme(theme);
    };
    PopupManager::Instance->resetProgressWarning(change, false);
}
