/*
 * Translates between the gift type names in the building data and what the world map shows: reward
 * kinds, icon names, time texts and the jump of a label. KindOf, ShowIcon and GetSpriteName all go
 * through FindKind, so an unknown name is logged there and each of them falls back to an empty
 * result.
 */
#include "game/screens/world/map/BuildingLook.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"

#include <fmt/format.h>
#include <array>

namespace {

using enum WorldMapReward;

struct GiftKind {
    std::string_view name;
    WorldMapReward reward;
    std::string_view icon, largeIcon;
};
// The names must stay in lower case, because FindKind lowers only the text it is given. Two names
// may share a reward, as "gem" and "diamond" do.
constexpr std::array<GiftKind, 7> GIFT_KINDS{{
    {"gem", Diamond, "currency", "icon_gem"},
    {"diamond", Diamond, "currency", "icon_gem"},
    {"renew", Renew, "icon_worldmap_removeminors", "icon_removeminors"},
    {"rewind", Rewind, "icon_worldmap_rewind", "icon_rewind"},
    {"remove", Remove, "icon_worldmap_remove", "icon_remove"},
    {"upgrade", Upgrade, "icon_worldmap_upgrade", "icon_upgrade"},
    {"ticket", Ticket, "icon_worldmap_ticket", "icon_ticket"},
}};

const GiftKind* FindKind(std::string_view giftType) {
    const auto isSame = [](char a, char b) { return a == (b >= 'A' && b <= 'Z' ? b - 'A' + 'a' : b); };
    const auto found = std::ranges::find_if(
        GIFT_KINDS, [&](const GiftKind& kind) { return std::ranges::equal(kind.name, giftType, isSame); });
    if (found != GIFT_KINDS.end()) return &*found;
    Log::Error("wrong giftType:{}", giftType);
    return nullptr;
}

}  // namespace

std::optional<WorldMapReward> BuildingLook::KindOf(std::string_view giftType) {
    const GiftKind* kind = FindKind(giftType);
    return kind ? std::optional(kind->reward) : std::nullopt;
}

std::string BuildingLook::TimeStr(int t) {
    if (t == 0) return "--:--";
    // Callers can pass -1 to get "00:00", since 0 itself is taken by the dashes.
    const int s = std::max(t, 0);
    if (s < 3600) return fmt::format("{:02}:{:02}", s / 60, s % 60);
    // 3725 gives 1 hour, 125 / 60 = 2 minutes and 5 seconds: "01:02:05".
    return fmt::format("{:02}:{:02}:{:02}", s / 3600, s % 3600 / 60, s % 60);
}

void BuildingLook::ShowIcon(SpriteWidget& icon, std::string_view giftType) {
    const GiftKind* kind = FindKind(giftType);
    icon.SetSpriteName(kind ? std::string(kind->icon) : std::string());
    if (kind) icon.UseNaturalSize();  // 53 × 49 for gems
}

std::string BuildingLook::GetSpriteName(std::string_view giftType) {
    const GiftKind* kind = FindKind(giftType);
    return kind ? std::string(kind->largeIcon) : std::string();
}

Sequence BuildingLook::Jump(SceneObject& label, Vec3 rest, const Curve& curve) {
    constexpr float JUMP_HEIGHT = 20;
    constexpr double JUMP_SECONDS = 0.3;
    const auto rise = [&label, rest](float factor) { label.SetLocalPosition(rest + Vec3{0, JUMP_HEIGHT * factor}); };
    return Sequence()
        .Append(Tween::Float(0, 1, JUMP_SECONDS, rise).SetEase(curve))
        .AppendCallback([&label, rest] { label.SetLocalPosition(rest); })
        .SetTarget(&label);
}
