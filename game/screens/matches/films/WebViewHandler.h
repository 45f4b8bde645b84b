#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

// Shows films on top of a screen, one at a time. Skill films are built in and need no network. Any other id is a page
// of the site in the setting "videos.address", opened in the system's browser.
class WebViewHandler {
public:
    struct Margins {  // distances in pixels from the edges of the screen to the film
        int left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Margins&) const = default;
    };
    static constexpr int FRAME_MARGIN = 15;                    // margin in pixels between the frame and the film
    static Margins MarginsOf(const Rect& frame, Vec2 screen);  // both in pixels, from the lower left

    static inline Ref<SceneObject> webViewObject;  // null: no film is open

    static bool IsID(std::string_view _ytID);  // logs invalid ids
    static bool HasFilm(std::string_view _ytID);
    static bool HasPages();

    // Opens a film as a child of `screen`, and closes the previous one. Unknown ids open nothing.
    static void OpenVideo(SceneObject& screen, std::string_view _ytID, const Margins& margins);
    static void Place(const Margins& margins);  // call it when the window has been resized
    static void CloseWebView();

    static bool OpenPage(std::string_view _ytID);
    static bool OpenURL(std::string _URL);  // accepts only https; spaces are encoded as "%20"
};
