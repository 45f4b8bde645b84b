#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>
#include <vector>

class Label;

// One skill of a character: its name in a row, which grows and tells what the skill does at each level. It only
// asks; its list answers, since the others make room.
class MPComponent_Char_Skill_Item : public Component {
public:
    using Action = std::function<void()>;

    // What a level makes of the skill; the character's own is lit.
    struct LvlHighlight {
        int i_lvl = 1;
        Ref<Label> lbl;
        void Bind(Binder& binder);
    };
    std::vector<LvlHighlight> l_lvl_highlight_lbls;
    Ref<UITweenerAnimation> anim;  // sets "Details", "Details_Active", "Details_Close" and "Close"
    Ref<UITweener> twn_details;    // while it runs, presses are ignored
    Ref<GenericMenuViewBtn> btn_demo, btn_details, btn_details_close;

    void Init(int level, Action show, Action hide, Action demo);
    void ShowDetails(int lvl);
    void HideDetails(Action callback);  // afterwards
    void Hide();                        // makes room
    void Show();

    void Bind(Binder& binder) override;

private:
    void OnDetails(const Action& action);
    void SetDetailsActive(bool active);

    Action a_show, a_hide, a_demo;
};
