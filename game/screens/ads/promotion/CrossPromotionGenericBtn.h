#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"
#include "game/records/CPData.h"

#include <string>

class AutoRotate;
class CrossPromotionViewController;
class Panel;
class SpriteWidget;
class TextureWidget;
class UITweener;

// A promoted game, as a card in the drawer or as the bubble on the title screen. It shows a spinner while its picture
// loads, and uses the first loaded picture with the same game and type.
class CrossPromotionGenericBtn : public Component, public TouchListener {
public:
    CPUnitData currentCPUnitData;
    Ref<CrossPromotionViewController> crossPromotionViewController;  // default: the controller among its parents
    Ref<SpriteWidget> uis_notification;                              // badge "Hot" or "New"
    Ref<TextureWidget> uit_icon;
    Ref<SceneObject> go_shadow;
    Ref<SpriteWidget> uis_installedIcon;
    TexturePtr mask;  // rounds the corners; created for the size of the card
    float f_cornerRadius = 24;
    Ref<Panel> uiPanel_root;  // clips the picture
    Ref<AutoRotate> rotate;
    Ref<UITweener> twn_arrival;  // plays when the picture has been loaded
    std::string s_sfx = "sfx_genericBtn";

    void enableBtn(bool b);
    void readyLoadingIcon();
    void enableShadow(bool b);
    bool IsWaiting() const;  // whether the picture is still loading
    void updateCPUnitData(const CPUnitData& cpu);
    void updateIcon(const TexturePtr& t);
    Routine resetPanel();

    void OnClick() override;
    void clicked();

    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override { removeListener(); }
    void Bind(Binder& binder) override;

private:
    void addListener();
    void removeListener();
    void onImageFeteched(const CPUnitData& cpud, const TexturePtr& t, bool b);
    void ShowBadge();
    Vec2 PictureSize() const;
    void ShowSpinner(bool on);
    bool b_hasUnit = false;
};
