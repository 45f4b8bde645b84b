// Gems for merges, their temporary doubling, and extra gems in an upgraded theme.

#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "game/board/effects/EffectsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/shell/Utils.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/HintManager.h"
#include "game/session/GameController.h"
#include "game/ui/Delivery.h"
#include "game/ui/WidgetUtils.h"

// The gems are granted at once; the animated gem arrives at the counter later.
void GameComponent::FlyGems(const MoveEvent& move) {
    constexpr double FLIGHT_SECONDS = 0.8;
    const GameController* session = GameController::Instance;
    if (!session || (session->m_mode != GameMode::Normal && session->m_mode != GameMode::Level)) return;
    const bool pays = std::ranges::any_of(move.l_moves, [](const MoveEventInfo& info) {
        return info.b_merged && GameSettings::Instance().GetCoins(info.toLevel) >= 1;
    });
    if (!pays) return;
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (EffectsController* effects = EffectsController::Instance)
        effects->eff->coin.trans_target = strip ? strip->trans_diamond : nullptr;
    Sequence().AppendInterval(FLIGHT_SECONDS).AppendCallback([gems = Delivery(CounterKind::Gems)] {});
}

// --- doubled gems

void GameComponent::UpdateDoubleCoin() {
    const PlayerDataController* player = PlayerDataController::Instance;
    if (!go_double_coin || !player) return;
    if (go_double_coin->IsActiveInHierarchy()) {
        const bool isForever = player->data.b_doubleGem;
        if (lbl_double_coin) lbl_double_coin->SetEnabled(!isForever);
        Show(go_coin_big, isForever);
        Show(go_coin_small, !isForever);
        const int64_t left = player->GetDoubleCoinTimeLeft();
        if (lbl_double_coin && !isForever) lbl_double_coin->SetText(Tarvik::Utils::TimeSpanToMinString(left));
        if (!isForever && left == 0 && ps_double_coin_end) Tarvik::Utils::PlayPS(*ps_double_coin_end);
    }
    const bool isOn = player->IsDoubleCoin() && !IsInStage() && !b_mp;
    go_double_coin->SetActive(isOn);
    UpdateGemAdditionalPos();  // the window may have changed its shape
}

void GameComponent::UpdateDCoin() {
    if (ps_double_coin_start) Tarvik::Utils::PlayPS(*ps_double_coin_start);
}

// --- extra gems per merge, depending on the theme's upgrade level

void GameComponent::RefreshGemAdditional() {
    if (b_mp) return;
    if (!go_gem_additional) return;
    const int level = PlayerData::Instance().RetrieveThemeProperties(GameController::sceneTheme).level;
    const bool isOn = !IsInStage() && level >= 1;
    go_gem_additional->SetActive(isOn);
    if (!isOn) return;
    if (btn_gem_additional) btn_gem_additional->SetCallback([this] { PopupRewardInfo(); });
    const ThemeController::UpgradeThemeData* row = ThemeController::ThemeData(level);
    if (row && label_gem_additional) label_gem_additional->SetText("+" + Format::Number(row->Reward, "N0"));
    UpdateGemAdditionalPos();
}

// Shown at the height of the doubling while that is inactive. Wide windows have both side by side.
void GameComponent::UpdateGemAdditionalPos() {
    if (!go_gem_additional || !go_double_coin) return;
    const PlayerDataController* player = PlayerDataController::Instance;
    const bool isDouble = player && player->IsDoubleCoin();
    Vec3 place = go_gem_additional->LocalPosition();
    place.y = isDouble ? defaultGemAddationalPos.y : go_double_coin->LocalPosition().y;
    go_gem_additional->SetLocalPosition(place);
}

void GameComponent::PopupRewardInfo() {
    if (!anim || anim->IsPlaying(showPopReward ? "showMergeDesc" : "closeMergeDesc")) return;
    StopRoutine("CloseRewardLater");
    showPopReward = !showPopReward;
    anim->Play(showPopReward ? "showMergeDesc" : "closeMergeDesc");
    if (showPopReward) HintManager::HideHints();  // the player has asked for this one
    if (showPopReward) StartRoutine(CloseRewardLater(), "CloseRewardLater");
}

Routine GameComponent::CloseRewardLater() {
    constexpr double REWARD_INFO_SECONDS = 5;
    co_await Seconds{REWARD_INFO_SECONDS};
    if (!showPopReward) co_return;
    if (anim) anim->Play("closeMergeDesc");
    showPopReward = false;
}

void GameComponent::ForcePopReward() {
    StopRoutine("CloseRewardLater");
    if (anim) anim->Stop("showMergeDesc");
    if (anim) anim->Stop("closeMergeDesc");
    auto* bubble = go_pop_gem_additional_reward ? go_pop_gem_additional_reward->Get<Widget>() : nullptr;
    if (bubble) bubble->SetAlpha(0);
    showPopReward = false;
}
