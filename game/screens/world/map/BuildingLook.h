#pragma once

#include "engine/base/Curve.h"
#include "engine/motion/Timeline.h"
#include "game/model/world/WorldMapKinds.h"

#include <optional>
#include <string>
#include <string_view>

class SceneObject;
class SpriteWidget;

// What the screens of the world map write and draw alike. Kinds are those of BuildingInfo::giftType, in any
// letter case.
namespace BuildingLook {

// "--:--" for 0, else "00:59", "01:00:00"; negative times are "00:00".
std::string TimeStr(int t);

std::optional<WorldMapReward> KindOf(std::string_view giftType);

// The icon of a kind, about 50 wide. Empty after an error when the kind is unknown.
void ShowIcon(SpriteWidget& icon, std::string_view giftType);
// The large one: "icon_gem".
std::string GetSpriteName(std::string_view giftType);

// A number that has grown leaps up and comes back to its place of rest.
Sequence Jump(SceneObject& label, Vec3 rest, const Curve& curve);

}  // namespace BuildingLook
