#include "game/data/GameUtils.h"

std::string GameUtils::DefaultSkin(std::string_view characterID) {
    std::string skin(characterID);
    std::replace(skin.begin(), skin.end(), 'c', 's');
    return skin + "_1";
}
