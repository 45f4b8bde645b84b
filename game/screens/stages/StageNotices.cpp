#include "game/screens/stages/StageNotices.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(KeshTicketComponent);
REGISTER_COMPONENT(Kesh_UnlockTip);
REGISTER_COMPONENT(NotItemLeftPanel);

// --- notices about tickets

namespace {

std::string Fill(const char* key, char placeholder, int count) {
    std::string filled;
    for (const char letter : Texts::Get(key))
        filled += letter == placeholder ? Format::Number(count, "N0") : std::string(1, letter);
    return filled;
}

}  // namespace

void KeshTicketComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_ticket_close);
    FIELD(btn_ticket_confirm);
    FIELD(btn_ticket_buy);
    FIELD(lbl_show_ticket);
    FIELD(lbl_buy_ticket);
    binder.Method("Init", this, &KeshTicketComponent::Init);
}

void KeshTicketComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    const auto set = [](const Ref<GenericMenuViewBtn>& button, const char* report, bool opensThemes) {
        button->SetCallback([report, opensThemes] {
            AudioSet::playGenericSFX();
            if (opensThemes) UIController::Instance->Title_Theme();
            Close(report);
        });
    };
    set(btn_ticket_confirm, "1", false);
    set(btn_ticket_buy, "2", true);
    set(btn_ticket_close, "3", false);
}

void KeshTicketComponent::Close(const char* report) {
    UIController::Instance->RemoveAllViews(UIView::Kesh_Ticket);
    VantorController::ReportStageTicketClick(report);
}

void KeshTicketComponent::OnBack() { Close("4"); }

void KeshTicketComponent::OnEnter() {
    (btn_ticket_buy->Object().IsActiveSelf() ? btn_ticket_buy : btn_ticket_confirm)->clicked();
}

void KeshTicketComponent::ShowForm(bool isBuying) {
    lbl_show_ticket->Object().SetActive(!isBuying);
    btn_ticket_confirm->Object().SetActive(!isBuying);
    lbl_buy_ticket->Object().SetActive(isBuying);
    btn_ticket_buy->Object().SetActive(isBuying);
}

void KeshTicketComponent::Init(bool isFirstShow, bool isTicketFinished, int ticketCount) {
    lbl_show_ticket->SetText(Fill("Collect X flight tickets to buy a new theme", 'X', ticketCount));
    lbl_buy_ticket->SetText(Fill("x filight tickets collected! Now you can buy a new theme.", 'x', ticketCount));
    if (isFirstShow || isTicketFinished) ShowForm(isTicketFinished);
    UIController::Instance->AddViewOnTop(UIView::Kesh_Ticket);
}

// --- notice about buildings

void Kesh_UnlockTip::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_ok);
}

void Kesh_UnlockTip::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_ok->SetCallback([] { UIController::Instance->RemoveViewOnTop(); });
}

// --- notice about tools

void NotItemLeftPanel::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_close);
    FIELD(btn_buy);
    FIELD(lbl_tool);
}

namespace {

// The mode in which the notice appears, as a code for analytics; null in matches.
const char* DailyDealsSource() {
    const GameController* session = GameController::Instance;
    if (session && session->IsSingleMode()) return "4";
    return session && session->IsLevelMode() ? "5" : nullptr;
}

void ReportShow() {
    FlurryController::LogEvent("items", "show", "Suggestion");
    if (const char* source = DailyDealsSource()) VantorController::ReportDailyDealsShow(source);
}

void ReportClicked() {
    FlurryController::LogEvent("items", "suggestion", "clicked");
    if (const char* source = DailyDealsSource()) VantorController::ReportDailyDealsClick(source);
}

void ReportSkipped() { FlurryController::LogEvent("items", "suggestion", "skipped"); }

}  // namespace

void NotItemLeftPanel::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_buy->SetCallback(&NotItemLeftPanel::OpenShop);
    btn_close->SetCallback([this] {
        OnBack();
        ReportSkipped();
    });
}

void NotItemLeftPanel::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    m_keys.Refill({btn_buy, btn_close}, KeyboardMatrix::Vertical());
    if (GameComponent::Instance) lbl_tool->SetKey(GameComponent::Instance->MissingTool() + "_desc");
    ReportShow();
}

void NotItemLeftPanel::OnBack() { UIController::Instance->RemoveAllViews(UIView::Kesh_NoItemLeft); }

void NotItemLeftPanel::OpenShop() {
    UIController::Instance->RemoveAllViews(UIView::Kesh_NoItemLeft);
    GameController* session = GameController::Instance;
    if (!session || session->MaskAllUIEvent()) return;
    UIController::Instance->OpenShop(ShopTarget::EnumScroll::item);
    ReportClicked();
}
