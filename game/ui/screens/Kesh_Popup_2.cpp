/*
 * Registers the component; Init ignores its arguments and runs neither action.
 */
#include "game/ui/screens/Kesh_Popup_2.h"

REGISTER_COMPONENT(Kesh_Popup_2);

void Kesh_Popup_2::Init(const std::string&, const std::string&, const std::string&, Action, Action, bool) {}
