#pragma once

#include "game/records/CharData.h"
#include "game/screens/matches/MPComponent_Char_Skill_Item.h"

// The skills of one character. One of them is open at a time: the others fold away meanwhile.
class MPComponent_Char_Skill_List : public Component {
public:
    using Clicked = std::function<void(int skill)>;

    std::vector<Ref<MPComponent_Char_Skill_Item>> l_items;

    // Of a character whom the player doesn't own, the first level is lit.
    void Init(const std::string& cID, const Clicked& clickedInfo, const Clicked& hideInfo, const Clicked& clickedDemo);
    void ShowInfo(int i);
    void HideInfo(int i);
    void ShowDemo(int i);  // its film, if there is one

    void Bind(Binder& binder) override;

private:
    CharData m_char;
};
