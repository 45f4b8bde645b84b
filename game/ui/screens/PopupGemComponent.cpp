/*
 * Registers the component; each way of filling it takes a message, an amount and its actions
 * without using them. No action is kept or run, and f_invalidateTimer isn't touched.
 */
#include "game/ui/screens/PopupGemComponent.h"

REGISTER_COMPONENT(PopupGemComponent);

void PopupGemComponent::Init(const std::string&, int, const std::string&, const std::string&, Action, Action) {}
void PopupGemComponent::Init(const std::string&, int, const std::string&, Action, Action) {}
void PopupGemComponent::InitSingle(const std::string&, int, const std::string&, Action) {}
void PopupGemComponent::InitTicketNotEnough(const std::string&, int, const std::string&, Action) {}
void PopupGemComponent::InitHeartNotEnough(const std::string&, int, const std::string&, Action) {}
void PopupGemComponent::InitAcquireHeart(const std::string&, int, const std::string&, Action) {}
