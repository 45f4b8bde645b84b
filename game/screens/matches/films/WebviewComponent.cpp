/*
 * Ties a film to the life of a menu screen. InitVideo stores the id that the later steps read,
 * OnBeginShow prepares the title and the notice, and OnFinishShow starts the film at the place of
 * its frame. While it plays, OnLateFrame compares the frame's margins with m_margins and moves the
 * film if they differ. Hiding the screen closes the film.
 */
#include "game/screens/matches/films/WebviewComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(WebviewComponent);

void WebviewComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(wid_video);
    FIELD(btn_close);
    FIELD(lbl_title);
    FIELD(go_comingSoon);
    FIELD(s_ytID);
}

void WebviewComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
}

void WebviewComponent::InitVideo(const std::string& _s, std::function<void()> closed) {
    s_ytID = _s;
    // `closed` must hold a function, because calling an empty std::function throws.
    btn_close->SetCallback([closed = std::move(closed)] {
        WebViewHandler::CloseWebView();
        closed();
    });
}

void WebviewComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    const std::string name = s_ytID + "_1";
    lbl_title->SetKey({});
    lbl_title->SetText({});
    // The id "skill_c1" looks for the text "skill_c1_1". If there is none, the title stays empty.
    lbl_title->SetKey(Texts::Has(name) ? name : std::string());
    go_comingSoon->SetActive(!WebViewHandler::HasFilm(s_ytID));
    m_keys.Refill({btn_close}, KeyboardMatrix::Horizontal());
}

void WebviewComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    // Kept for OnLateFrame, which moves the film when the margins differ from these.
    m_margins = FindMargins();
    WebViewHandler::OpenVideo(*go_root, s_ytID, m_margins);
}

void WebviewComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    WebViewHandler::CloseWebView();
}

void WebviewComponent::OnBack() { btn_close->clicked(); }

// Follows changes of the window size while a film is playing.
void WebviewComponent::OnLateFrame() {
    if (!WebViewHandler::webViewObject || !isShowing()) return;
    const WebViewHandler::Margins margins = FindMargins();
    if (margins == m_margins) return;
    m_margins = margins;
    WebViewHandler::Place(margins);
}

WebViewHandler::Margins WebviewComponent::FindMargins() const {
    const auto corners = wid_video->WorldCorners();
    const auto sees = [this](const Camera* camera) { return !camera->Target() && camera->Sees(Object().Layer()); };
    const auto camera = std::ranges::find_if(Camera::All(), sees);
    // With no camera the old margins are returned, so OnLateFrame sees no change and leaves the
    // film where it is.
    if (camera == Camera::All().end()) return m_margins;
    const Vec2 low = (*camera)->WorldToScreen(corners[0]), high = (*camera)->WorldToScreen(corners[2]);
    return WebViewHandler::MarginsOf({low.x, low.y, high.x - low.x, high.y - low.y},
                                     {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())});
}
