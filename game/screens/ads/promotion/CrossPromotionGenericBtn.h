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

// A card of the drawer, or the bubble over the title: one promoted game. It waits for its picture with a turning
// ring; while it waits it hears of every picture that arrives and takes the first of its own game and place.
class CrossPromotionGenericBtn : public Component, public TouchListener {
public:
    CPUnitData currentCPUnitData;
    Ref<CrossPromotionViewController> crossPromotionViewController;  // by default the one around
    Ref<SpriteWidget> uis_notification;                              // "Hot" or "New"
    Ref<TextureWidget> uit_icon;
    Ref<SceneObject> go_shadow;
    Ref<SpriteWidget> uis_installedIcon;
    TexturePtr mask;  // rounds the picture's corners; made for the size of the card
    float f_cornerRadius = 24;
    Ref<Panel> uiPanel_root;  // cuts the picture
    Ref<AutoRotate> rotate;
    Ref<UITweener> twn_arrival;  // when the picture comes
    std::string s_sfx = "sfx_genericBtn";

    void enableBtn(bool b);
    void readyLoadingIcon();
    void enableShadow(bool b);
    bool IsWaiting() const;  // for its picture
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
    void Turn(bool on);
    bool b_hasUnit = false;
};
