#pragma once

#include "engine/widgets/Label.h"
#include "game/screens/DialogComponent.h"
#include "game/ui/TweenLabel.h"

#include <string>

// Offers free gems, either directly or for a video. There is one instance for the daily gift and one for the UFO. Fill
// it, then push its view.
class UFOGemComponent : public DialogComponent {
public:
    Ref<Label> lbl_title, lbl_coins, lbl_ok;  // gems fly from lbl_coins
    Ref<GenericMenuViewBtn> btn_noAD, btn_AD, btn_ok;
    Ref<TweenLabel> twn_lbl;
    Ref<SceneObject> go_single, go_double;

    void Init(const std::string& _title, int _coins, Action _noAD, Action _AD, bool _activeAD);
    void Init(const std::string& _title, int _coins, const std::string& _ok, Action _a_ok);
    void EnableBtns(bool _b);
    void TwnLabel(int _from, int _to);

    void OnBeginShow() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Fill(const std::string& title, int coins, bool isDouble, Action confirm, Action back);
    void ShowVideoState();

    int i_coins = 0;
    bool b_enabled = true;
};
