#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>
#include <vector>

class Label;

// One skill of a character: a row that expands to describe the skill at each level. Presses only call the callbacks;
// the list decides what opens, because the other rows have to make room.
class MPComponent_Char_Skill_Item : public Component {
public:
    using Action = std::function<void()>;

    // The description of the skill at one level; that of the character's current level is highlighted.
    struct LvlHighlight {
        int i_lvl = 1;
        Ref<Label> lbl;
        void Bind(Binder& binder);
    };
    std::vector<LvlHighlight> l_lvl_highlight_lbls;
    Ref<UITweenerAnimation> anim;  // animation sets "Details", "Details_Active", "Details_Close", "Close"
    Ref<UITweener> twn_details;    // presses are ignored while it runs
    Ref<GenericMenuViewBtn> btn_demo, btn_details, btn_details_close;

    void Init(int level, Action show, Action hide, Action demo);
    void ShowDetails(int lvl);
    void HideDetails(Action callback);  // calls back when closed
    void Hide();                        // makes room for the details of another skill
    void Show();

    void Bind(Binder& binder) override;

private:
    void SetDetailsCallback(const Action& action);
    void SetDetailsActive(bool active);

    Action a_show, a_hide, a_demo;
};
