// What characters and skins cost: paid actions, videos, and the ways out to a clip or a store.

#include "game/multiplayer/screens/UIController_MP.h"

void UIController_MP::Char_LvlUp(const std::string& /*cID*/) {}
void UIController_MP::Char_Unlock(const std::string& /*cID*/) {}
void UIController_MP::Char_RefillEnergy(const std::string& /*cID*/) {}
void UIController_MP::Char_SkillPreview(const std::string& /*ytID*/) {}
void UIController_MP::Char_SkillPreview_Close() {}
void UIController_MP::Char_GoToAppStore(const std::string& /*cID*/) {}
void UIController_MP::Skin_Buy(const std::string& /*sID*/, bool /*popup*/) {}
void UIController_MP::Skin_AD(const std::string& /*sID*/, bool /*popup*/) {}
void UIController_MP::Skin_UnlockChar(const std::string& /*cID*/) {}
void UIController_MP::Skin_RefillEnergy(const std::string& /*cID*/) {}
void UIController_MP::Skin_GoToAppStore() {}
