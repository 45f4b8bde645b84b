#include "game/older/screens/OlderCharacters.h"

#include "engine/data/Texts.h"
#include "engine/widgets/Pictures.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/Chars.h"

namespace {

std::string DefaultSkin(const std::string& cID) { return "s" + cID.substr(1) + "_1"; }

}  // namespace

std::string OlderCharacters::IDOf(size_t slot) { return slot < COUNT ? Chars::ids[slot] : ""; }

bool OlderCharacters::IsKnown(const std::string& cID) {
    return std::find(Chars::ids.begin(), Chars::ids.begin() + COUNT, cID) != Chars::ids.begin() + COUNT;
}

std::string OlderCharacters::Describe(const std::string& cID) {
    return IsKnown(cID) ? Texts::Get("older_desc_" + cID) : "";
}

void OlderCharacters::ShowPortrait(TextureWidget& picture, const std::string& cID) {
    const bool isShown = IsKnown(cID) && ResourceController::Instance;
    picture.SetEnabled(isShown);
    if (isShown) picture.SetTexture(ResourceController::Instance->GetCharCircleIcon(cID, DefaultSkin(cID)));
}

void OlderCharacters::ShowFigure(TextureWidget& picture, const std::string& cID) {
    const bool isShown = IsKnown(cID) && ResourceController::Instance;
    picture.Object().SetActive(isShown);
    if (isShown) picture.SetTexture(ResourceController::Instance->GetCharSkinImage(cID, DefaultSkin(cID)));
}
