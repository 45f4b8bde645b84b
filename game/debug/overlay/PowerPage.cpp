/*
 * Connects the tool buttons with the running session and leads through the choice of a cell.
 * Rewind and Remove2 act at once, while Remove and Upgrade first ask the session and then wait in
 * AskForCell() for a selected cell. Each selection wires the confirm button anew, until the player
 * confirms or cancels. All these ways end in EndSelection(), which drops the listener, clears the
 * selection on the board and brings the tools back.
 */
#include "game/debug/overlay/PowerPage.h"

#include "engine/data/Binder.h"
#include "game/board/InputController.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/Sheet.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewComponent.h"

using Type = GC::GC_Power::Type;

namespace {

// Null without a session. The pointer leads into the session, so fetch it for each use and don't
// store it.
GC::GC_Power* Tools() {
    GameController* session = GameController::Instance;
    return session ? &session->gc_power : nullptr;
}

// Buttons of the game work only on the top screen, so the click is passed on while that is on top.
void WireTool(const Ref<DebugTestUIPowerBtn>& tool, std::function<void()> action) {
    if (!tool || !tool->btn) return;
    const UIController* screens = UIController::Instance;
    tool->btn->comp_belong = screens ? screens->FindScreen(UIView::Game) : nullptr;
    tool->btn->SetCallback(std::move(action));
}

void ShowPrice(const Ref<DebugTestUIPowerBtn>& tool, int price) {
    if (tool && tool->lbl_cost) tool->lbl_cost->SetText(std::to_string(price));
}

void SetToolEnabled(const Ref<DebugTestUIPowerBtn>& tool, bool on) {
    constexpr float FAINT_ALPHA = 0.35f;
    if (!tool) return;
    tool->Active(on);
    if (tool->lbl_name) tool->lbl_name->SetAlpha(on ? 1 : FAINT_ALPHA);
    if (tool->lbl_cost) tool->lbl_cost->SetAlpha(on ? 1 : FAINT_ALPHA);
}

}  // namespace

void PowerPage::Open() {
    CoinCounter::Show(lbl_coins, i_coins);
    // Starts without a confirmation, in whatever state the page was left.
    b_confirm = false;
    Sheet::Show(go_confirm, false);
    Sheet::Show(go_desc_remove, false);
    Sheet::Show(go_desc_upgrade, false);
    WireTool(btn_rewind, [this] { Rewind(); });
    WireTool(btn_remove, [this] { Remove(); });
    WireTool(btn_remove2, [this] { Remove2(); });
    WireTool(btn_upgrade, [this] { Upgrade(); });
    Sheet::Wire(btn_quit, [] {
        if (GameController* session = GameController::Instance) session->Quit(true);
    });
    if (btn_showLevel) {
        // Wired to press and release instead of a click, so the levels show only while the button
        // is held.
        const auto show = [this](bool on) {
            if (view) view->ShowLevel(on);
        };
        btn_showLevel->SetOnPress([show] { show(true); });
        btn_showLevel->SetOnRelease([show] { show(false); });
    }
    Sheet::Wire(btn_gallery, [] { DebugTestUIController::Instance->p_galleryGroup.Open(); });
    Sheet::Wire(btn_coins, [] { DebugTestUIController::Instance->p_shop.Open(); });
    Sheet::Show(go_tutorial, false);
    UpdatePower();
    Sheet::Open(go_parent, b_open);
}

// The page closes: cancel the tool that is waiting for a cell.
void PowerPage::Close() {
    if (b_confirm) {
        if (GC::GC_Power* tools = Tools()) tools->CancelSelection();
        // Runs even if the session is gone, because the listener and the confirmation belong to
        // the page.
        EndSelection();
    }
    Sheet::Close(go_parent, b_open);
}

// Called again after each use of a tool, so that a changed price is shown. Without a session the
// old texts stay.
void PowerPage::UpdatePower() {
    const GC::GC_Power* tools = Tools();
    if (!tools) return;
    ShowPrice(btn_rewind, tools->Cost_Rewind());
    ShowPrice(btn_remove, tools->Cost_Remove());
    ShowPrice(btn_remove2, tools->Cost_Remove2());
    ShowPrice(btn_upgrade, tools->Cost_Upgrade());
}

void PowerPage::Update() {
    GC::GC_Power* tools = Tools();
    // PagesHost calls this each frame while the page is open. Without a session the null pointer
    // makes each condition false, and all four tools turn faint.
    SetToolEnabled(btn_rewind, tools && tools->b_canRewind(false));
    SetToolEnabled(btn_remove, tools && tools->b_canRemove(false));
    SetToolEnabled(btn_remove2, tools && tools->b_canRemove2(false));
    SetToolEnabled(btn_upgrade, tools && tools->b_canUpgrade(false));
    CoinCounter::Update(lbl_coins, twn_coins, i_coins);
}

// --- tools

void PowerPage::Rewind(bool isFree) {
    if (GC::GC_Power* tools = Tools()) tools->Rewind(isFree);
    UpdatePower();
}

void PowerPage::Remove2(bool isFree) {
    if (GC::GC_Power* tools = Tools()) tools->Remove2(isFree);
    UpdatePower();
}

void PowerPage::Remove(bool isFree) {
    // If the session refuses, no selection begins and the page stays as it is.
    if (Tools() && Tools()->Remove(isFree)) AskForCell(Type::Remove, isFree);
}

void PowerPage::Upgrade(bool isFree) {
    if (Tools() && Tools()->Upgrade(isFree)) AskForCell(Type::Upgrade, isFree);
}

void PowerPage::AskForCell(Type type, bool isFree) {
    const bool removes = type == Type::Remove;
    currentType = type;
    currentFree = isFree;
    // Removing first leaves a single listener, even if a tool is requested while another is still
    // waiting.
    InputController::OnCellSelected.Remove(this);
    InputController::OnCellSelected.Add(this, removes ? &PowerPage::_RemoveConfirm : &PowerPage::_UpgradeConfirm);
    // The cell 0, 0 is only a filler to open the confirmation and wire the cancel button. The
    // confirm button must be hidden after this call, because Confirm() shows it at its end.
    Confirm(type, 0, 0);
    if (btn_confirm) btn_confirm->Object().SetActive(false);  // no cell is selected yet
    // A free use offers no button to cancel; closing the page still cancels it.
    if (btn_confirm_cancel) btn_confirm_cancel->Object().SetActive(!isFree);
    Sheet::Show(removes ? go_desc_remove : go_desc_upgrade, true);
    UpdatePower();
}

// Each selected cell replaces the previous one.
void PowerPage::Confirm(Type type, int x, int y) {
    // The cell is captured by value. If the player selects 1, 2 and then 3, 0, the second call
    // replaces the callback and confirming finishes with 3, 0.
    OpenConfirm(
        [this, type, x, y] {
            // Stop listening before the session acts, so that no selection during
            // FinishSelection() can open the confirmation again.
            InputController::OnCellSelected.Remove(this);
            if (GC::GC_Power* tools = Tools()) tools->FinishSelection(x, y, type, currentFree);
            EndSelection();
        },
        [this] {
            if (GC::GC_Power* tools = Tools()) tools->CancelSelection();
            EndSelection();
        });
    if (btn_confirm) btn_confirm->Object().SetActive(true);
}

void PowerPage::EndSelection() {
    InputController::OnCellSelected.Remove(this);
    if (view) view->selection.CloseSelection();
    // Also refreshes the prices, so callers needn't do it after the end of a selection.
    CloseConfirm();
}

void PowerPage::OpenConfirm(std::function<void()> yes, std::function<void()> no) {
    b_confirm = true;
    Sheet::Show(go_confirm, true);
    // The tools and the confirmation take turns; CloseConfirm() swaps them back.
    Sheet::Show(go_power, false);
    Sheet::Wire(btn_confirm, std::move(yes));
    Sheet::Wire(btn_confirm_cancel, std::move(no));
    // An open offer to continue gives way to the confirmation.
    ContinuePage& offer = DebugTestUIController::Instance->p_continue;
    if (offer.b_open) offer.Close();
}

void PowerPage::CloseConfirm() {
    b_confirm = false;
    Sheet::Show(go_confirm, false);
    Sheet::Show(go_power, true);
    Sheet::Show(go_desc_remove, false);
    Sheet::Show(go_desc_upgrade, false);
    UpdatePower();
}

void PowerPage::UsePowerForFree(Type type) {
    GameController* session = GameController::Instance;
    if (!session) return;
    // Comes before the tool, and so also counts if the tool is then refused or the type isn't
    // handled below.
    session->UsedContinue();
    switch (type) {
        case Type::Rewind: return Rewind(true);
        case Type::Remove: return Remove(true);
        case Type::Remove2: return Remove2(true);
        case Type::Upgrade: return Upgrade(true);
        // Shuffling has no button or price on this page, so it goes straight to the session.
        case Type::Shuffle: return session->Shuffle();
        default: return;
    }
}

void PowerPage::Bind(Binder& binder) {
    FIELD(view);
    FIELD(go_parent);
    FIELD(btn_quit);
    FIELD(btn_gallery);
    FIELD(lbl_score);
    FIELD(twn_score);
    FIELD(lbl_hscore);
    FIELD(twn_hscore);
    FIELD(lbl_coins);
    FIELD(btn_coins);
    FIELD(twn_coins);
    FIELD(lbl_score_ss);
    FIELD(btn_showLevel);
    FIELD(go_tutorial);
    FIELD(lbl_tutorial);
    FIELD(go_power);
    FIELD(btn_rewind);
    FIELD(btn_remove);
    FIELD(btn_remove2);
    FIELD(btn_upgrade);
    FIELD(b_confirm, {.readOnly = true});
    FIELD(go_confirm);
    FIELD(btn_confirm);
    FIELD(btn_confirm_cancel);
    FIELD(go_desc_remove);
    FIELD(go_desc_upgrade);
}
