#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/ads/promotion/CPController.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/SmallMotions.h"
#include "game/ui/UITweener.h"

#include <tuple>

REGISTER_COMPONENT(CrossPromotionGenericBtn);

namespace {

// Creates a white rectangle with rounded corners.
TexturePtr RoundedMask(Vec2 size, float radius) {
    const int width = std::max(static_cast<int>(size.x), 1), height = std::max(static_cast<int>(size.y), 1);
    static std::map<std::tuple<int, int, float>, std::weak_ptr<Texture>> masks;
    std::weak_ptr<Texture>& known = masks[{width, height, radius}];
    if (TexturePtr mask = known.lock()) return mask;
    Image image(width, height);
    const Vec2 middle{static_cast<float>(width) / 2, static_cast<float>(height) / 2};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const float across = std::abs(static_cast<float>(x) + 0.5f - middle.x) - middle.x + radius;
            const float along = std::abs(static_cast<float>(y) + 0.5f - middle.y) - middle.y + radius;
            const float beyond = std::hypot(std::max(across, 0.0f), std::max(along, 0.0f)) - radius;
            std::fill_n(image.At(x, y), 4, static_cast<uint8_t>(255 * Maths::Clamp01(0.5f - beyond)));
            std::fill_n(image.At(x, y), 3, uint8_t{255});
        }
    }
    const TexturePtr mask = Texture::FromImage("promotion/mask", std::move(image), {.b_hasMips = false});
    known = mask;
    return mask;
}

// Returns the largest centred part of the picture that has the proportions of the card.
UvRect PartFor(Vec2 card, Vec2 picture) {
    const float wanted = card.y > 0 ? card.x / card.y : 1;
    const float given = picture.y > 0 ? picture.x / picture.y : wanted;
    const float across = std::min(wanted / given, 1.0f) / 2, along = std::min(given / wanted, 1.0f) / 2;
    return {.f_left = 0.5f - across, .f_bottom = 0.5f + along, .f_right = 0.5f + across, .f_top = 0.5f - along};
}

}  // namespace

void CrossPromotionGenericBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(crossPromotionViewController);
    FIELD(uis_notification);
    FIELD(uit_icon);
    FIELD(go_shadow);
    FIELD(uis_installedIcon);
    FIELD(f_cornerRadius);
    FIELD(uiPanel_root);
    FIELD(rotate);
    FIELD(twn_arrival);
    FIELD(s_sfx);
    binder.Field("unit", currentCPUnitData, {.readOnly = true});
    binder.Method("OnClick", this, &CrossPromotionGenericBtn::OnClick);
}

void CrossPromotionGenericBtn::OnCreate() {
    if (!crossPromotionViewController) {
        crossPromotionViewController = Object().GetInParents<CrossPromotionViewController>();
    }
}

void CrossPromotionGenericBtn::OnEnable() { StartRoutine(resetPanel(), "resetPanel"); }

void CrossPromotionGenericBtn::OnClick() {
    if (!s_sfx.empty()) AudioSet::playSFX(s_sfx);
    clicked();
}

void CrossPromotionGenericBtn::clicked() {
    if (b_hasUnit && IsActiveAndEnabled()) crossPromotionViewController->clickedGenericBtn(currentCPUnitData);
}

void CrossPromotionGenericBtn::enableBtn(bool b) { Object().SetActive(b); }

void CrossPromotionGenericBtn::enableShadow(bool b) {
    if (go_shadow) go_shadow->SetActive(b);
}

void CrossPromotionGenericBtn::ShowSpinner(bool on) {
    if (rotate) rotate->activeLoading(on);
}

// --- contents

void CrossPromotionGenericBtn::readyLoadingIcon() {
    b_hasUnit = false;
    uit_icon->Object().SetActive(false);
    enableShadow(false);
    if (uis_notification) uis_notification->SetEnabled(false);
    if (uis_installedIcon) uis_installedIcon->SetEnabled(false);
    ShowSpinner(true);
    removeListener();
}

bool CrossPromotionGenericBtn::IsWaiting() const { return IsActiveAndEnabled() && !uit_icon->Object().IsActiveSelf(); }

void CrossPromotionGenericBtn::updateCPUnitData(const CPUnitData& cpu) {
    if (!Object().IsActiveInHierarchy()) return;
    currentCPUnitData = cpu;
    b_hasUnit = true;
    if (uis_installedIcon) uis_installedIcon->SetEnabled(false);
    ShowBadge();
    addListener();
    if (IsEnabled()) {
        StartRoutine(CPController::GetInstance().fetchImage(cpu, CPController::shouldUseHDSize()), "fetchImage");
    }
}

void CrossPromotionGenericBtn::ShowBadge() {
    if (!uis_notification) return;
    const std::string& badge = currentCPUnitData.badgeType;
    const bool isHot = badge == NameOf(CPBadgeType::Hot), isNew = badge == NameOf(CPBadgeType::New);
    if (currentCPUnitData.isFeatured || badge == NameOf(CPBadgeType::None)) return uis_notification->SetEnabled(false);
    if (!isHot && !isNew) return;
    uis_notification->SetSpriteName(isHot ? crossPromotionViewController->s_hotSpriteName
                                          : crossPromotionViewController->s_newSpriteName);
    uis_notification->SetEnabled(true);
}

void CrossPromotionGenericBtn::updateIcon(const TexturePtr& t) {
    enableShadow(true);
    uit_icon->SetTexture(t);
    uit_icon->SetPart(PartFor(PictureSize(), t->Size()));
    uit_icon->Object().SetActive(true);
    if (twn_arrival) {
        twn_arrival->ResetToBeginning();
        twn_arrival->PlayForward();
    }
    if (uis_installedIcon) {
        uis_installedIcon->SetEnabled(
            CPController::isAppInstalled(currentCPUnitData.urlScheme, CPController::getBundleID(currentCPUnitData)));
    }
}

// Uses the size of the clipping panel, because its inactive children haven't been laid out yet.
Vec2 CrossPromotionGenericBtn::PictureSize() const {
    const Rect area = uiPanel_root ? uiPanel_root->Area() : uit_icon->Area();
    return {area.width, area.height};
}

// --- loading the picture

void CrossPromotionGenericBtn::addListener() {
    removeListener();
    CPController::OnImageFetched.Add(this, &CrossPromotionGenericBtn::onImageFeteched);
}

void CrossPromotionGenericBtn::removeListener() { CPController::OnImageFetched.Remove(this); }

void CrossPromotionGenericBtn::onImageFeteched(const CPUnitData& cpud, const TexturePtr& t, bool /*b*/) {
    const bool isSameGame = CPController::getBundleID(cpud) == CPController::getBundleID(currentCPUnitData);
    if (!isSameGame || cpud.cpType != currentCPUnitData.cpType) return;
    updateIcon(t);
    removeListener();
    ShowSpinner(false);
}

// --- rounded corners

Routine CrossPromotionGenericBtn::resetPanel() {
    co_await NextFrame{};
    if (!uiPanel_root) co_return;
    Log::Info("Reset Panel");
    uiPanel_root->SetClipTexture(nullptr);
    uiPanel_root->SetClips(true);
    co_await NextFrame{};
    if (!mask) mask = RoundedMask(PictureSize(), f_cornerRadius);
    uiPanel_root->SetClipTexture(mask);
}
