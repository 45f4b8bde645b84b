/*
 * Shows one reward as an icon with an amount. ConfigRewardItem fills the item, SetNumber follows
 * later changes of the amount, and DoJumpAnim shows it doubled.
 */
#include "game/screens/world/map/MapRewardItem.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/screens/world/map/Star.h"

REGISTER_COMPONENT(MapRewardItem);
REGISTER_COMPONENT(Star);

void MapRewardItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sprite_reward);
    FIELD(lbl_reward);
    FIELD(lbl_curve);
}

void MapRewardItem::SetNumber(int num) {
    localNum = num;
    lbl_reward->SetText(Format::Number(num, "N0"));
}

void MapRewardItem::ConfigRewardItem(const std::string& text, int num, const std::string& spriteName) {
    constexpr int MAX_WIDTH = 88, MAX_HEIGHT = 82;
    Object().SetActive(true);
    lbl_reward->SetText(text);
    localNum = num;
    sprite_reward->SetSpriteName(spriteName);
    sprite_reward->UseNaturalSize();
    const int width = sprite_reward->Width(), height = sprite_reward->Height();
    // An icon without a size would lead to a division by zero below.
    if (width <= 0 || height <= 0) return;
    // The longer side decides: 50 × 100 becomes 41 × 82, and 100 × 50 becomes 88 × 44.
    if (width < height)
        sprite_reward->SetSize(width * MAX_HEIGHT / height, MAX_HEIGHT);
    else
        sprite_reward->SetSize(MAX_WIDTH, height * MAX_WIDTH / width);
}

void MapRewardItem::DoJumpAnim() {
    // Only the text doubles; localNum keeps the single amount.
    lbl_reward->SetText(Format::Number(localNum * 2, "N0"));
    SceneObject& label = lbl_reward->Object();
    // The current position is taken as the resting one, so the label must not be in mid-jump here.
    BuildingLook::Jump(label, label.LocalPosition(), lbl_curve);
}

void Star::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(yellowStar);
}
