// The buttons of the tools beside the board. GC_Power implements the tools and charges for them.

#include "engine/data/Texts.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/PlayerData.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

using Power = GC::GC_Power;

// --- the buttons

std::array<DebugTestUIPowerBtn*, 4> GameComponent::Tools() const {
    return {btn_rewind.Get(), btn_remove.Get(), btn_remove2.Get(), btn_upgrade.Get()};
}

void GameComponent::UpdateViaDefaultConfig() {
    for (DebugTestUIPowerBtn* tool : Tools()) {
        if (tool) tool->UpdateUI();
    }
}

void GameComponent::ResetToolUIs() {
    constexpr void (GameComponent::* COMMANDS[])() = {&GameComponent::Game_Rewind, &GameComponent::Game_Remove,
                                                      &GameComponent::Game_Remove2, &GameComponent::Game_Upgrade};
    const auto tools = Tools();
    for (size_t i = 0; i < tools.size(); ++i) {
        if (!tools[i]) continue;
        tools[i]->ResetUI();
        if (tools[i]->btn) tools[i]->btn->SetCallback([this, command = COMMANDS[i]] { (this->*command)(); });
    }
    CheckToolsItemWhenLevelMode();
}

void GameComponent::ShowPrices() {
    const Power& power = ToolRules();
    const int gems = PlayerData::Instance().i_coins;
    const std::array<int, 4> prices{power.Cost_Rewind(), power.Cost_Remove(), power.Cost_Remove2(),
                                    power.Cost_Upgrade()};
    const auto tools = Tools();
    for (size_t i = 0; i < tools.size(); ++i) {
        if (tools[i]) tools[i]->ShowPrice(prices[i], gems < prices[i] ? col_unavail : col_avail);
    }
}

void GameComponent::DisableTools(std::string_view button) {
    constexpr std::string_view NAMES[] = {"rewind", "remove", "rebuild", "upgrade"};
    const auto tools = Tools();
    for (size_t i = 0; i < tools.size(); ++i) {
        if (button == NAMES[i] && tools[i]) tools[i]->Active(false);
    }
}

// Locks the buttons of tools that the stage doesn't allow. The animation of the locks starts when the board has opened.
void GameComponent::CheckToolsItemWhenLevelMode() {
    const GameController* session = GameController::Instance;
    if (!session) return;
    const auto tools = Tools();
    for (size_t i = 0; i < tools.size(); ++i) {
        if (tools[i] && ToolRules().IsBarred(static_cast<Power::Type>(i))) tools[i]->BanToolItemLogic();
    }
    if (session->IsLevelMode() && session->tileAnimationState == 1) PlayBanTool();
}

void GameComponent::PlayBanTool() {
    constexpr float FIRST_LOCK_DELAY = 0.25f, LOCK_INTERVAL = 0.1f;
    const auto tools = Tools();
    for (size_t i = 0; i < tools.size(); ++i) {
        if (tools[i] && ToolRules().IsBarred(static_cast<Power::Type>(i)))
            tools[i]->BanToolItemAnim(FIRST_LOCK_DELAY + LOCK_INTERVAL * static_cast<float>(i));
    }
}

SceneObject* GameComponent::CountLabelOf(UFOReward tool) const {
    constexpr std::array KINDS{UFOReward::Rewind, UFOReward::Remove, UFOReward::Renew, UFOReward::Upgrade};
    const auto found = std::ranges::find(KINDS, tool);
    const DebugTestUIPowerBtn* button =
        found == KINDS.end() ? nullptr : Tools()[static_cast<size_t>(found - KINDS.begin())];
    return button ? button->go_lblfree() : nullptr;
}

// --- taps

// Returns whether the tool can be used now. If not, tells the player why.
bool GameComponent::PrepareToolUse(const char* tool, bool (Power::*afford)() const, bool (Power::*canUse)(bool free)) {
    const GameController& session = *GameController::Instance;
    if (session.MaskAllUIEvent() || !session.AllowInput()) return false;
    if (session.IsTutorialRunning()) {
        PopupManager::Instance->NewCannotUsePopup();
        return false;
    }
    if (b_showTutorial) EndTutorial();  // the tool's hint uses the same place on the screen
    const bool isAffordable = (ToolRules().*afford)();
    if (isAffordable && (ToolRules().*canUse)(false)) return true;
    AudioSet::playGenericSFX();
    if (isAffordable)
        PopupManager::Instance->NewCannotUsePopup();
    else
        ToolNotEnough(tool);
    return false;
}

void GameComponent::Game_Rewind() {
    if (!PrepareToolUse("rewind", &Power::Afford_Rewind, &Power::b_canRewind)) return;
    ExplainThenUse("rewind", "icon_rewind", [this] {
        ToolRules().ReportVantorTools("rewind", ToolRules().Cost_Rewind());
        Rewind();
    });
}

void GameComponent::Game_Remove2() {
    if (!PrepareToolUse("renew", &Power::Afford_Remove2, &Power::b_canRemove2)) return;
    ExplainThenUse("renew", "icon_item_renew", [this] {
        ToolRules().ReportVantorTools("rebuild", ToolRules().Cost_Remove2());
        Remove2();
    });
}

void GameComponent::Game_Remove() {
    if (!PrepareToolUse("remove", &Power::Afford_Remove, &Power::b_canRemove)) return;
    AudioSet::playGenericSFX();  // tools without a target play their own sounds
    Remove(true);
}

void GameComponent::Game_Upgrade() {
    if (!PrepareToolUse("upgrade", &Power::Afford_Upgrade, &Power::b_canUpgrade)) return;
    AudioSet::playGenericSFX();
    Upgrade(true);
}

void GameComponent::ToolNotEnough(const char* tool) {
    s_missingTool = tool;
    UIController::Instance->AddViewOnTop(UIView::Kesh_NoItemLeft);
}

// --- tools without a target: used at once, except for the first time, when the player reads what they do and confirms

void GameComponent::ExplainThenUse(const char* tool, const char* icon, Action use) {
    if (PlayerData::HasSeenTool(tool)) return use();
    const auto agree = [this, tool, use = std::move(use)] {
        const Action action = use;  // CloseConfirm destroys this closure
        PlayerData::SetSeenTool(tool);
        CloseConfirm();
        action();
    };
    OpenConfirm(agree, [this] { CloseConfirm(); });
    ShowConfirmButtons(true, true);
    ShowHint(icon, {fmt::format("{}_desc", tool)});
}

// A player who plays on has declined. A tool that waits for a cell blocks swipes instead.
void GameComponent::_OnSwipe() {
    if (IsConfirmingTool() && !ToolRules().b_openedSelection) CancelTool();
}

void GameComponent::Rewind(bool _b_isFree) { ToolRules().Rewind(_b_isFree); }
void GameComponent::Remove2(bool _b_isFree) { ToolRules().Remove2(_b_isFree); }

// --- tools won as a prize

// A tool that needs a target stays in PendingPrizes until it was used, so that cancelling doesn't lose it.
void GameComponent::UsePowerForFree(UFOReward kind, bool _b_cancellable) {
    const PlayerData::SaveBatch together;
    if (IsConfirmingTool()) CancelTool();  // only one tool at a time, or the first prize would be forgotten
    GameController::Instance->UsedContinue();
    const bool canUse =
        ToolRules().CanUse(kind, true) && (kind != UFOReward::Rewind || GameController::Instance->CanReverse());
    if (!canUse) return KeepWonTool(kind);
    const bool needsCell = kind == UFOReward::Remove || kind == UFOReward::Upgrade || kind == UFOReward::Swap;
    if (!needsCell) PendingPrizes::Remove(kind);
    switch (kind) {
        case UFOReward::Remove: Remove(true, _b_cancellable); break;
        case UFOReward::Rewind: Rewind(true); break;
        case UFOReward::Renew: Remove2(true); break;
        case UFOReward::Upgrade: Upgrade(true, _b_cancellable); break;
        case UFOReward::Swap: Swap(true); break;
        case UFOReward::Shuffle: GameController::Instance->Shuffle(); break;
        default: break;
    }
    if (needsCell) m_wonTool = kind;
}

void GameComponent::KeepWonTool(UFOReward kind) { PendingPrizes::Give(kind); }
