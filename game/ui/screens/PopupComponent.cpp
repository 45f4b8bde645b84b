/*
 * Registers the component; each way of filling it accepts its arguments without effect, so no
 * action is kept or run.
 */
#include "game/ui/screens/PopupComponent.h"

#include "engine/draw/Text.h"

REGISTER_COMPONENT(PopupComponent);

void PopupComponent::Init(const std::string&, const std::string&, const std::string&, Action, Action, bool) {}
void PopupComponent::InitAD(const std::string&, const std::string&, Action, Action) {}
void PopupComponent::Init(const std::string&, const std::string&, Action, TextAlign) {}
