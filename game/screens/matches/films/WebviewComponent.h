#pragma once

#include "game/screens/matches/films/WebViewHandler.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class LocalizedLabel;
class Widget;

// Shows what a character's skill does.
class WebviewComponent : public GenericMenuViewComponent {
public:
    static inline Ref<WebviewComponent> Instance;

    Ref<Widget> wid_video;  // the film's frame
    Ref<GenericMenuViewBtn> btn_close;
    Ref<LocalizedLabel> lbl_title;   // the skill's name
    Ref<SceneObject> go_comingSoon;  // in place of a film
    std::string s_ytID;

    // Just before the screen is put on top. Its button and the back key end the film, then run that.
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
    WebViewHandler::Margins m_margins;  // as the film lies now
};
