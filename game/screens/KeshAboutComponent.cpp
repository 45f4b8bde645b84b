#include "game/screens/KeshAboutComponent.h"

#include "engine/data/Binder.h"
#include "engine/platform/Desktop.h"
#include "engine/widgets/Pictures.h"
#include "game/model/services/OutsideServices.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(KeshAboutComponent);

namespace {

bool HasConsent() {
    return QorvinGDPRUtils::checkIsGDPREnforcedCountry() && QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed();
}

}  // namespace

void KeshAboutComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_TeamService);
    FIELD(btn_PrivacyPolicy);
    FIELD(btn_ADChoices);
    FIELD(btn_DeleteData);
    FIELD(btn_StopCollecting);
    FIELD(btn_close);
    FIELD(spr_back);
    FIELD(go_DeleteData);
    FIELD(go_StopCollecting);
}

void KeshAboutComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    url_TeamService = OutsideServices::PublisherPage("/legal/terms");
    url_PrivacyPolicy = OutsideServices::PublisherPage("/legal/privacy");
    url_ADChoices = OutsideServices::PublisherPage("/legal/ad-choices");
    url_DeleteData = OutsideServices::PublisherPage("/legal/delete-data");
}

void KeshAboutComponent::OnFirstFrame() {
    GenericMenuViewComponent::OnFirstFrame();
    StartRoutine(WaitForUIController(), "WaitForUIController");
}

Routine KeshAboutComponent::WaitForUIController() {
    co_await Seconds{0.3};
    co_await EndOfFrame{};
    isUIControllerLoaded = true;
}

// --- shown

void KeshAboutComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    LayOut();
    BindButtons();
    flag = true;
}

bool KeshAboutComponent::HasRows() { return HasConsent() || !OutsideServices::PublisherPage("").empty(); }

// The rows are placed below the upper edge of the panel, which doesn't move; only the panel's height changes.
void KeshAboutComponent::LayOut() {
    const bool hasConsent = HasConsent(), hasPages = !OutsideServices::PublisherPage("").empty();
    for (const auto& page : {btn_TeamService, btn_PrivacyPolicy, btn_ADChoices}) page->Object().SetActive(hasPages);
    go_DeleteData->SetActive(hasConsent && hasPages);
    go_StopCollecting->SetActive(hasConsent);

    struct Place {
        float f_page, f_plate;
        int i_height;
    };
    const Place place = !hasPages ? Place{-595, 325, 250} : hasConsent ? Place{-450, 150, 610} : Place{-520, 230, 440};
    constexpr int WIDTH = 540;
    Object().SetLocalPosition({150, place.f_page, 0});
    spr_back->Object().SetLocalPosition({0, place.f_plate, 0});
    spr_back->SetSize(WIDTH, place.i_height);
}

void KeshAboutComponent::BindButtons() {
    btn_TeamService->SetCallback([this] { OpenUrl(url_TeamService); });
    btn_PrivacyPolicy->SetCallback([this] { OpenUrl(url_PrivacyPolicy); });
    btn_ADChoices->SetCallback([this] { OpenUrl(url_ADChoices); });
    btn_DeleteData->SetCallback([this] { OpenUrl(url_DeleteData); });
    btn_StopCollecting->SetCallback([] {
        AudioSet::playGenericSFX();
        GoTo(UIView::Kesh_StopCollectingDialog);
    });
    btn_close->SetCallback([] {
        AudioSet::playGenericSFX();
        GoTo(UIView::Settings);
    });
    m_keys.Refill({btn_TeamService, btn_PrivacyPolicy, btn_ADChoices, btn_DeleteData, btn_StopCollecting, btn_close},
                  KeyboardMatrix::Vertical());
}

void KeshAboutComponent::OpenUrl(const std::string& url) {
    AudioSet::playGenericSFX();
    if (!url.empty()) Desktop::OpenAddress(url);
}

void KeshAboutComponent::Close() { UIController::Instance->RemoveAllViews(UIView::Kesh_About); }

void KeshAboutComponent::GoTo(UIView view) {
    Close();
    UIController::Instance->AddViewOnTop(view);
}

void KeshAboutComponent::OnBack() {
    if (!isUIControllerLoaded || !flag) return;
    UIController* screens = UIController::Instance;
    Close();
    if (screens->checkSettingsCondationsBeforeEscape()) screens->AddViewOnTop(UIView::Settings);
    flag = false;
}
