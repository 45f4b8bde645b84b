/*
 * Leaves all three calls empty: nothing is opened or sent.
 */
#include "game/services/OutsideServices.h"

void OutsideServices::OpenStorePage() {}
void OutsideServices::OpenPublisherPage(std::string_view) {}
void OutsideServices::SendComment(const PopupCommentComponent::Form&) {}
