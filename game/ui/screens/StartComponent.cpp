#include "game/ui/screens/StartComponent.h"

REGISTER_COMPONENT(StartComponent);

void StartComponent::ShowCont(bool) {}
void StartComponent::TitleStart() {}
void StartComponent::ContinueGame() {}
