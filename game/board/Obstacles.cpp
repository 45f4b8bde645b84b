#include "game/board/Obstacles.h"

#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/board/TileView.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(iceBlock);
REGISTER_COMPONENT(RoadBlock);
REGISTER_COMPONENT(TileBlock);

// --- ice

void iceBlock::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("picture", sprite);
    FIELD(animation);
}

void iceBlock::PlayTileAnimation(int maxlevel) {
    constexpr float NEXT_LAYER_DELAY = 0.35f + 0.7f;  // starts when the previous layer has grown
    Object().SetActive(true);
    SetLevel(1);
    AudioSet::playSFX("appear_ice");
    if (maxlevel < 2) return;
    Sequence().SetId("tiles").SetTarget(this).AppendInterval(NEXT_LAYER_DELAY).AppendCallback([this, maxlevel] {
        SetLevel(maxlevel);
        AudioSet::playSFX("appear_ice");
    });
}

void iceBlock::SetLevel(int level) {
    if (ResourceController::Instance) sprite->SetSprite(ResourceController::Instance->GetIceBlockSprite(level));
    animation->Play("show");
}

void iceBlock::ShowAtOnce() {
    Object().SetActive(true);
    animation->Finish("show", true);
}

void iceBlock::Hide() { Object().SetActive(false); }
void iceBlock::UpdateSortingOrder(int value) { sprite->SetOrder(value); }
void iceBlock::UpdateColor(Colour colour) { sprite->SetColour(colour); }

// --- building site

void RoadBlock::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("picture", sprite);
    FIELD(animation);
}

void RoadBlock::Show() {
    AudioSet::playSFX("appear_block");
    animation->Play("show", true, [this] { unlockColorSet = true; });
}

void RoadBlock::ShowAtOnce() {
    animation->Finish("show", true);
    unlockColorSet = true;
}

void RoadBlock::UpdateSortingOrder(int depth) { sprite->SetOrder(depth); }

void RoadBlock::UpdateColor(Colour colour) {
    if (unlockColorSet) sprite->SetColour(colour);
}

// --- pond

void TileBlock::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("picture", sprite);
    FIELD(pond);
    FIELD(animation);
}

void TileBlock::SetSprite(const Sprite* cell) { sprite->SetSprite(cell); }

void TileBlock::Show() {
    AudioSet::playSFX("appear_gap");
    ShowAnimationProcessing = true;
    animation->Play("show", true, [this] { EndShow(); });
}

void TileBlock::ShowAtOnce() {
    animation->Finish("show", true);
    EndShow();
}

void TileBlock::EndShow() {
    ShowAnimationProcessing = false;
    tileAlpha = 0.5f;
}

void TileBlock::UpdateSortingOrder(int depth) {
    sprite->SetOrder(depth);
    pond->SetOrder(depth + 1);
}

void TileBlock::UpdateColor(Colour colour) {
    if (ShowAnimationProcessing) return;
    sprite->SetColour(colour.WithAlpha(tileAlpha));
    pond->SetColour(colour.WithAlpha(pond->Alpha()));
}
