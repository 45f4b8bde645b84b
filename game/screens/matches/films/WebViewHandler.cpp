/*
 * Plays built-in films in a scene object and hands web pages to the browser. OpenVideo looks up
 * the film's function, hangs a new object below the screen and lets Place fit it between the
 * margins. The static webViewObject is the state these calls share: Place and CloseWebView act on
 * whatever film it refers to. Pages take a separate path, in which OpenPage checks the id and
 * builds the address, and OpenURL checks the scheme before the desktop gets it.
 */
#include "game/screens/matches/films/WebViewHandler.h"

#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Desktop.h"
#include "game/screens/matches/films/FilmFrame.h"
#include "game/screens/matches/films/SkillFilmScene.h"

#include <cctype>

namespace {

constexpr std::string_view FILM_PREFIX = "skill_", HTTPS_SCHEME = "https://";

FilmFunction FindFilm(std::string_view id) { return id.starts_with(FILM_PREFIX) ? Films::FindFunction(id) : nullptr; }

}  // namespace

bool WebViewHandler::IsID(std::string_view _ytID) {
    constexpr size_t MAX_ID_LENGTH = 64;
    // std::isalnum is undefined for negative values, hence the unsigned parameter. The limit of
    // 128 keeps out letters that a locale might add.
    const auto isPlain = [](unsigned char letter) {
        return letter < 128 && (std::isalnum(letter) || letter == '-' || letter == '_');
    };
    return Ensure(!_ytID.empty() && _ytID.size() <= MAX_ID_LENGTH && std::ranges::all_of(_ytID, isPlain),
                  "videos: '{}' isn't a valid video id", _ytID.substr(0, MAX_ID_LENGTH));
}

bool WebViewHandler::HasFilm(std::string_view _ytID) { return FindFilm(_ytID) != nullptr; }
bool WebViewHandler::HasPages() { return !Settings::Text("videos.address").empty(); }

// --- films inside the game

WebViewHandler::Margins WebViewHandler::MarginsOf(const Rect& frame, Vec2 screen) {
    // Example: a frame at {100, 50} of 800 x 500 pixels on a screen of 1000 x 600 gives 100 + 15
    // at the left and right, and 50 + 15 at the top and bottom.
    const auto inside = [](float pixels) { return Maths::ToInt(static_cast<double>(pixels)) + FRAME_MARGIN; };
    return {inside(frame.x), inside(screen.y - frame.Top()), inside(screen.x - frame.Right()), inside(frame.y)};
}

void WebViewHandler::OpenVideo(SceneObject& screen, std::string_view _ytID, const Margins& margins) {
    // Closing comes before the lookup, so an unknown id also ends the running film.
    CloseWebView();
    const FilmFunction film = FindFilm(_ytID);
    if (!film) return;
    SceneObject& object = SceneObject::Make("Film", &screen);
    object.SetLayer(screen.Layer());
    // Place() works on webViewObject, so it has to be set before that call.
    webViewObject = &object;
    object.Add<FilmFrame>().Open(film);
    Place(margins);
}

void WebViewHandler::Place(const Margins& margins) {
    const auto sees = [](const Camera* camera) { return !camera->Target() && camera->Sees(webViewObject->Layer()); };
    // Without a film the search is skipped, because the condition dereferences webViewObject. Both
    // cases yield end() and leave through one check.
    const auto camera = webViewObject ? std::ranges::find_if(Camera::All(), sees) : Camera::All().end();
    if (camera == Camera::All().end()) return;
    const Vec2 low{static_cast<float>(margins.left), static_cast<float>(margins.bottom)};
    const Vec2 high = Vec2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())} -
                      Vec2{static_cast<float>(margins.right), static_cast<float>(margins.top)};
    const SceneObject& screen = *webViewObject->Parent();
    const Vec2 from = screen.PointToLocal((*camera)->ScreenToWorld(low));
    const Vec2 to = screen.PointToLocal((*camera)->ScreenToWorld(high));
    webViewObject->SetLocalPosition((from + to) / 2);
    // Width and height are scaled separately, so the film fills the area even if its proportions
    // differ.
    webViewObject->SetLocalScale(
        {(to.x - from.x) / SkillFilmScene::WIDTH, (to.y - from.y) / SkillFilmScene::HEIGHT, 1});
}

void WebViewHandler::CloseWebView() {
    if (webViewObject) webViewObject->DestroyNow();
    webViewObject = nullptr;
}

// --- web pages in the browser

bool WebViewHandler::OpenPage(std::string_view _ytID) {
    return IsID(_ytID) && OpenURL(fmt::format("{}/embed/{}?enablejsapi=0&rel=0&playsinline=1",
                                              Settings::Text("videos.address"), _ytID));
}

bool WebViewHandler::OpenURL(std::string _URL) {
    if (!Ensure(_URL.starts_with(HTTPS_SCHEME), "videos: address not opened because it isn't https: '{}'", _URL))
        return false;
    // The search goes on at the replaced position; "%20" contains no blank, so the loop ends. "a b
    // c" becomes "a%20b%20c".
    for (size_t blank = 0; (blank = _URL.find(' ', blank)) != std::string::npos;) _URL.replace(blank, 1, "%20");
    return Desktop::OpenAddress(_URL);
}
