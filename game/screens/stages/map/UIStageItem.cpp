#include "game/screens/stages/map/UIStageItem.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/scene/Template.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/Utils.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/records/Countries.h"
#include "game/screens/stages/map/StageMotion.h"
#include "game/session/GameController.h"

#include <numbers>

REGISTER_COMPONENT(UIStageItem);

void UIStageItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sp_icon);
    FIELD(lbl_name);
    FIELD(go_earth);
    FIELD(tr_congBegin);
    FIELD(twn_unlock);
    FIELD(twn_tip);
    FIELD(myIndex);
    FIELD(curIndex);
}

void UIStageItem::OnEnable() { Listen(LocalizationController::OnLocalizationUpdate, &UIStageItem::UpdateUI); }

// --- looks

const char* UIStageItem::SpriteName() const {
    const bool isLast = myIndex == curIndex && myIndex == maxCount;
    if (myIndex < curIndex || (isLast && GameController::Instance->IsFinishLevel(myIndex))) return finishSpName;
    return myIndex == curIndex ? unlockedSpName : lockedSpName;
}

void UIStageItem::UpdateUI() {
    static constexpr Colour INK = Colour::Hex(0x2B3A5C), WHITE, PALE = Colour::Hex(0x8A95AB);
    if (!Ensure(sp_icon, "UIStageItem.sp_icon is empty") || !Ensure(lbl_name, "UIStageItem.lbl_name is empty")) return;
    const std::string_view look = SpriteName();
    sp_icon->SetSpriteName(std::string(look));
    lbl_name->SetColour(look == finishSpName ? INK : look == unlockedSpName ? WHITE : PALE);
    std::string name = Texts::Get("stage_x");
    const std::string number = std::to_string(myIndex);
    for (size_t at = name.find('X'); at != std::string::npos; at = name.find('X', at + number.size()))
        name.replace(at, 1, number);
    lbl_name->SetText(name);
    if (go_earth) go_earth->SetActive(HasWorldBuilding());
}

// --- the building it unlocks

bool UIStageItem::HasWorldBuilding() const { return CountryBuildDataBuilder::HasWorldBuilding(myIndex); }

void UIStageItem::GetWorldBuildingInfo(std::string& buildname, std::string& iconpath) const {
    std::string country;
    int level = 1;
    CountryBuildDataBuilder::GetBuildingInfo(myIndex, country, level);
    iconpath = Tarvik::Utils::GetBuildingIconPath(level, country);
    buildname = Texts::Get(Format::Text("building_name_{0}_{1}", level, Country::KeyOf(country)));
}

BuildingInfo* UIStageItem::GetWorldBuildingInfo() const { return CountryBuildDataBuilder::GetBuildingInfo(myIndex); }
int UIStageItem::GetBuildIndex() const { return CountryBuildDataBuilder::GetBuildingIndex(myIndex); }
std::string UIStageItem::GetBuildingCountryName() const {
    return CountryBuildDataBuilder::GetBuildingCountryName(myIndex);
}

// --- motion

// Also plays a ring of stars.
void UIStageItem::PlayUnlockAnim(float delay) {
    constexpr double STARS_SECONDS = 1.5;
    twn_unlock->Sample(0, false);
    StageMotion::PlayLater(*twn_unlock, delay, [this] {
        SceneObject* stars = Template::MakeFrom("templates/effects/StageStars", &Object());
        if (!stars) return;
        Sequence().SetTarget(stars).AppendInterval(STARS_SECONDS).AppendCallback([stars] { stars->Destroy(); });
    });
}

void UIStageItem::PlayTipAnim(float delay) { StageMotion::PlayLater(*twn_tip, delay); }

void UIStageItem::StopAnim() {
    for (const Ref<UITweener>& tweener : {twn_unlock, twn_tip}) StageMotion::Stop(*tweener);
    Object().SetLocalScale(1);
}

// --- presses

void UIStageItem::SetTweenStageMapTime(bool isNextStage) {
    stageTime = Clock::GameTime();
    nextStage = isNextStage;
}

void UIStageItem::Refuse() {
    constexpr double SHAKE_SECONDS = 0.35;
    constexpr float TILT_DEGREES = 12, SWING_COUNT = 2;
    AudioSet::playSFX("move_blocked");
    const auto tilt = [this](float part) {
        Object().SetLocalEuler(
            {0, 0, TILT_DEGREES * (1 - part) * std::sin(SWING_COUNT * 2 * std::numbers::pi_v<float> * part)});
    };
    Sequence().SetTarget(this).Append(Tween::Float(0, 1, SHAKE_SECONDS, tilt));
}

void UIStageItem::OnClick() {
    constexpr double REST_SECONDS = 1, REST_WITH_NEWS = 3;  // seconds to wait, without and with newly won stages
    if (curIndex < myIndex) return Refuse();
    if (Clock::GameTime() - stageTime < (nextStage ? REST_WITH_NEWS : REST_SECONDS)) return;
    if (onClickStageItem) onClickStageItem(myIndex);
}
