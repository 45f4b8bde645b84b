/*
 * Steps through the elimination patterns in an endless loop: the selector and the previous and
 * next buttons pass an index to Show, which keeps the wrapped result in i_pattern for the next
 * step.
 */
#include "game/older/screens/PatternPage.h"

#include "game/older/screens/ScenePart.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(PatternPage);

void PatternPage::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(selector, PART);
    FIELD(lbl_number, PART);
    FIELD(btn_previous, PART);
    FIELD(btn_next, PART);
    FIELD(btn_close, PART);
    FIELD(i_pattern, {.readOnly = true});
    binder.Method("Show", this, &PatternPage::Show);
}

void PatternPage::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Show(i_pattern);
    selector->SetCallback([this] { Show(i_pattern + 1); });
    btn_next->SetCallback([this] { Show(i_pattern + 1); });
    btn_previous->SetCallback([this] { Show(i_pattern - 1); });
    btn_close->SetCallback([this] { OnBack(); });
    m_keys.Refill({btn_previous, btn_next}, KeyboardMatrix::Horizontal());
}

void PatternPage::OnBack() { UIController::Instance->RemoveAllViews(UIView::Elim_Result); }

void PatternPage::Show(int pattern) {
    const int count = static_cast<int>(EliminationPatterns::patterns.size());
    // The second remainder wraps negative numbers too: with 5 patterns, -1 becomes (-1 + 5) % 5 =
    // 4, and 5 becomes 0. The list must not be empty, because count is the divisor.
    i_pattern = (pattern % count + count) % count;
    selector->SetPattern(EliminationPatterns::Get(i_pattern));
    lbl_number->SetText(std::to_string(i_pattern));
}
