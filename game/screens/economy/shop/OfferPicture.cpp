#include "game/screens/economy/shop/OfferPicture.h"

#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "game/model/shell/Utils.h"

void OfferPicture::Show(const Ref<TextureWidget>& widget, const std::string& name) {
    if (!widget) return;
    TexturePtr picture;
    const auto file = name.empty() ? std::nullopt : Resources::FindFile("IAP/" + name + ".png");
    if (file) picture = Texture::FromFile("IAP/" + name, file->string(), {});
    widget->SetTexture(picture);
    widget->SetEnabled(picture != nullptr);
}

void OfferPicture::ShowLocalized(const Ref<TextureWidget>& widget, const std::string& name) {
    Show(widget, name.empty() ? name : name + Tarvik::Utils::LangToSuffix(Texts::Language()));
    if (widget && widget->GetTexture()) widget->UseNaturalSize();
}
