#include "game/screens/matches/MPComponent_Char_Btn.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Pictures.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/matches/CharacterPlates.h"

REGISTER_COMPONENT(MPComponent_Char_Btn);

void MPComponent_Char_Btn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex_icon);
    FIELD(btn_click);
    FIELD(go_energyBubble);
    FIELD(go_lockBubble);
    FIELD(go_selected);
    FIELD(s_cID);
}

void MPComponent_Char_Btn::Init(const std::string& cID, std::function<void()> selected) {
    s_cID = cID;
    tex_icon->SetTexture(ResourceController::Instance->GetCharCircleIcon(cID, {}));
    tex_icon->UseNaturalSize();
    CharacterPlates::Bind(btn_click, "mp_change_btn", std::move(selected));
}

void MPComponent_Char_Btn::Refresh(bool selected) const {
    go_lockBubble->SetActive(GameUtils::IsCharLocked(s_cID));
    go_selected->SetActive(selected);
}

void MPComponent_Char_Btn::OnFrame() {
    const CharData* character = GameUtils::IsCharOwned(s_cID) ? PlayerData::Instance().GetCharData(s_cID) : nullptr;
    go_energyBubble->SetActive(character && character->i_energyLeft == 0);
}
