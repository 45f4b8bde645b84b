#include "game/screens/world/map/BuildingDetailDialog.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(BuildingDetailDialog);

using Builder = CountryBuildDataBuilder;

void BuildingDetailDialog::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_tip);
    FIELD(blackBg);
    FIELD(tipBtn);
    FIELD(closeBuildInfoBtn);
    FIELD(upgradeStarBtn);
    FIELD(upgradeLevelBtn);
    FIELD(starsShownUp);
    FIELD(compare_curstars);
    FIELD(compare_nextstars);
    FIELD(rewardType);
    FIELD(lbl_genNum);
    FIELD(lbl_nextCollectTime);
    FIELD(lbl_storeLimit);
    FIELD(lbl_genTime);
    FIELD(lbl_curGenNum);
    FIELD(lbl_nextGenNum);
    FIELD(sp_curChange2);
    FIELD(sp_nextChange2);
    FIELD(lbl_curChange2);
    FIELD(lbl_nextChange2);
    FIELD(lbl_priceUPStar);
    FIELD(lbl_priceUPNormal);
    FIELD(lbl_starCombinProcess);
    FIELD(tweener_merges);
    FIELD(sp_Combinprocess);
    FIELD(tweener_mergeBar);
    FIELD(spr_tile);
    FIELD(lbl_buildingname);
    FIELD(tweenTransformOpen);
    FIELD(tweenTransformClose);
    FIELD(priceSide);
    FIELD(usp_building);
    FIELD(usp_ground);
    FIELD(trans_upgrade_top);
    FIELD(trans_upgrade_bottom);
    FIELD(lbl_MaxStar);
    FIELD(lbl_MaxNormalLv);
    binder.Field("untilMaxStar", l_untilMaxStar);
    binder.Field("untilMaxLevel", l_untilMaxLevel);
    FIELD(lbl_upgradeStarBG);
    FIELD(lbl_upgradeNormalBG);
    FIELD(lbl_mergeBgProcessBG);
    FIELD(lbl_upgradeStarProcessBG);
    FIELD(lbl_upgradeStarProcessBar);
    FIELD(lbl_tip);
    FIELD(lbl_need);
    FIELD(lbl_curve);
    binder.Method("Test_AddMerge", this, &BuildingDetailDialog::Test_AddMerge);
    binder.Method("Test_AddMergeMax", this, &BuildingDetailDialog::Test_AddMergeMax);
}

// --- lifetime

void BuildingDetailDialog::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    if (lbl_nextCollectTime) v3_timeRest = lbl_nextCollectTime->Object().LocalPosition();
}

// The window may change its shape while the dialog is open.
void BuildingDetailDialog::OnLateFrame() {
    GenericMenuViewComponent::OnLateFrame();
    const bool isAtRest = hasFinishedShowing() && !tweenTransformOpen->IsEnabled() && !tweenTransformClose->IsEnabled();
    if (isAtRest) tweenTransformOpen->Object().SetLocalScale(tweenTransformOpen->to->LocalScale());
}

void BuildingDetailDialog::addListeners() {
    GenericMenuViewComponent::addListeners();
    blackBg->SetCallback([this] { CloseTipUI(); });
    for (const Ref<GenericMenuViewBtn>& button : tipBtn) button->SetCallback([this] { OpenTipUI(); });
    upgradeStarBtn->SetCallback([this] { UpgradeStarLevel(); });
    upgradeLevelBtn->SetCallback([this] { UpgradeBuildLevel(); });
    closeBuildInfoBtn->SetCallback([this] { Btn_Close(); });
    AdsController::OnShowBanner.Add(this, &BuildingDetailDialog::Hide);
}

void BuildingDetailDialog::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    tipShowing = false;
    go_tip->SetActive(false);
    FillKeyboardMenu();
}

void BuildingDetailDialog::FillKeyboardMenu() {
    KeyboardMatrix::Buttons buttons = {upgradeStarBtn, upgradeLevelBtn, closeBuildInfoBtn};
    buttons.insert(buttons.begin(), tipBtn.begin(), tipBtn.end());
    if (tipShowing) buttons = {blackBg};
    m_keys.Refill(buttons);
}

void BuildingDetailDialog::OnBack() { tipShowing ? CloseTipUI() : Btn_Close(); }

// Enter does nothing without a selected button, so that no gems are spent by accident.
void BuildingDetailDialog::OnEnter() { tipShowing ? CloseTipUI() : m_keys.Press(); }

void BuildingDetailDialog::Btn_Close() { UIController::Instance->RemoveViewOnTop(); }

void BuildingDetailDialog::OpenTipUI() {
    tipShowing = true;
    FillKeyboardMenu();
    go_tip->SetActive(true);
    anim->Play("openTip");
}

void BuildingDetailDialog::CloseTipUI() {
    tipShowing = false;
    FillKeyboardMenu();
    anim->Play("openTip", false, [this] { go_tip->SetActive(tipShowing); });
}

void BuildingDetailDialog::Hide() {
    if (isShowing()) AdsController::HideBanner();
}

// --- display

void BuildingDetailDialog::Init(BuildingInfo* data) {
    _data = data;
    UpdateUI();
}

void BuildingDetailDialog::UpdateUI() {
    if (!Ensure(_data, "world: no building to show")) return;
    std::string country;
    int index = 0;
    CountryBuildingData::GetCountryAndIndex(*_data, country, index);

    ShowBuilding(country);
    ShowStars();
    BuildingLook::ShowIcon(*rewardType, _data->giftType);
    lbl_genNum->SetText(Format::Number(_data->genNum, "N0"));
    lbl_storeLimit->SetText(Format::Number(_data->storeLimit, "N0"));
    lbl_genTime->SetText(BuildingLook::TimeStr(static_cast<int>(_data->generateTime)));
    lbl_curGenNum->SetText(Format::Number(_data->genNum, "N0"));
    const int nextStar = std::min(_data->starLevel + 1, Builder::START_MAX);
    lbl_nextGenNum->SetText(Format::Number(Builder::GetGenNumsByCountry(country, index, nextStar), "N0"));
    ShowNextLevel(country, index);
    ShowPrices();
    ShowMerges();
    UpdateMaxLevelUI();
}

// At the highest star and level there is no next value; the old text stays until its button is hidden.
void BuildingDetailDialog::ShowPrices() {
    if (_data->starLevel < Builder::START_MAX)
        lbl_priceUPStar->SetText(Format::Number(_data->upgradeStarGemsPrice, "N0"));
    if (_data->buildNormalLevel < Builder::NORMAL_BUILDING_LEVEL_MAX)
        lbl_priceUPNormal->SetText(Format::Number(_data->upgradeLevelGemPrice, "N0"));
}

void BuildingDetailDialog::ShowBuilding(const std::string& country) {
    constexpr float MAX_WIDTH = 144;
    lbl_buildingname->SetText(ResourceController::GetBuildingName(country, _data->buildLevel));

    const ResourceController* pictures = ResourceController::Instance;
    if (!pictures) return;
    const Sprite* building = pictures->GetBuildingSprite(country, _data->buildLevel);
    usp_building->SetSprite(building);
    usp_ground->SetSprite(pictures->GetTileSprite(country, _data->buildLevel));
    spr_tile->SetSprite(building);
    usp_building->UseNaturalSize();
    usp_ground->UseNaturalSize();
    const auto width = static_cast<float>(usp_building->Width());
    if (width > MAX_WIDTH) usp_building->Object().SetLocalScale(MAX_WIDTH / width);
    usp_ground->Object().SetLocalScale(usp_building->Object().LocalScale());
}

void BuildingDetailDialog::ShowStars() {
    for (size_t i = 0; i < starsShownUp.size(); ++i) {
        const int star = static_cast<int>(i);
        starsShownUp[i]->Light(star < _data->starLevel);
        compare_curstars[i]->Light(star < _data->starLevel);
        compare_nextstars[i]->Light(star < _data->starLevel + 1);
    }
}

// Each level either increases the storage or reduces the production time. Where the table has no further time, the
// current one is shown.
bool BuildingDetailDialog::NextLevelAddsStorage(int nextSeconds) const {
    return nextSeconds <= 0 || static_cast<float>(nextSeconds) == _data->generateTime;
}

void BuildingDetailDialog::ShowNextLevel(const std::string& country, int index) {
    const int next = std::min(_data->buildNormalLevel + 1, Builder::NORMAL_BUILDING_LEVEL_MAX);
    const int seconds = Builder::GetEachGenTimesByCountry(country, index, next);
    const bool isStore = NextLevelAddsStorage(seconds);
    for (const Ref<SpriteWidget>& icon : {sp_curChange2, sp_nextChange2}) {
        icon->SetSpriteName(isStore ? "icon_boxlimt" : "icon_countdown");
    }
    if (isStore) {
        lbl_curChange2->SetText(Format::Number(_data->storeLimit, "N0"));
        lbl_nextChange2->SetText(Format::Number(Builder::GetStoreLimitByCountry(country, index, next), "N0"));
    } else {
        lbl_curChange2->SetText(BuildingLook::TimeStr(static_cast<int>(_data->generateTime)));
        lbl_nextChange2->SetText(BuildingLook::TimeStr(seconds));
    }
}

std::string BuildingDetailDialog::NeedText() const {
    return Format::Text(Texts::Get("4.0.3_need"), ResourceController::GetThemeText(_data->countryName()));
}

// Counts up from the number shown last time.
void BuildingDetailDialog::ShowMerges() {
    const int last = _data->lastUIMergeTimes, now = _data->CurrentMergeTimes(), needed = _data->reqMergeTimes;
    const auto part = [needed](int merges) { return static_cast<float>(merges) / static_cast<float>(needed); };
    const std::string all = "/" + Format::Number(needed, "N0");
    lbl_starCombinProcess->SetText(Format::Number(last, "N0") + all);
    tweener_merges->s_format = "{0}" + all;
    tweener_merges->from = last;
    tweener_merges->to = now;
    Tarvik::Utils::ResetAndPlay(*tweener_merges, true);
    sp_Combinprocess->SetFillAmount(part(last));
    tweener_mergeBar->from = part(last);
    tweener_mergeBar->to = part(now);
    Tarvik::Utils::ResetAndPlay(*tweener_mergeBar, true);
    if (last == now) return;
    _data->lastUIMergeTimes = now;
    PlayerData::SaveAndWrite();
}

void BuildingDetailDialog::UpdateMaxLevelUI() {
    if (!Ensure(_data, "world: no building to show")) return;
    const bool isStarFull = _data->starLevel >= Builder::START_MAX;
    const bool isLevelFull = _data->buildNormalLevel >= Builder::NORMAL_BUILDING_LEVEL_MAX;
    lbl_MaxStar->Object().SetActive(isStarFull);
    lbl_MaxNormalLv->Object().SetActive(isLevelFull);
    for (const Ref<SceneObject>& object : l_untilMaxStar) object->SetActive(!isStarFull);
    lbl_need->Object().SetActive(!isStarFull && !_data->MergeEnough());
    lbl_need->SetText(NeedText());
    for (const Ref<SceneObject>& object : l_untilMaxLevel) object->SetActive(!isLevelFull);

    const auto colour = [](const Ref<SpriteWidget>& widget, bool isFull, Colour usual,
                           Colour full = ColorUtils::UpgradeBtnColor()) { widget->SetColour(isFull ? full : usual); };
    colour(lbl_upgradeStarBG, isStarFull, ColorUtils::BackUpgradeBtnColor());
    colour(lbl_upgradeStarProcessBar, isStarFull, ColorUtils::BackMergeBgProcessColor());
    colour(lbl_upgradeStarProcessBG, isStarFull, ColorUtils::BackProcessColor());
    colour(lbl_mergeBgProcessBG, isStarFull, ColorUtils::BackMergeBgProcessBGColor(),
           ColorUtils::MergeBgProcessBGColor());
    colour(lbl_tip, isStarFull, ColorUtils::BackTipColor());
    colour(lbl_upgradeNormalBG, isLevelFull, ColorUtils::BackUpgradeBtnColor());
}
