#pragma once

#include "game/screens/matches/films/WebViewHandler.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class LocalizedLabel;
class Widget;

// The screen that shows the film of a character's skill.
class WebviewComponent : public GenericMenuViewComponent {
public:
    static inline Ref<WebviewComponent> Instance;

    Ref<Widget> wid_video;  // the frame around the film
    Ref<GenericMenuViewBtn> btn_close;
    Ref<LocalizedLabel> lbl_title;   // name of the skill
    Ref<SceneObject> go_comingSoon;  // shown when there is no film
    std::string s_ytID;

    // Call it just before opening the view. The close button and the back key end the film, then call `closed`.
    void InitVideo(const std::string& _s, std::function<void()> closed);

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnLateFrame() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    WebViewHandler::Margins FindMargins() const;
    WebViewHandler::Margins m_margins;  // current position of the film
};
