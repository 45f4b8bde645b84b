#include "game/screens/stages/milestones/KeshNewAchiLastChance.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/screens/root/StuckBoard.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(KeshNewAchiLastChance);

void KeshNewAchiLastChance::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_yes);
    FIELD(btn_no);
    FIELD(lbl_question);
}

void KeshNewAchiLastChance::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_yes->SetCallback([this] {
        b_isAccepted = true;
        UIController::Instance->RemoveAllViews(UIView::Kesh_NewAchiLastChance);
        UIController::Instance->ShowNewAchievementDialog();
    });
    btn_no->SetCallback([this] { OnBack(); });
}

// Only the first offer on a stuck board says that no moves are left.
void KeshNewAchiLastChance::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    b_isAccepted = false;
    const std::string question = Texts::Get("last_chance_question");
    const bool isKnown = std::exchange(StuckBoard::b_wasHelpOffered, true);
    lbl_question->SetText(isKnown ? question : Texts::Get("noMovesLeft") + "\n" + question);
    m_keys.Clear();
    m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_yes, KeyboardMatrix::Horizontal().SetPriority(1));
}

void KeshNewAchiLastChance::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    ENTER_WITH_LASTCHANCE = b_isAccepted;
}

void KeshNewAchiLastChance::OnBack() {
    UIController::Instance->RemoveAllViews(UIView::Kesh_NewAchiLastChance);
    OnDeclined();
}
