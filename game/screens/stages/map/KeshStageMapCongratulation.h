#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>

class BuildingInfo;

// Presents a building that a won stage has unlocked on the world map, with a button that flies there.
class KeshStageMapCongratulation : public Component {
public:
    Ref<GenericMenuViewBtn> btn_close, btn_go;
    Ref<Label> lbl_name;
    Ref<Sprite2DWidget> usp_build, usp_ground;
    std::string country;                           // country code
    std::function<void()> OnClose;                 // called once
    std::function<void(const std::string&)> OnGo;  // the player wants to fly to that country

    void Init(const std::string& buildname, const std::string& iconpath, const std::string& tgt_country);
    void DoClose();
    void OnInitGlobalUI(const std::string& countryName, int buildIndex, BuildingInfo* buildingInfo);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Go();
};
