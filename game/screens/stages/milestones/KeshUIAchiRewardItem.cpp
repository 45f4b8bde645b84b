#include "game/screens/stages/milestones/KeshUIAchiRewardItem.h"

#include "engine/base/Enums.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(KeshUIAchiRewardItem);

void KeshUIAchiRewardItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_number);
    FIELD(sp_icon);
    FIELD(go_get);
    FIELD(go_notget);
}

void KeshUIAchiRewardItem::OnCreate() {
    animationController = Object().Get<UITweenerAnimation>();
    if (lbl_number && sp_icon && animationController) return;
    DebugLog::LogError("{0} lacks its {1}", Object().Path(), lbl_number ? "sp_icon" : "lbl_number");
    SetEnabled(false);
}

void KeshUIAchiRewardItem::Refresh(const KeshGameAchi1Reward& data, bool v) {
    if (!IsEnabled()) return;
    static constexpr EnumTable<KeshGameAchi1Reward::ItemType, const char*> ICONS{
        "currency", "icon_rewind", "icon_remove", "icon_removeminors", "icon_upgrade"};
    animationController->Finish("getReward", false);
    sp_icon->SetSpriteName(ICONS[data.itemType]);
    sp_icon->UseNaturalSize();
    lbl_number->SetText(Format::Number(data.IsGems() ? data.gems : data.itemCount, "N0"));
    if (go_get) go_get->SetLocalScale({v ? 1.0f : 0.0f, 1, 1});
    if (go_notget) go_notget->SetLocalScale({v ? 0.0f : 1.0f, 1, 1});
}

void KeshUIAchiRewardItem::Darken() {
    if (IsEnabled()) animationController->Finish("random", false);
}

void KeshUIAchiRewardItem::playDrawAni() {
    if (!IsEnabled()) return;
    animationController->Play("random");
    AudioSet::playSFX("random_item");
}

void KeshUIAchiRewardItem::PlayRefreshAni() {
    if (IsEnabled()) animationController->Play("refresh");
}

void KeshUIAchiRewardItem::PlayGetRewardAni() {
    if (!IsEnabled()) return;
    animationController->Play("getReward");
    AudioSet::playSFX("got_new_item");
}
