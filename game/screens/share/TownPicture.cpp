#include "game/screens/share/TownPicture.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"

namespace {

const TileViewController* Board() {
    const ViewController* views = ViewController::Instance;
    const TileViewController* board = views ? views->tileView_self.Get() : nullptr;
    return board && board->size_x > 1 && board->trans_tile(0, 0) ? board : nullptr;
}

Camera* BoardCamera() {
    const TileViewController* board = Board();
    return board ? board->FindCamera() : nullptr;
}

}  // namespace

bool TownPicture::IsAvailable() { return BoardCamera() != nullptr; }

Rect TownPicture::PictureArea(float shape) {
    // Fractions of the board's width: margin at the sides, and upward offset for roofs and the horizon.
    constexpr float WIDTH_FACTOR = 1.1f, UPWARD_SHARE = 0.13f;
    const TileViewController* board = Board();
    const Camera* camera = BoardCamera();
    if (!board || !camera) return {};
    const int last = board->size_x - 1;
    const Vec2 left = camera->WorldToScreen(board->trans_tile(0, last)->Position());
    const Vec2 right = camera->WorldToScreen(board->trans_tile(last, 0)->Position());
    const float wide = (right.x - left.x) * static_cast<float>(board->size_x) / static_cast<float>(last);

    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    const float width = std::min(wide * WIDTH_FACTOR, screen.x), height = width / shape;
    const Vec2 middle = (left + right) / 2 + Vec2{0, wide * UPWARD_SHARE};
    // The area doesn't extend above the window, where the sky ends. Below the window there is more land.
    return {std::clamp(middle.x - width / 2, 0.0f, screen.x - width),
            std::min(std::max(middle.y - height / 2, 0.0f), screen.y - height), width, height};
}

std::shared_ptr<RenderTexture> TownPicture::Aim(Camera& camera, int width, int height) {
    const Camera* seen = BoardCamera();
    if (!seen) return nullptr;
    const Rect area = PictureArea(static_cast<float>(width) / static_cast<float>(height));
    const float unit = 2 * seen->f_halfHeight / static_cast<float>(Screen::Height());
    const Vec3 middle = seen->ScreenToWorld({area.x + area.width / 2, area.y + area.height / 2});
    camera.Object().SetPosition({middle.x, middle.y, seen->Object().Position().z});
    camera.f_halfHeight = area.height / 2 * unit;
    camera.f_near = seen->f_near;
    camera.f_far = seen->f_far;
    camera.SetLayers(seen->Layers());
    auto picture = std::make_shared<RenderTexture>("town", width, height, RenderTexture::Format{});
    camera.SetTarget(picture);
    return picture;
}
