#pragma once

#include "engine/scene/Routine.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <string>

class SpriteWidget;

// The publisher's pages, where there are some. Whoever agreed that the game sends something by itself can take that
// back here.
class KeshAboutComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_TeamService, btn_PrivacyPolicy, btn_ADChoices, btn_DeleteData;
    Ref<GenericMenuViewBtn> btn_StopCollecting, btn_close;
    Ref<SpriteWidget> spr_back;
    Ref<SceneObject> go_DeleteData, go_StopCollecting;
    std::string url_TeamService, url_PrivacyPolicy, url_ADChoices, url_DeleteData;  // empty: there is none

    static bool HasRows();  // without any nobody should be led here
    void OpenUrl(const std::string& url);

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFirstFrame() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    Routine WaitForUIController();
    void LayOut();
    void BindButtons();
    static void Close();
    static void GoTo(UIView view);

    bool isUIControllerLoaded = false;  // Escape counts from now on
    bool flag = false;                  // shown, and Escape not yet pressed
};
