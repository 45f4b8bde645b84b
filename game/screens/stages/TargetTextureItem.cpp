#include "game/screens/stages/TargetTextureItem.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Resources.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/Utils.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/HintManager.h"

REGISTER_COMPONENT(TargetTextureItem);

void TargetTextureItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spriteRender);
    FIELD(iceBlock);
    FIELD(frost);
    FIELD(lbl_bottomRight);
    FIELD(starSprite);
    FIELD(anim);
    FIELD(vfxPos);
    FIELD(GuideFinger);
    FIELD(localBuildCount, {.readOnly = true});
}

// --- required buildings

void TargetTextureItem::Init(int buildCount, int level, const std::string& mapID) {
    isIceBlock = false;
    Show(level, buildCount, mapID);
    iceBlock->Object().SetActive(false);
    frost->SetActive(false);
}

void TargetTextureItem::InitBlock(const TileProperty& cell, int totalCount, const std::string& mapID) {
    isIceBlock = true;
    localStrength = cell.rewindData.count;
    Show(cell.level, totalCount, mapID);
    const Sprite* ice = ResourceController::Instance->GetIceBlockSprite(cell.count);
    iceBlock->SetSprite(ice);
    if (ice) FitParts(*ice);
    iceBlock->Object().SetActive(true);
    frost->SetActive(true);
}

void TargetTextureItem::Show(int level, int count, const std::string& mapID) {
    localBuildLv = level;
    localBuildCount = localSucceedCount = count;
    lockSprite = Resources::Load<Sprite>(Tarvik::Utils::GetBuildingIconPath(level, mapID));
    if (lockSprite) FitParts(*lockSprite);
    spriteRender->SetSprite(lockSprite.get());
    lbl_bottomRight->Object().SetActive(count > 1);
    lbl_bottomRight->SetText(Format::Text("[8B8C83FF]{0}[-][F98630FF]/{1}[-]", "0", count));
    ShowStar(false);
}

// "seen" includes the ice around the building.
void TargetTextureItem::FitParts(const Sprite& seen) {
    constexpr Vec2 SIZE{126, 116};
    constexpr float GROUND_Y = -22;
    for (const Ref<Sprite2DWidget>& part : {spriteRender, iceBlock}) Fit(*part, seen, SIZE, GROUND_Y);
}

void TargetTextureItem::Fit(Sprite2DWidget& picture, const Sprite& seen, Vec2 size, float ground) {
    constexpr float CELL_OFFSET = 144;  // pixels from the centre of such pictures down to the centre of their cell
    const float scale = std::min(size.x / seen.w, size.y / seen.h);
    const Vec2 whole = seen.Size() * scale;
    picture.SetSize(static_cast<int>(whole.x), static_cast<int>(whole.y));
    picture.Object().SetLocalPosition({0, ground + CELL_OFFSET * scale, 0});
}

bool TargetTextureItem::IsSameIce(const TileProperty& cell) const {
    return isIceBlock && cell.level == localBuildLv && cell.rewindData.count == localStrength;
}

// --- progress

bool TargetTextureItem::IsFinish() const { return starSprite->SpriteName() != NOT_DONE_ICON; }

void TargetTextureItem::ShowStar(bool isDone) { starSprite->SetSpriteName(isDone ? DONE_ICON : NOT_DONE_ICON); }

void TargetTextureItem::ShowCount() {
    const int done = localSucceedCount - localBuildCount;
    const char* look = localBuildCount > 0 ? "[F98630FF]{0}[-][F98630FF]/{1}[-]" : "[C6FF01FF]{0}/{1}[-]";
    lbl_bottomRight->SetText(Format::Text(look, done, localSucceedCount));
}

void TargetTextureItem::SetMissing(int missing, Vec3 worldFrom) {
    if (missing == localBuildCount) return;
    const bool isUndone = missing > localBuildCount;
    localBuildCount = missing;
    localFrom = worldFrom;
    if (isUndone) {
        ShowStar(false);
        return ShowCount();
    }
    if (missing <= 0 && !IsFinish()) AudioSet::playSFX("completed_stage_mission");
    PlayVFX();
}

void TargetTextureItem::PlayVFX() {
    if (!Flights::Instance) return Land();
    Flights::Instance->DOLevelStarTrail(localFrom, vfxPos->Position(), &Object(), [item = Ref(this)] {
        if (!item) return;
        if (Flights::Instance) Flights::Instance->DoLevelEndVFX(item->vfxPos->Position(), &item->Object());
        item->Land();
    });
}

// The number may have changed during the flight, so the current one is shown.
void TargetTextureItem::Land() {
    ShowCount();
    anim->Play("jump");
    if (localBuildCount > 0 || IsFinish()) return;
    ShowStar(true);
    anim->Play("star");
}

void TargetTextureItem::ShowSucceedUI() {
    localBuildCount = 0;
    ShowCount();
    ShowStar(true);
}
