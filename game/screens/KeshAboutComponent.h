#pragma once

#include "engine/scene/Routine.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <string>

class SpriteWidget;

// Links to the publisher's pages, if configured. Here the player can also withdraw the consent to send data.
class KeshAboutComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_TeamService, btn_PrivacyPolicy, btn_ADChoices, btn_DeleteData;
    Ref<GenericMenuViewBtn> btn_StopCollecting, btn_close;
    Ref<SpriteWidget> spr_back;
    Ref<SceneObject> go_DeleteData, go_StopCollecting;
    std::string url_TeamService, url_PrivacyPolicy, url_ADChoices, url_DeleteData;  // empty: no such page

    static bool HasRows();  // if false, no button leads to this screen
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

    bool isUIControllerLoaded = false;  // Escape is handled from now on
    bool flag = false;                  // shown, and Escape not pressed yet
};
