#include "game/screens/themes/CountryLandscape.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/TweenUtils.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(CountryLandscape);

void CountryLandscape::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr_before);
    FIELD(spr_now);
    FIELD(spr_ground);
    FIELD(twn_now);
    FIELD(b_onlyWide);
}

void CountryLandscape::OnFrame() {
    if ((b_onlyWide && !WhenWide::IsWide(Object())) || s_nextAtlas.empty() || spr_now->AtlasName() == s_nextAtlas)
        return;
    const Atlas* next = Atlas::Find(s_nextAtlas);
    // Driven games wait, so that their pictures don't depend on the speed of the machine.
    if (next && (next->GetTexture()->IsRead() || Clock::IsManual())) FadeToNext();
}

void CountryLandscape::FadeToNext() {
    const std::string before = spr_before->AtlasName();
    spr_before->SetSprite(spr_now->AtlasName(), spr_now->SpriteName());
    spr_now->SetSprite(s_nextAtlas, "landscape");
    if (spr_ground) spr_ground->SetSprite(s_nextAtlas, "ground");
    if (before.starts_with("landscape_") && before != s_nextAtlas) Atlas::Find(before)->Release();
    Tarvik::Utils::ResetAndPlay(*twn_now, true);
}

// Frees the graphics memory while the selection is closed.
void CountryLandscape::OnDisable() {
    for (const Ref<SpriteWidget>& picture : {spr_before, spr_now, spr_ground}) {
        if (!picture || !picture->GetSprite()) continue;
        picture->GetSprite()->m_atlas->Release();
        picture->SetSprite("interface", "");
    }
}
