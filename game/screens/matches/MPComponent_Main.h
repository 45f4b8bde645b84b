#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextField.h"
#include "game/match/rooms/MPType.h"
#include "game/screens/matches/MPScreen.h"

// The first screen of multiplayer: the player's name and level, and the type of match. It has two panels, one for
// public matches and one for private rooms.
class MPComponent_Main : public MPScreen {
public:
    static inline Event<MPType> OnNext{"MPComponent_Main.OnNext"};
    static inline Event<> OnLeave{"MPComponent_Main.OnLeave"};
    static inline Event<const std::string&, bool> OnChangeName{"MPComponent_Main.OnChangeName"};

    Ref<TextField> input_name;
    Ref<GenericMenuViewBtn> btn_name;  // focuses the text field
    Ref<ProgressBar> sld_exp;
    Ref<Label> lbl_lvl, lbl_coin_mul, lbl_exp_mul;
    Ref<GenericMenuViewBtn> btn_private, btn_public, btn_back;
    Ref<GenericMenuViewBtn> btn_join, btn_host, btn_private_back;
    Ref<SceneObject> go_private, go_public;

    void Init(bool isPublic) { b_public = isPublic; }  // selects the panel that is shown first
    void ShowCustom(bool isPrivate);                   // the panel of private rooms, or that of public matches
    bool IsQuickMatch() const { return b_public; }

    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnBack() override;
    void HandleKeys(bool back, bool enter) override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void FillKeyboardMenu();
    void UpdateLevel();
    void ShowLevel();
    void SendName();

    std::pair<int, float> m_shownLevel;  // level and experience, as displayed
    bool b_public = true;
    bool b_nameChanged = false;  // true: a changed name hasn't been sent yet
};
