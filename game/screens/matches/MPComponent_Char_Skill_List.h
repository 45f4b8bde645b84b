#pragma once

#include "game/records/CharData.h"
#include "game/screens/matches/MPComponent_Char_Skill_Item.h"

// The skills of one character. Only one skill can be expanded at a time; the others are hidden meanwhile.
class MPComponent_Char_Skill_List : public Component {
public:
    using Clicked = std::function<void(int skill)>;

    std::vector<Ref<MPComponent_Char_Skill_Item>> l_items;

    // For characters that the player doesn't own, level 1 is highlighted.
    void Init(const std::string& cID, const Clicked& clickedInfo, const Clicked& hideInfo, const Clicked& clickedDemo);
    void ShowInfo(int i);
    void HideInfo(int i);
    void ShowDemo(int i);  // plays the film of the skill, if there is one

    void Bind(Binder& binder) override;

private:
    CharData m_char;
};
