#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

// The one film that lies over a screen. The little films of skills come with the game and need no network; any other
// id is a page of the site in the settings ("videos.address"), which the person's own browser shows.
class WebViewHandler {
public:
    struct Margins {  // pixels between the film and the edges of the screen
        int left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Margins&) const = default;
    };
    static constexpr int INSIDE = 15;                          // pixels by which a film lies within its frame
    static Margins MarginsOf(const Rect& frame, Vec2 screen);  // both in pixels, from the lower left

    static inline Ref<SceneObject> webViewObject;  // none: no film is open

    static bool IsID(std::string_view _ytID);  // one line in the log if not
    static bool HasFilm(std::string_view _ytID);
    static bool HasPages();

    // Below that object. Another film that is open ends first. Nothing opens for an unknown id.
    static void OpenVideo(SceneObject& screen, std::string_view _ytID, const Margins& margins);
    static void Place(const Margins& margins);  // when the window has another size
    static void CloseWebView();

    static bool OpenPage(std::string_view _ytID);
    static bool OpenURL(std::string _URL);  // only https; blanks become "%20"
};
