#pragma once

#include "engine/base/Curve.h"
#include "engine/motion/Timeline.h"
#include "game/model/world/WorldMapKinds.h"

#include <optional>
#include <string>
#include <string_view>

class SceneObject;
class SpriteWidget;

// Texts and icons shared by the screens of the world map. Kinds are the values of BuildingInfo::giftType, ignoring
// upper and lower case.
namespace BuildingLook {

// "--:--" for 0, otherwise "00:59" or "01:00:00"; negative times are "00:00".
std::string TimeStr(int t);

std::optional<WorldMapReward> KindOf(std::string_view giftType);

// The icon of a kind, about 50 units wide. Empty and logged as an error if the kind is unknown.
void ShowIcon(SpriteWidget& icon, std::string_view giftType);
// The large icon, such as "icon_gem".
std::string GetSpriteName(std::string_view giftType);

// The jump animation of a number that has increased.
Sequence Jump(SceneObject& label, Vec3 rest, const Curve& curve);

}  // namespace BuildingLook
