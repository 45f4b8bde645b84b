#pragma once

#include "engine/scene/VisibleInstance.h"
#include "game/screens/DialogComponent.h"
#include "game/ui/Delivery.h"

#include <string>

class Label;
class SpriteWidget;

// A message with an amount of gems, hearts or tickets. Fill it, then open the view Popup_Gem.
class PopupGemComponent : public DialogComponent {
public:
    static inline VisibleInstance<PopupGemComponent> Instance;

    Ref<Label> lbl_msg, lbl_gem, lbl_yes, lbl_no, lbl_ok;
    Ref<SpriteWidget> spr_gem, spr_heart, spr_ticket;
    Ref<SceneObject> go_rays;  // behind what the player has received
    Ref<GenericMenuViewBtn> btn_yes, btn_AD, btn_no, btn_ok;
    Ref<SceneObject> go_double, go_single, go_Yes, go_AD;
    Ref<SpriteWidget> spr_ad;
    Delivery m_goods;             // the granted rewards; counters add them when the popup closes
    float f_invalidateTimer = 0;  // the video button is disabled for this many seconds; set by the caller

    void Init(const std::string& _msg, int _coins, const std::string& _yes, const std::string& _no, Action _a_yes,
              Action _a_no);
    // "Yes" plays a video.
    void Init(const std::string& _msg, int _coins, const std::string& _no, Action _a_AD, Action _a_no);
    void InitSingle(const std::string& _msg, int _coins, const std::string& _ok, Action _a_ok);
    void InitTicketNotEnough(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);
    void InitHeartNotEnough(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);
    void InitAcquireHeart(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok);

    void OnBeginHide() override;
    void OnLateFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Fill(const std::string& message, int amount, const Ref<SpriteWidget>& icon);
    void FillDouble(const std::string& no, bool isVideo, Action confirm, Action back);
    void FillSingle(const std::string& ok, Action action);
    void ShowVideoState();

    bool b_ad = false;
};
