// Taps on the tools beside the board: may it be used now, can the player pay, and what to say when
// not.

#include "game/board/AudioSet.h"
#include "game/core/GameController.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/root/UIController.h"

// One gate for the four tool buttons. Input is checked first, then the tutorial, then payment,
// then use, and m_use runs when all of them pass. The member pointers in ToolTap say which
// GC_Power checks belong to the tool.
void UIController::UseTool(const ToolTap& tool) {
    GameController& session = *GameController::Instance;
    GC::GC_Power& power = session.gc_power;
    if (!comp_game || session.MaskAllUIEvent() || !session.AllowInput()) return;
    if (comp_game->b_showTutorial) return NewCannotUsePopup();

    // m_canUse is asked only when the tool can be paid for, so a player short of both gets
    // ToolNotEnough and not the other popup.
    const bool isAffordable = (power.*tool.m_afford)();
    const bool isUsable = isAffordable && (power.*tool.m_canUse)(false);
    // A refusal sounds for each tool. Rewind, with b_picksCell false, stays silent here when it
    // goes through.
    if (tool.b_picksCell || !isUsable) AudioSet::playGenericSFX();  // tools that act at once have their own
    if (!isAffordable) return ToolNotEnough();
    if (!isUsable) return NewCannotUsePopup();
    tool.m_use(*comp_game, power);
}

void UIController::Game_Rewind() {
    // The report comes before the move, so it carries the cost as it stood when the tool was
    // tapped.
    UseTool(
        {&GC::GC_Power::Afford_Rewind, &GC::GC_Power::b_canRewind, false, [](GameComponent& game, GC::GC_Power& power) {
             power.ReportVantorTools("rewind", power.Cost_Rewind());
             game.Rewind();
         }});
}

void UIController::Game_Remove2() {
    UseTool({&GC::GC_Power::Afford_Remove2, &GC::GC_Power::b_canRemove2, false,
             [](GameComponent& game, GC::GC_Power& power) {
                 power.ReportVantorTools("rebuild", power.Cost_Remove2());
                 game.Remove2();
             }});
}

void UIController::Game_Remove() {
    UseTool({&GC::GC_Power::Afford_Remove, &GC::GC_Power::b_canRemove, true,
             [](GameComponent& game, GC::GC_Power&) { game.Remove(true); }});
}

void UIController::Game_Upgrade() {
    UseTool({&GC::GC_Power::Afford_Upgrade, &GC::GC_Power::b_canUpgrade, true,
             [](GameComponent& game, GC::GC_Power&) { game.Upgrade(true); }});
}

void UIController::ToolNotEnough() {
    // OpenDoor has the last word: when it returns false no view is added.
    if (OpenDoor(UIView::Kesh_NoItemLeft)) AddViewOnTop(UIView::Kesh_NoItemLeft, false, false);
}
