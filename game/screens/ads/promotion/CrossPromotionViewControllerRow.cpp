// Selects the games for the row at the bottom and for the bubble.
#include "game/model/services/AnalyticsController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/rules/random/Picks.h"
#include "game/screens/ads/promotion/CPController.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/ads/promotion/PromotionAddress.h"
#include "game/ui/UITweenerAnimation.h"

namespace {

using Pool = std::vector<CPUnitData>;

// Featured games, games with a badge, and all others, each shuffled. Selected games are removed from their pool, so
// that none appears twice.
struct Pools {
    Pool l_featured, l_hot, l_others;

    explicit Pools(const Pool& units) {
        for (const CPUnitData& unit : units) {
            const bool isHot = unit.badgeType == "Hot" || unit.badgeType == "New";
            (unit.isFeatured ? l_featured : isHot ? l_hot : l_others).push_back(unit);
        }
        for (Pool* pool : {&l_featured, &l_hot, &l_others}) GenericUtils::Shuffle(*pool);
    }
    bool IsEmpty() const { return l_featured.empty() && l_hot.empty() && l_others.empty(); }
};

// Takes a game from the first pool that isn't empty.
std::optional<CPUnitData> Take(std::initializer_list<Pool*> pools) {
    for (Pool* pool : pools) {
        if (pool->empty()) continue;
        CPUnitData unit = std::move(pool->front());
        pool->erase(pool->begin());
        return unit;
    }
    return {};
}

}  // namespace

void CrossPromotionViewController::getBotCPBtn() {
    go_botCPBtnList->SetActive(true);
    const auto gather = [](const SceneObject& container, GenericBtns& list) {
        const auto found = container.GetAllInChildren<CrossPromotionGenericBtn>();
        list.assign(found.begin(), found.end());
    };
    gather(*go_getRefBotBtnNormalContainer, list_bot_crossPromotionBtn);
    gather(*go_getRefBotBtnFeatureContainer, list_bot_crossPromotionFeatureBtn);
    go_botCPBtnList->SetActive(false);
}

void CrossPromotionViewController::enableBotPromotionBtn(bool b) {
    const bool isNew = b && !go_botCPBtnList->IsActiveSelf();
    go_botCPBtnList->SetActive(b);
    if (!isNew) return;
    resetQueue();
    updateBotPromotionBtn();
}

CrossPromotionViewController::Units CrossPromotionViewController::PromotedUnits() const {
    Units units = UnitsOf(CPType::Icon_Bar);
    const std::string& own = PlatformSettings::GetCurrentPlatformInfo()->bundleID;
    std::erase_if(units, [&own](const CPUnitData& unit) { return CPController::getBundleID(unit) == own; });
    return units;
}

void CrossPromotionViewController::updateBotPromotionBtn() {
    if (!HasUnits(CPType::Icon_Bar)) return;
    const Units units = PromotedUnits();
    go_inventedLine->SetActive(
        std::ranges::all_of(units, [](const CPUnitData& unit) { return PromotionAddress::IsInvented(unit.storeURL); }));
    Pools pools(units);

    const auto fill = [this](CrossPromotionGenericBtn& slot, std::optional<CPUnitData> unit) {
        slot.enableBtn(unit.has_value());
        if (!unit) return;
        queueBtnLoadingData(slot, std::move(*unit));
        slot.readyLoadingIcon();
    };
    const size_t featuredSlots = list_bot_crossPromotionFeatureBtn.size(),
                 normalSlots = list_bot_crossPromotionBtn.size();
    const bool hasEnoughFeatured = pools.l_featured.size() >= featuredSlots;
    for (const auto& slot : list_bot_crossPromotionFeatureBtn) {
        if (hasEnoughFeatured && !pools.IsEmpty())
            fill(*slot, Take({&pools.l_featured}));
        else if (pools.l_hot.size() < normalSlots)
            fill(*slot, Take({&pools.l_others, &pools.l_hot, &pools.l_featured}));
        else
            fill(*slot, Take({&pools.l_hot}));
    }
    // Half of the normal slots prefer games with a badge.
    for (size_t i = 0; i < normalSlots; ++i) {
        const bool isForHot = i < normalSlots / 2;
        fill(*list_bot_crossPromotionBtn[i],
             isForHot ? Take({&pools.l_hot, &pools.l_others}) : Take({&pools.l_others, &pools.l_hot}));
    }
    startLoading();
}

void CrossPromotionViewController::showBubble() {
    Units candidates = PromotedUnits();
    std::erase_if(candidates, [](const CPUnitData& unit) {
        return !unit.isFeatured || CPController::isAppInstalled(unit.urlScheme, CPController::getBundleID(unit));
    });
    if (candidates.empty() || !btn_bubble) return;
    GenericUtils::Shuffle(candidates);
    CPUnitData& chosen = candidates.front();
    chosen.cpType = NameOf(CPType::Bubble);
    btn_bubble->enableBtn(true);
    btn_bubble->readyLoadingIcon();
    btn_bubble->updateCPUnitData(chosen);
    if (twn_bubble) twn_bubble->Play("Float");
    AnalyticsController::LogEvent("CP System", "Bubble - Show", CPController::getBundleID(chosen));
}
