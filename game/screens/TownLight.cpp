/*
 * Gives pictures outside the board its current light: ground and buildings take a colour, windows
 * take the lit share as their alpha.
 */
#include "game/screens/TownLight.h"

#include "engine/widgets/Pictures.h"
#include "game/board/TileViewController.h"
#include "game/screens/root/UIController.h"

void TownLight::Add(Sprite2DWidget& picture, Part part) { l_parts.emplace_back(&picture, part); }

void TownLight::Update() const {
    const TileViewController* board = UIController::Instance ? UIController::Instance->tileView.Get() : nullptr;
    // Without a board the pictures keep the light they had last.
    if (!board) return;
    for (const auto& [picture, part] : l_parts) {
        if (!picture) continue;
        if (part == Part::Windows)
            picture->SetAlpha(board->lights.LitShare());
        else
            picture->SetColour(part == Part::Ground ? board->lights.color_sky : board->lights.color_building);
    }
}
