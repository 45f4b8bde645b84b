// Tools that are applied to one or two cells, and the bar that confirms them.

#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/GameComponent.h"
#include "game/session/GameController.h"

using Power = GC::GC_Power;

const GameComponent::CellTool GameComponent::REMOVE{Power::Type::Remove, "icon_remove", "select_remove", "remove",
                                                    &Power::Cost_Remove};
const GameComponent::CellTool GameComponent::UPGRADE{Power::Type::Upgrade, "icon_upgrade", "select_upgrade", "upgrade",
                                                     &Power::Cost_Upgrade};
const GameComponent::CellTool GameComponent::PUT_BUILDING{Power::Type::Add, "icon_buyBuilding_individual",
                                                          "select_place", nullptr, nullptr};

namespace {

void SetParentActive(const Ref<GenericMenuViewBtn>& button, bool on) {
    if (button && button->Object().Parent()) button->Object().Parent()->SetActive(on);
}

}  // namespace

// --- confirmation bar

void GameComponent::OpenConfirm(Action yes, Action no) {
    CloseNewBuilding();  // it covers cells
    b_newBuildingIsDue = false;
    Show(go_confirm, true);
    Show(go_power, false);
    Show(go_sp_BL, false);  // makes room for the hint
    if (btn_confirm) btn_confirm->SetCallback(std::move(yes));
    if (btn_confirm_cancel) btn_confirm_cancel->SetCallback(std::move(no));
}

void GameComponent::CloseConfirm() {
    Show(go_confirm, false);
    Show(go_desc_select, false);
    Show(go_power, true);
    Show(go_sp_BL, !IsInStage());
}

void GameComponent::ShowConfirmButtons(bool yes, bool no) {
    SetParentActive(btn_confirm, yes);
    SetParentActive(btn_confirm_cancel, no);
}

void GameComponent::ShowHint(const char* icon, std::vector<std::string> keys) {
    Show(go_desc_select, true);
    if (spr_desc_select) spr_desc_select->SetSpriteName(icon);
    l_hintKeys = std::move(keys);
    WriteHint();
}

void GameComponent::WriteHint() {
    std::string text;
    for (const std::string& key : l_hintKeys) text += (text.empty() ? "" : "\n") + Texts::Get(key);
    if (lbl_desc_select) lbl_desc_select->SetText(text);
}

// --- tools for one cell

void GameComponent::Remove(bool _b_isFree, bool _b_cancellable) {
    if (!ToolRules().Remove(_b_isFree)) return;
    currentFree = _b_isFree;
    StartCellTool(REMOVE, _b_cancellable);
}

void GameComponent::Upgrade(bool _b_isFree, bool _b_cancellable) {
    if (!ToolRules().Upgrade(_b_isFree)) return;
    currentFree = _b_isFree;
    StartCellTool(UPGRADE, _b_cancellable);
}

// If the player cancels before selecting a cell, the purchase is cancelled too.
void GameComponent::PutBuild(Action cancel) {
    if (!ToolRules().PutBuild()) return;
    currentFree = false;
    StartCellTool(PUT_BUILDING, true);
    if (!btn_confirm_cancel) return;
    btn_confirm_cancel->SetCallback([this, cancel = std::move(cancel)] {
        const Action tellShop = cancel;  // a copy: this lambda is destroyed with the flow
        CancelTool();
        if (tellShop) tellShop();
    });
}

// "Confirm" is hidden until the player selects a cell.
void GameComponent::StartCellTool(const CellTool& tool, bool cancellable) {
    m_activeCellTool = &tool;
    InputController::OnCellSelected.Remove(this);
    InputController::OnCellSelected.Add(this, &GameComponent::_CellConfirm);
    OpenConfirm({}, [this] { CancelTool(); });
    ShowConfirmButtons(false, cancellable);
    std::vector<std::string> hint{tool.s_question};
    if (tool.s_name && !PlayerData::HasSeenTool(tool.s_name)) {
        hint.insert(hint.begin(), fmt::format("{}_desc", tool.s_name));
        PlayerData::SetSeenTool(tool.s_name);
    }
    ShowHint(tool.s_icon, std::move(hint));
}

void GameComponent::_CellConfirm(int x, int y) {
    if (!m_activeCellTool) return;
    const auto confirm = [this, x, y] {
        const CellTool& tool = *m_activeCellTool;
        if (tool.s_name) ToolRules().ReportVantorTools(tool.s_name, (ToolRules().*tool.m_cost)());
        const PlayerData::SaveBatch together;
        SpendWonTool();
        ToolRules().FinishSelection(x, y, tool.m_type, currentFree);
        EndTool();
    };
    OpenConfirm(confirm, [this] { CancelTool(); });
    SetParentActive(btn_confirm, true);
}

// --- the swap tool: two cells

void GameComponent::Swap(bool _b_isFree) {
    ToolRules().Swap(_b_isFree);
    b_swapping = true;
    currentFree = _b_isFree;
    if (Board()) Board()->selection.b_showingSelection_2 = false;
    InputController::OnCellSelected.Remove(this);
    InputController::OnCellSelected.Add(this, &GameComponent::_SwapConfirm);
    _SwapConfirm(0, 0);
    ShowConfirmButtons(false, true);
    ShowHint("icon_swap", {"select_target"});
}

// The selected cells come from the input controller; the last tapped cell isn't needed.
void GameComponent::_SwapConfirm(int /*x*/, int /*y*/) {
    const InputController* input = InputController::Instance;
    if (!input) return;
    const Cell first = input->v2_selectedCell_1, second = input->v2_selectedCell_2;
    const auto confirm = [this, first, second] {
        const PlayerData::SaveBatch together;
        SpendWonTool();
        ToolRules().FinishSelection2(first, second, Power::Type::Swap, currentFree);
        EndTool();
    };
    OpenConfirm(confirm, [this] { CancelTool(); });
    constexpr Cell NONE = InputController::NO_CELL;
    if (first == NONE && Board()) Board()->selection.b_showingSelection_2 = false;
    SetParentActive(btn_confirm, first != NONE && second != NONE && first != second);
}

void GameComponent::UpdateSwapPrompt() {
    const InputController* input = InputController::Instance;
    if (!input || !input->b_selectingTwoCells || !lbl_desc_select) return;
    constexpr Cell NONE = InputController::NO_CELL;
    const int picks = (input->v2_selectedCell_1 != NONE) + (input->v2_selectedCell_2 != NONE);
    lbl_desc_select->SetText(Texts::Get("select_target") + Format::Text(" ({0}/2)", picks));
}

// --- end of a tool's use

void GameComponent::SpendWonTool() {
    if (const auto tool = std::exchange(m_wonTool, {})) PendingPrizes::Remove(*tool);
}

void GameComponent::EndTool() {
    InputController::OnCellSelected.Remove(this);
    m_activeCellTool = nullptr;
    b_swapping = false;
    if (Board()) Board()->selection.CloseSelection();
    CloseConfirm();
}

void GameComponent::CancelTool() {
    if (GameController::Instance) ToolRules().CancelSelection();
    if (const auto tool = std::exchange(m_wonTool, {})) KeepWonTool(*tool);
    EndTool();
}

void GameComponent::ResetState() { CancelTool(); }
