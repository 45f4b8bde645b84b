// The buttons of the tools beside the board. What a tool does, and who pays, is GC_Power's.

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/economy/OwedPrizes.h"
#include "game/model/player/PlayerData.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/Questions.h"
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
    constexpr void (GameComponent::*COMMANDS[])() = {&GameComponent::Game_Rewind, &GameComponent::Game_Remove,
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
    const Power& power = Rules();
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

void GameComponent::BanToolsItem(std::string_view list, bool logic) {
    const auto tools = Tools();
    while (!list.empty()) {
        const size_t end = list.find(',');
        const std::string_view id = list.substr(0, end);
        list = end == list.npos ? std::string_view{} : list.substr(end + 1);
        if (id.empty()) continue;
        const bool isKnown = id.size() == 1 && id[0] >= '1' && id[0] <= '4';
        if (!isKnown) {
            Log::Warning("stages: there is no tool '{}' to bar", id);
            continue;
        }
        constexpr float FIRST = 0.25f, EACH = 0.1f;
        const int place = id[0] - '1';
        DebugTestUIPowerBtn* tool = tools[static_cast<size_t>(place)];
        if (tool && logic)
            tool->BanToolItemLogic();
        else if (tool)
            tool->BanToolItemAnim(FIRST + EACH * static_cast<float>(place));
    }
}

namespace {

// In the order of the buttons.
constexpr std::array<UFOReward, 4> KINDS{UFOReward::Rewind, UFOReward::Remove, UFOReward::Renew, UFOReward::Upgrade};

// What the stage in play bars; empty elsewhere.
std::string_view BarredTools() {
    const GameController* session = GameController::Instance;
    const LevelRestrict* restricts = session && session->IsLevelMode() ? session->Restricts() : nullptr;
    return restricts ? std::string_view(restricts->BarredItemList) : std::string_view{};
}

}  // namespace

// The locks fall once the stage's board has opened; who comes later finds them there.
void GameComponent::CheckToolsItemWhenLevelMode() {
    const GameController* session = GameController::Instance;
    BanToolsItem(BarredTools(), true);
    if (session && session->IsLevelMode() && session->tileAnimationState == 1) PlayBanTool();
}
void GameComponent::PlayBanTool() { BanToolsItem(BarredTools(), false); }

SceneObject* GameComponent::CountOf(UFOReward tool) const {
    const auto found = std::ranges::find(KINDS, tool);
    const DebugTestUIPowerBtn* button =
        found == KINDS.end() ? nullptr : Tools()[static_cast<size_t>(found - KINDS.begin())];
    return button ? button->go_lblfree() : nullptr;
}

bool GameComponent::IsToolBan(UFOReward kind) {
    const auto found = std::ranges::find(KINDS, kind);
    return found != KINDS.end() &&
           BarredTools().find(static_cast<char>('1' + (found - KINDS.begin()))) != std::string_view::npos;
}

// --- taps

// Whether the tool may be used now. If not, the player is told why.
bool GameComponent::TakesTap(bool (Power::*afford)() const, bool (Power::*canUse)(bool free)) {
    const GameController& session = *GameController::Instance;
    if (session.MaskAllUIEvent() || !session.AllowInput()) return false;
    const bool isAffordable = (Rules().*afford)();
    if (!b_showTutorial && isAffordable && (Rules().*canUse)(false)) return true;
    if (!b_showTutorial) AudioSet::playGenericSFX();
    if (!b_showTutorial && !isAffordable)
        ToolNotEnough();
    else
        Questions::Instance->NewCannotUsePopup();
    return false;
}

void GameComponent::Game_Rewind() {
    if (!TakesTap(&Power::Afford_Rewind, &Power::b_canRewind)) return;
    Explain("rewind", "icon_rewind", [this] {
        Rules().ReportVantorTools("rewind", Rules().Cost_Rewind());
        Rewind();
    });
}

void GameComponent::Game_Remove2() {
    if (!TakesTap(&Power::Afford_Remove2, &Power::b_canRemove2)) return;
    Explain("renew", "icon_item_renew", [this] {
        Rules().ReportVantorTools("rebuild", Rules().Cost_Remove2());
        Remove2();
    });
}

void GameComponent::Game_Remove() {
    if (!TakesTap(&Power::Afford_Remove, &Power::b_canRemove)) return;
    AudioSet::playGenericSFX();  // those that act at once have sounds of their own
    Remove(true);
}

void GameComponent::Game_Upgrade() {
    if (!TakesTap(&Power::Afford_Upgrade, &Power::b_canUpgrade)) return;
    AudioSet::playGenericSFX();
    Upgrade(true);
}

void GameComponent::ToolNotEnough() { UIController::Instance->AddViewOnTop(UIView::Kesh_NoItemLeft); }

// --- at once, but for the first time: then its sentence stands in the bar and the player decides

void GameComponent::Explain(const char* tool, const char* icon, Action use) {
    if (PlayerData::HasSeenTool(tool)) return use();
    const auto agree = [this, tool, use = std::move(use)] {
        const Action action = use;  // this closure goes with the bar
        PlayerData::SetSeenTool(tool);
        CloseConfirm();
        action();
    };
    OpenConfirm(agree, [this] { CloseConfirm(); });
    ShowConfirmButtons(true, true);
    ShowHint(icon, Texts::Get(fmt::format("{}_desc", tool)));
}

void GameComponent::Rewind(bool _b_isFree) { Rules().Rewind(_b_isFree); }
void GameComponent::Remove2(bool _b_isFree) { Rules().Remove2(_b_isFree); }

// --- tools that were won

namespace {

bool CanUse(UFOReward tool) {
    Power& power = GameController::Instance->gc_power;
    switch (tool) {
        case UFOReward::Remove: return power.b_canRemove(true);
        case UFOReward::Rewind: return power.b_canRewind(true) && GameController::Instance->CanReverse();
        case UFOReward::Renew: return power.b_canRemove2(true);
        case UFOReward::Upgrade: return power.b_canUpgrade(true);
        case UFOReward::Swap: return power.b_canSwap(true);
        default: return true;
    }
}

}  // namespace

// Until it has worked it stays owed: called off, it is kept.
void GameComponent::UsePowerForFree(UFOReward kind, bool _b_cancellable) {
    const PlayerData::OneWrite together;
    GameController::Instance->UsedContinue();
    if (!CanUse(kind)) return KeepWonTool(kind);
    const bool needsCell = kind == UFOReward::Remove || kind == UFOReward::Upgrade || kind == UFOReward::Swap;
    if (!needsCell) OwedPrizes::Drop(kind);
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

void GameComponent::KeepWonTool(UFOReward kind) { OwedPrizes::Give(kind); }
