/*
 * Chooses sprites and texts for rewards, skills and achievements. For a reward, LookOf first
 * builds a Look from the kind and the theme, and SetWidgetByUFOReward then applies it to the
 * sprite and the optional labels. Skills and achievements are looked up directly by their id.
 */
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/GameUtils.h"
#include "game/records/Skill.h"
#include "game/records/UFOReward.h"

namespace {

// Display of a reward: sprite, and either a name below it or an amount, which is shown even where names are hidden.
struct Look {
    std::string s_sprite, s_name, s_amount;
};

Look Gems(int amount) { return {"currency", {}, Format::Number(amount, "N0")}; }
Look DoubleGems(float minutes) { return {"icon_doubleGem", {}, Format::Number(minutes) + " " + Texts::Get("minutes")}; }

// Two themes have their own tool icons.
Look Tool(const std::string& name, std::string_view theme) {
    const bool isOwn = theme == "RU" || theme == "FR";
    return {(isOwn ? "icon_item_" : "icon_") + name, Texts::Get(name), {}};
}
// Needs its own choice because the sprite names don't follow the pattern in Tool: that would give
// "icon_item_renew" for both special themes and "icon_renew" elsewhere.
Look RenewTool(std::string_view theme) {
    const char* sprite = theme == "RU"   ? "icon_item_renew"
                         : theme == "FR" ? "icon_item_removeminors"
                                         : "icon_removeminors";
    return {sprite, Texts::Get("renew"), {}};
}

Look LookOf(UFOReward reward, std::string_view theme) {
    switch (reward) {
        case UFOReward::gem_30:
        case UFOReward::gem_40:
        case UFOReward::gem_50:
        case UFOReward::gem_500:
        case UFOReward::gem_800:
        case UFOReward::gem_1000:
        case UFOReward::gem_1200:
        case UFOReward::gem_1500:
        case UFOReward::gem_2000: return Gems(PendingPrizes::GemsOf(reward));
        case UFOReward::gem2_3m:
        case UFOReward::gem2_10m:
        case UFOReward::gem2_20m:
        case UFOReward::gem2_30m: return DoubleGems(PendingPrizes::DoubleGemsMinutes(reward));
        case UFOReward::Remove: return Tool("remove", theme);
        case UFOReward::Rewind: return Tool("rewind", theme);
        case UFOReward::Upgrade: return Tool("upgrade", theme);
        case UFOReward::Swap: return Tool("swap", theme);
        case UFOReward::Shuffle: return Tool("shuffle", theme);
        case UFOReward::Renew: return RenewTool(theme);
    }
    // A value without a case shows the rewind icon with its number as the name, so it can be
    // recognized on the screen.
    return {"icon_rewind", std::to_string(static_cast<int>(reward)), {}};
}

// The transparent comparison std::less<> lets AchSpriteName search with a string_view without
// building a string.
std::map<std::string, std::string, std::less<>> MakeAchievementSprites() {
    std::map<std::string, std::string, std::less<>> sprites{
        {"a_s15", "UFO"},          {"a_s16", "continue"},      {"a_s17", "useitems"},  {"a1", "wingame"},
        {"a2", "finishgame"},      {"a3", "refill"},           {"a4", "double"},       {"a5", "10ads"},
        {"a6", "100ads"},          {"a7", "1000ads"},          {"a8", "ads"},          {"s_1", "stageFinish_10"},
        {"s_2", "stageFinish_50"}, {"s_3", "stageFinish_100"}, {"s_4", "stageFinish"},
    };
    // Adds "a_s1" as "Lvl3" up to "a_s14" as "Lvl16". It stops there because "a_s15" to "a_s17"
    // have names of their own in the list above.
    for (int i = 1; i <= 14; ++i) sprites[fmt::format("a_s{}", i)] = fmt::format("Lvl{}", i + 2);
    return sprites;
}

}  // namespace

void GameUtils::SetWidgetByUFOReward(SpriteWidget& sprite, Label* label, UFOReward reward, Label* alwaysShown,
                                     std::string_view theme) {
    const Look look = LookOf(reward, theme);
    sprite.SetSpriteName(look.s_sprite);
    // An empty name marks a reward shown by amount, such as gems. Tools have a name and keep the
    // colour the widget already has.
    if (look.s_name.empty()) sprite.SetColour({});  // white
    // Both labels are set even if the text is empty, which clears what an earlier reward left in a
    // reused widget.
    if (label) label->SetText(look.s_name);
    if (alwaysShown) alwaysShown->SetText(look.s_amount);
    // Comes after the sprite is set, since the size depends on the picture.
    sprite.UseNaturalSize();
}

// An unknown skill matches none of the comparisons, so the widget keeps its previous sprite and is
// merely resized.
void GameUtils::SetWidgetBySkill(SpriteWidget& sprite, std::string_view skill) {
    if (skill == Skill::hathren) sprite.SetSpriteName("ingame_icon_char_3");
    if (skill == Skill::quiller) sprite.SetSpriteName("ingame_icon_char_2");
    if (skill == Skill::mirelle) sprite.SetSpriteName("ingame_icon_char_4");
    if (skill == Skill::renkin) sprite.SetSpriteName("ingame_icon_char_1");
    sprite.UseNaturalSize();
}

std::string GameUtils::AchSpriteName(std::string_view achievementID) {
    // Built on the first call and reused afterwards.
    static const auto SPRITES = MakeAchievementSprites();
    const auto found = SPRITES.find(achievementID);
    return "Achievement_" + (found == SPRITES.end() ? "lvl3" : found->second);
}
