#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>

class BuildingInfo;

// A stage was won that brings a building to the world map: it is shown, and one press flies there.
class KeshStageMapCongratulation : public Component {
public:
    Ref<GenericMenuViewBtn> btn_close, btn_go;
    Ref<Label> lbl_name;
    Ref<Sprite2DWidget> usp_build, usp_ground;
    std::string country;                           // code
    std::function<void()> OnClose;                 // once
    std::function<void(const std::string&)> OnGo;  // to that country

    void Init(const std::string& buildname, const std::string& iconpath, const std::string& tgt_country);
    void DoClose();
    void OnInitGlobalUI(const std::string& countryName, int buildIndex, BuildingInfo* buildingInfo);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Go();
};
