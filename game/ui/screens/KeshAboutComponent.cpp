/*
 * Runs the page of legal links and the ways out of it. The addresses are built once at creation;
 * each showing then lays the page out for the player's consent and binds the buttons afresh.
 * Leaving removes this page first and then may push the next view. The back key has two
 * conditions: a short wait after the first frame must be over, and it must not have been used
 * already in this showing.
 */
#include "game/ui/screens/KeshAboutComponent.h"

#include "engine/data/Binder.h"
#include "engine/platform/Platform.h"
#include "engine/widgets/Pictures.h"
#include "game/services/OutsideServices.h"
#include "game/services/QorvinGDPRUtils.h"
#include "game/sound/AudioSet.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(KeshAboutComponent);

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
    // Kept as members because the button callbacks read them at the time of the press; one that is
    // empty leads to the "coming soon" popup instead of a page.
    url_TeamService = OutsideServices::PublisherPage("/legal/terms");
    url_PrivacyPolicy = OutsideServices::PublisherPage("/legal/privacy");
    url_ADChoices = OutsideServices::PublisherPage("/legal/ad-choices");
    url_DeleteData = OutsideServices::PublisherPage("/legal/delete-data");
}

void KeshAboutComponent::OnFirstFrame() {
    GenericMenuViewComponent::OnFirstFrame();
    StartRoutine(WaitForUIController(), "WaitForUIController");
}

// Until the 0.3 seconds and the rest of that frame have passed, OnBack ignores the key. The
// buttons don't wait for this.
Routine KeshAboutComponent::WaitForUIController() {
    co_await Seconds{0.3};
    co_await EndOfFrame{};
    isUIControllerLoaded = true;
}

// --- shown

void KeshAboutComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    // Both must hold: the country enforces the rules and the player has agreed. Otherwise the rows
    // for deleting data and for stopping its collection are hidden.
    LayOut(QorvinGDPRUtils::checkIsGDPREnforcedCountry() && QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed());
    BindButtons();
    // Lets the back key work again after an earlier showing used it up.
    flag = true;
}

// The rows hang below the plate's upper edge, which stays: only the plate's length changes.
void KeshAboutComponent::LayOut(bool hasConsent) {
    constexpr int WIDTH = 540;
    go_DeleteData->SetActive(hasConsent);
    go_StopCollecting->SetActive(hasConsent);
    Object().SetLocalPosition({150, hasConsent ? -450.0f : -520.0f, 0});
    spr_back->Object().SetLocalPosition({0, hasConsent ? 150.0f : 230.0f, 0});
    spr_back->SetSize(WIDTH, hasConsent ? 610 : 440);
}

void KeshAboutComponent::BindButtons() {
    btn_TeamService->SetCallback([this] { OpenUrl(url_TeamService); });
    btn_PrivacyPolicy->SetCallback([this] { OpenUrl(url_PrivacyPolicy); });
    btn_ADChoices->SetCallback([this] { OpenUrl(url_ADChoices); });
    btn_DeleteData->SetCallback([this] { OpenUrl(url_DeleteData); });
    btn_StopCollecting->SetCallback([] {
        AudioSet::playGenericSFX();
        // OpenDoor may refuse; then this page stays open, because GoTo is what closes it.
        if (UIController::Instance->OpenDoor(UIView::Kesh_StopCollectingDialog))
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
    // An address that is empty is never handed to the platform.
    if (url.empty()) return Questions::Instance->NewComingSoonPopup();
    Platform::OpenAddress(url);
}

void KeshAboutComponent::Close() { UIController::Instance->RemoveAllViews(UIView::Kesh_About); }

void KeshAboutComponent::GoTo(UIView view) {
    // Removed before the next view is pushed, so this page isn't left lying beneath it.
    Close();
    UIController::Instance->AddViewOnTop(view);
}

void KeshAboutComponent::OnBack() {
    if (!isUIControllerLoaded || !flag) return;
    UIController* screens = UIController::Instance;
    Close();
    // The page closes in either case; this check only decides whether the settings follow. The
    // close button goes there without asking.
    if (screens->checkSettingsCondationsBeforeEscape()) screens->AddViewOnTop(UIView::Settings);
    // A second press of the key while the page is leaving finds this false and does nothing, so
    // the settings aren't pushed twice.
    flag = false;
}
