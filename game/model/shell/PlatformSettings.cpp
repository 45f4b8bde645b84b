/*
 * Keeps the list of editions and selects the one whose bundle ID equals currentBundleID. init()
 * indexes the list by bundle ID, chooses the current record and then runs the debug check; the
 * static getters read the result through the single instance. The index and currentPlatform point
 * into the platformInfo vector, so that list must not grow, shrink or be reordered after init().
 */
#include "game/model/shell/PlatformSettings.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/platform/Platform.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT_ORDERED(PlatformSettings, -100);

namespace {

// The member pointer chooses which text field is compared, so one search serves both lookups. The
// result points into the record's own vector and is valid only while that vector is unchanged.
const InAppPurchaseInfo* FindProduct(const PlatformInfo& info, std::string InAppPurchaseInfo::* id,
                                     std::string_view value) {
    const auto found = std::ranges::find(info.inAppPurchaseInfo, value, id);
    return found == info.inAppPurchaseInfo.end() ? nullptr : &*found;
}

}  // namespace

const InAppPurchaseInfo* PlatformInfo::getInAppPurchaseInfo(std::string_view productIdentifier) const {
    return FindProduct(*this, &InAppPurchaseInfo::productIdentifier, productIdentifier);
}

const InAppPurchaseInfo* PlatformInfo::getInAppPurchaseInfoByID(std::string_view ID) const {
    return FindProduct(*this, &InAppPurchaseInfo::ID, ID);
}

std::vector<std::string> PlatformInfo::getProductIdentifiers() const {
    std::vector<std::string> identifiers;
    for (const InAppPurchaseInfo& product : inAppPurchaseInfo) identifiers.push_back(product.productIdentifier);
    return identifiers;
}

void PlatformInfo::Bind(Binder& binder) {
    FIELD(bundleID);
    FIELD(version);
    FIELD(mpVersion);
    FIELD(platformType);
    FIELD(platformID);
    FIELD(urlScheme);
    FIELD(inAppPurchaseInfo);
    FIELD(vaultKey);
}

void PlatformSettings::OnCreate() {
    // The first instance wins. A second one removes its own object and returns before it could
    // replace _Instance.
    if (_Instance) {
        Log::Error("More than 1 Platform Setting is not allowed");
        Object().DestroyNow();
        return;
    }
    _Instance = this;
}

void PlatformSettings::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(isDebug);
    FIELD(currentBundleID);
    FIELD(platformInfo);
}

void PlatformSettings::init() {
    for (PlatformInfo& info : platformInfo) {
        // emplace() keeps the existing entry when the key is a duplicate, so the first record with
        // a bundle ID is the one found later.
        const bool isNew = PlatformDatas.emplace(info.bundleID, &info).second;
        Ensure(isNew, "Same bundle ID: {}", info.bundleID);
    }
    const auto found = PlatformDatas.find(currentBundleID);
    if (found != PlatformDatas.end()) {
        currentPlatform = found->second;
    } else {
        Log::Error("platform: no edition '{}', using the first", currentBundleID);
        // With an empty list the pointer is null, and GetCurrentPlatformInfo() then falls back to
        // its default record.
        currentPlatform = platformInfo.empty() ? nullptr : &platformInfo.front();
    }
    checkDebug();
}

void PlatformSettings::checkDebug(bool isDevelopmentBuild) const {
    if (!isDebug || isDevelopmentBuild) return;
    Log::Error("! Cannot use debug mode at formal build");
    Platform::Quit();
}

PlatformInfo* PlatformSettings::GetCurrentPlatformInfo() {
    // Created on the first call and shared by all callers. The returned pointer isn't const, so a
    // change made through it stays for later callers.
    static PlatformInfo plain;
    return _Instance && _Instance->currentPlatform ? _Instance->currentPlatform : &plain;
}

const PlatformInfo* PlatformSettings::GetPlatformInfo(std::string_view bundleID) {
    if (!_Instance) return nullptr;
    const auto found = _Instance->PlatformDatas.find(bundleID);
    return found == _Instance->PlatformDatas.end() ? nullptr : found->second;
}

const InAppPurchaseInfo* PlatformSettings::GetInAppPurchaseInfo(std::string_view id) {
    // GetCurrentPlatformInfo() returns a record in every case, so no null check is needed here.
    // The product itself may still be null.
    return GetCurrentPlatformInfo()->getInAppPurchaseInfo(id);
}
