#include "game/screens/ResultComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "game/model/player/PlayerData.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/root/UIController.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(ResultComponent);

void ResultComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_score);
    FIELD(lbl_best);
    FIELD(go_newRecord);
    FIELD(go_noRecord);
    FIELD(btn_home);
    FIELD(btn_retry);
    FIELD(btn_share);
}

void ResultComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    ShowScore();
    btn_home->SetCallback([] { UIController::Instance->Result_Home(); });
    btn_retry->SetCallback([] { UIController::Instance->Result_Retry(); });
    btn_share->SetCallback([] { ShareController::ShareText_Score(GameController::Instance->gc_score.score); });
    m_placedIn = {};
    m_keys.Refill({btn_home, btn_retry, btn_share}, KeyboardMatrix::Horizontal(), m_keys.i_selected);
}

void ResultComponent::OnLateFrame() {
    GenericMenuViewComponent::OnLateFrame();
    const Rect area = Panel::Of(*go_root)->Area();
    if (!isShowing() || area == m_placedIn) return;
    m_placedIn = area;
    PlaceButtons();
}

// If the drawer with other games is shown, the buttons make room for it: in wide windows they form a column beside it,
// in others a row above it.
void ResultComponent::PlaceButtons() {
    constexpr float ROW_Y = 200;  // offset from the buttons' common parent
    struct Place {
        Vec2 v2_column;
        float f_rowX, f_rowWidth;
    };
    constexpr float COLUMN_WIDTH = 288;
    const std::pair<GenericMenuViewBtn*, Place> places[] = {
        {btn_retry, {{114, 176}, 0, 280}}, {btn_home, {{114, 64}, -241, 186}}, {btn_share, {{114, -44}, 241, 186}}};
    const CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance();
    const bool isWide = WhenWide::IsWide(Object());
    for (const auto& [button, place] : places) {
        const Vec2 inRow{place.f_rowX, ROW_Y};
        button->Object().Get<TweenPosition>()->to = isWide ? place.v2_column : inRow;
        button->Object().Get<TweenWidth>()->to = isWide ? COLUMN_WIDTH : place.f_rowWidth;
    }
    anim->Finish("room", drawer && drawer->CanShow());
}

void ResultComponent::ShowScore() {
    const GC::GC_Score& result = GameController::Instance->gc_score;
    lbl_score->SetText(Format::Number(result.score, "N0"));
    lbl_best->SetText(Texts::Get("best") + " " + Format::Number(PlayerData::Instance().I_hScore(), "N0"));
    go_newRecord->SetActive(result.b_newHighscore);
    go_noRecord->SetActive(!result.b_newHighscore);
    if (result.b_newHighscore) AudioSet::playSFX("newRecord", go_root);
}

// While the drawer with other games is open, it handles the keys.
void ResultComponent::HandleKeys(bool back, bool enter) {
    CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance();
    if (!drawer || drawer->canClick()) return GenericMenuViewComponent::HandleKeys(back, enter);
    if (back) drawer->clickedViewBtn(CrossPromotionViewBtnType::ToggleCP);
}

void ResultComponent::OnBack() { UIController::Instance->Result_Home(); }
